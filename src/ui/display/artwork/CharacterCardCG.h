// The artwork of one card, as large as the screen: her standing picture before her background. One
// viewer is the active one, which screens hide while they cover the lobby.
//
//   CharacterCardCG* viewer = CharacterCardCG::Open(card->GetSkinInfo(), card.get(), root);
#pragma once

#include <memory>

#include "engine/objects/ComponentType.h"

class Figure;
class MyUnitSprite;
class Picture;
struct Card;
struct CardInformation;

class CharacterCardCG : public Component {
 public:
  using CardPtr = std::shared_ptr<const CardInformation>;
  // When the artwork moves. The last: from the limit break on that the card's record asks for.
  enum class AnimaitonType { AlwaysDisable, AlwaysEnable, ByPlayerCardData };
  // Whom a viewer shows, and what the player's card says about how.
  struct Subject {
    CardPtr info;
    bool isAwakened = false;
    int limit = 0;
  };
  static Subject SubjectOf(CardPtr info, const Card* card);

  // Hides all other viewers and makes a new one the active one; null when there is no record or no
  // viewer for it. `card` is the player's own, where there is one.
  static CharacterCardCG* Open(CardPtr info, const Card* card, Object* root);
  static CharacterCardCG* Open(int cardID, Object* root);
  static CharacterCardCG* Open(const Subject& subject, Object* root);

  // ---- The active viewer. Without one nothing happens.
  static CharacterCardCG* GetActive();
  static void CloseActive();
  static void OpenActive();
  static void PlayCV();

  // Without a record it hides.
  void Setup(const Card* card, CardPtr cInfo, AnimaitonType animationType);
  const Subject& Shown() const { return subject_; }
  void Close() { SetActive(false); }
  // She speaks.
  void CV();

  // ---- Any of these may be missing.
  Ref<MyUnitSprite> myUnitSprite;
  Ref<Picture> bgTexture;
  Ref<Object> bgTextxureRoot;
  // Moving artwork that belongs to the viewer itself.
  Ref<Figure> spine;

  int cardID = 0;
  CardPtr cardInfo;

 private:
  void Show(const Subject& subject);
  void ShowBackground();

  Subject subject_;

  FIELDS(CharacterCardCG, Component, myUnitSprite, bgTexture, bgTextxureRoot, spine)
  OPERATIONS(CharacterCardCG, Close, CV)
};
