// The card that stands in the middle of the lobby, what she says, and the background behind her.
// The player pages through the cards chosen for the lobby; which one stood there last is kept for
// the whole process.
#pragma once

#include <string>
#include <vector>

#include "core/scenes/EventNote.h"
#include "engine/objects/ComponentType.h"
#include "ui/display/artwork/CharacterCardCG.h"
#include "ui/display/audio/CVManager.h"

class Button;
class Label;
class MobileScreenOrientation;
class MyUnitSprite;
class Picture;
class UIViewAnimate;
class Widget;
struct Card;

class LobbyDisplay : public Component {
 public:
  // ---- The card. `type` chooses it: 0 any, 1 the previous, 2 the next, 3 the first; any other
  // value keeps the place in the list.
  void RefreshLobbyCard(int type);
  // Whether the lobby keeps the shown card, instead of choosing another one each time.
  static bool KeepsCard();
  void InitializeLobbyChar();
  // For a lobby without a standing picture.
  void ShowCardArt(const CharacterCardCG::Subject& subject);
  void SetLobbySpineActive(bool active);
  // Lets the player choose the cards.
  void ChangeLobbyDisplay();

  // ---- Her voice.
  void CV();
  void CV_next();
  void CV_prev();
  void ForceStopCV();
  void CheckCVBtnStatus();
  void SetupCVPopUpTarget();
  // Whether she speaks whenever the lobby comes into view.
  static bool autoPlayCV();
  static CVManager::Type playCVType();

  // ---- Around her.
  void UpdateBG();
  void ReplayBGM();

  static inline int CardDisplayIndex = 0;
  // 0 at the first card, 1 with cards on both sides, 2 at the last, 3 with a single one.
  static inline int indexStatus = 0;

  // The card's place, and what lets her speak when she is touched. Both are hidden until the
  // tutorial has introduced her.
  Ref<Object> CG, CVTrigger;
  // Without this standing picture the card's artwork is opened below `CGRoot`, and the gyro tilts
  // it.
  Ref<MyUnitSprite> lobbyCard;
  Ref<Object> CGRoot;
  Ref<MobileScreenOrientation> gyro;
  // Whose artwork that is; 0 with a standing picture.
  int lobbyCardID = 0;
  // Played at each change.
  Ref<UIViewAnimate> CGRenderView;
  // The layers of the place, farthest first. An object's name is the end of its picture's name.
  std::vector<Ref<Picture>> BG;
  Ref<Widget> CVWidget;
  Ref<Label> CVNameLabel, CVMessageLabel;
  Ref<Button> changeCV_prev, changeCV_next;

  void enabled() override;
  void disabled() override;

 private:
  void AccountFetched(const EventNote::IEventData* data);
  static int NextIndex(int index, int type, int size);
  static int StatusOf(int index, int size);
  static std::vector<std::shared_ptr<Card>> Cards();
  void ChangeLobbyDisplayCB(const std::vector<std::string>& assetIDs);

  Ref<MyUnitSprite> CVTarget_;

  FIELDS(LobbyDisplay, Component, CG, CVTrigger, lobbyCard, CGRoot, gyro, CGRenderView, BG,
         CVWidget, CVNameLabel, CVMessageLabel, changeCV_prev, changeCV_next)
  OPERATIONS(LobbyDisplay, CV, CV_next, CV_prev, ForceStopCV)
};
