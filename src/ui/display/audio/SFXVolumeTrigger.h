// Plays a sound when its object is shown. However many are shown at once, a sound of one name is
// heard only once in a fifth of a second.
#pragma once

#include <memory>

#include "engine/objects/ComponentType.h"
#include "engine/packages/AssetField.h"
#include "engine/sound/AudioClip.h"

class SFXVolumeTrigger : public Component {
 public:
  std::shared_ptr<AudioClip> sfx;

  void enabled() override;

  FIELDS(SFXVolumeTrigger, Component, sfx)
};
