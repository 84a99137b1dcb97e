/*
 * Stops an object's sources on creation and sets their volume once, from the subclass; those that
 * started by themselves are then played at each enabling.
 */
#include "ui/display/audio/SoundSynchronize.h"

#include <utility>

#include "engine/objects/Object.h"
#include "engine/sound/AudioSource.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/display/audio/SystemSFX.h"

REGISTER_COMPONENT(SoundSynchronize);
REGISTER_COMPONENT(BgmSynchronize);
REGISTER_COMPONENT(SfxSynchronize);

void SoundSynchronize::created() {
  for (AudioSource* source : GetObject().GetAll<AudioSource>()) {
    // Clearing the flag leaves the start to enabled(), and the old value tells which sources to
    // remember.
    if (std::exchange(source->playWhenShown, false)) playOnEnable_.push_back(source);
    source->Stop();
    source->SetVolume(Volume());
  }
}

void SoundSynchronize::enabled() {
  for (const auto& source : playOnEnable_) {
    if (source) source->Play();
  }
}

float BgmSynchronize::Volume() const { return MusicManager::getVolume(); }
float SfxSynchronize::Volume() const { return SystemSFX::GetInstance().GetSFXVolume(); }
