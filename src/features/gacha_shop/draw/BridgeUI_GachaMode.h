// The way from the lobby into the draw and back. It hides the lobby's interface and artwork, asks
// for the list of draws and loads their scene into the lobby; only then is it shown. It stands
// outside the stack of screens.
#pragma once

#include <optional>

#include "lobby/commands/Destinations.h"
#include "ui/display/artwork/CharacterCardCG.h"
#include "ui/framework/screens/UIViewFlow.h"

struct Outcome;

class BridgeUI_GachaMode : public UIViewFlow, public GachaScreen {
 public:
  void PresetSelect(int gachaID) override;
  void FirstSetting(bool activeWhenFinished) override;
  Routine PrepareState() override;
  bool CheckAllFinished() override { return flag_fadeOutFinished && flag_callAPIFinished; }
  void Close() override;

  // The card whose artwork comes back when it closes; 0 for none.
  int cacheLobbysCardCGID() const;

  // The animated panel of the draw's scene, which that scene names here. It comes and goes with the
  // bridge.
  static inline Ref<UIViewAnimate> gachaPanel;
  // Set by whoever hides it for a draw's presentation: shown again, it plays its opening.
  bool isCloseByGachaAnimate = false;

  void enabled() override;

 private:
  static Routine GiveUp(Ref<BridgeUI_GachaMode> self, Outcome outcome);
  void LoadScene();

  std::optional<CharacterCardCG::Subject> lobbysCard_;
  // Grows at each opening and closing, so that an opening that was overtaken ends.
  int turn_ = 0;

  FIELDS(BridgeUI_GachaMode, UIViewFlow)
};
