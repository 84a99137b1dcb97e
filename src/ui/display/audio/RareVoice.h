// Shows what a drawn character says for as long as her voice lasts, or at least until it is read.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class Label;

class RareVoice : public Component {
 public:
  void Setup(float durationTime, const std::string& message);

  bool IsFinished = false;
  // The shortest time for a line, in seconds.
  float LimitTime = 4;
  Ref<::Label> Label;

  void frame() override;

 private:
  float lifetime_ = 0, realLifeTime_ = 0;

  FIELDS(RareVoice, Component, LimitTime, Label)
};
