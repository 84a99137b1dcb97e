// The big wheel. Its fields run clockwise from the top and it turns the other way, so the server's
// `normalize` is the place of the winning field as a part of all.
#pragma once

#include <vector>

#include "features/events/casino/CasinoGame.h"

class ClipPlayer;

class CasinoWheelManager : public CasinoGame {
 public:
  Routine Spin();
  void UpdateCoin() { ShowCoins(); }

  void enabled() override;

 private:
  Routine Open();
  Routine ShowSpin(CasinoResult outcome);
  Routine Turn(double normalize);

  // In the order of the server's prizes.
  std::vector<Ref<UITemplateCard>> items;
  Ref<Object> SpinObject, SFXObject, SFXHitObject, SpinBtn;
  // Plays its default clip at each new field.
  Ref<ClipPlayer> pointer;
  Voices open, win;
  Ref<UITemplateCard> result;
  bool canSpin = false;

  FIELDS(CasinoWheelManager, CasinoGame, items, SpinObject, SFXObject, SFXHitObject, SpinBtn,
         pointer, open, win, result)
  OPERATIONS(CasinoWheelManager, Spin)
};
