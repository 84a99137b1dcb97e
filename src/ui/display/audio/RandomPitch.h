// Varies the pitch of a sound each time it is shown, so that steps and blows do not sound alike.
#pragma once

#include "engine/objects/ComponentType.h"

class AudioSource;

class RandomPitch : public Component {
 public:
  // The one on the same object unless set.
  Ref<AudioSource> AS;
  float Min = 0.9f, Max = 1.3f;

  void enabled() override;

  FIELDS(RandomPitch, Component, AS, Min, Max)
};
