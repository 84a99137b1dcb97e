/*
 * Adds up frame time from Setup on and raises IsFinished past the longer of voice and LimitTime: a
 * voice of 2.5 seconds gets 4 by default.
 */
#include "ui/display/audio/RareVoice.h"

#include <algorithm>

#include "engine/loop/Time.h"
#include "engine/widgets/Label.h"

REGISTER_COMPONENT(RareVoice);

void RareVoice::Setup(float durationTime, const std::string& message) {
  IsFinished = false;
  lifetime_ = 0;
  realLifeTime_ = std::max(LimitTime, durationTime);
  if (Label) Label->SetText(message);
}

void RareVoice::frame() {
  lifetime_ += Time::Delta();
  if (lifetime_ > realLifeTime_) IsFinished = true;
}
