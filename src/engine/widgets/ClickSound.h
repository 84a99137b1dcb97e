// What a control is heard by: to its end, also when the control hides meanwhile.
#pragma once

#include <memory>

#include "engine/sound/AudioMixer.h"

// Null is silent.
inline void PlayClick(const std::shared_ptr<AudioClip>& sound) {
  static const AudioMixer::SourceId source = AudioMixer::Main().NewSource();
  AudioMixer::Main().PlayOneShot(source, sound, {});
}
