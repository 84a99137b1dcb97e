// The show between a draw's answer and its result: the animation, and then each line's reveal.
#pragma once

#include <memory>
#include <vector>

#include "engine/loop/Routine.h"
#include "engine/objects/Object.h"
#include "masterdata/items/Stuff.h"

class Gacha;
struct GachaInfo;

class GachaPresentation : public Component {
 public:
  // `amount` is how many were asked for. Ends after the last reveal, or when they are skipped.
  Routine Play(std::shared_ptr<const GachaInfo> banner, int amount, std::vector<Stuff> lines);
  void SkipGacha() { playerForceSkip = true; }
  // The same from outside the reveal, which it ends.
  void SkipAllGacha();

  // No more reveals are shown, in later tries either, until somebody takes it back.
  bool playerForceSkip = false;

  void disabled() override;

 private:
  Routine PlayAnimation(int amount, std::vector<Stuff> lines);
  Routine Reveal(std::shared_ptr<const GachaInfo> banner, Stuff line);

  // Shown from the answer to the first reveal, and during the reveals.
  Ref<Object> gachaLoading, skipBtn;
  Ref<Object> gachaAnimateTransform;
  Ref<Object> gachaAnimate;
  Ref<Gacha> gachaUI;

  FIELDS(GachaPresentation, Component, gachaLoading, skipBtn, gachaAnimateTransform)
  OPERATIONS(GachaPresentation, SkipAllGacha)
};
