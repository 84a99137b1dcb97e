// A progress bar that the player sets: by dragging its knob or touching the track.
#pragma once

#include "engine/widgets/ProgressBar.h"

class Slider : public ProgressBar {
 public:
  Ref<Object> knob;
  bool isInteractable = true;

  bool TakesTouches() const override { return true; }
  bool IsControl() const override { return true; }
  bool TakesDrag(Vec2 way) const override;
  void OnPress(bool isDown) override;
  void OnDrag(Vec2 movement) override;
  void OnClick() override;

 protected:
  void ShowValue() override;
  // Where the knob's middle can be.
  virtual Rect Way() const;

 private:
  // How far beside the knob's middle the finger took it; 0 when it touched the track.
  float grip_ = 0;
  bool isGripped_ = false;

  void Follow();

  FIELDS(Slider, ProgressBar, knob, isInteractable)
};
