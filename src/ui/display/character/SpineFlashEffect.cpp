/*
 * Flashes a figure by overwriting the colours of its slots and putting back those saved at the
 * start. One timer ends the whole flash, the other flips between bright and original colours. Both
 * count unscaled time, so slowed or paused game time does not stretch a flash.
 */
#include "ui/display/character/SpineFlashEffect.h"

#include "engine/figures/Figure.h"
#include "engine/loop/Time.h"

REGISTER_COMPONENT(SpineFlashEffect);

void SpineFlashEffect::started() {
  if (!skeletonAnimation) skeletonAnimation = GetComponent<Figure>();
  const FigurePose* pose = skeletonAnimation ? skeletonAnimation->Pose() : nullptr;
  if (!pose) return;
  for (size_t slot = 0; slot < pose->Data().slots.size(); ++slot) {
    originalColors_.push_back(pose->SlotColor(static_cast<int>(slot)));
  }
}

void SpineFlashEffect::PlayFlash() {
  if (!skeletonAnimation) return;
  flashTimer_ = flashDuration;
  flashToggleTimer_ = 0;
  flashOn_ = isFlashing_ = true;
  ApplyFlashColor(true);
}

void SpineFlashEffect::frame() {
  if (!isFlashing_) return;
  flashTimer_ -= Time::UnscaledDelta();
  flashToggleTimer_ -= Time::UnscaledDelta();
  if (flashToggleTimer_ <= 0) {
    flashOn_ = !flashOn_;
    // At a rate of 6 each state lasts about 0.17 seconds.
    flashToggleTimer_ = 1 / flashRate;
    ApplyFlashColor(flashOn_);
  }
  // Comes last, so that the original colours win even if this frame has just turned the bright
  // ones on.
  if (flashTimer_ <= 0) ResetFlash();
}

void SpineFlashEffect::ApplyFlashColor(bool flash) {
  FigurePose* pose = skeletonAnimation ? skeletonAnimation->Pose() : nullptr;
  // Bright enough to show on dark clothes.
  const Color bright = flashColor * Color{3, 3, 3, 3};
  // The smaller count keeps both lists in range; if no colours were saved, nothing is painted.
  const size_t slots = pose ? std::min(pose->Data().slots.size(), originalColors_.size()) : 0;
  for (size_t slot = 0; slot < slots; ++slot) {
    pose->SetSlotColor(static_cast<int>(slot), flash ? bright : originalColors_[slot]);
  }
}

void SpineFlashEffect::ResetFlash() {
  if (!skeletonAnimation) return;
  ApplyFlashColor(false);
  isFlashing_ = false;
  flashTimer_ = flashToggleTimer_ = 0;
}
