// Shows which part of something long is seen, and moves it. Its knob is as long as that part.
#pragma once

#include "engine/widgets/Slider.h"

class ScrollBar : public Slider {
 public:
  ScrollBar() { direction = BarDirection::Down; }

  // The seen share of the whole; with 1 there is nothing to scroll and the bar hides its knob.
  float BarSize() const { return barSize_; }
  void SetBarSize(float share);

 protected:
  void ShowValue() override;

 private:
  float barSize_ = 1;

  FIELDS(ScrollBar, Slider, barSize_)
};
