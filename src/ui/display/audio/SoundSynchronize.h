// Gives the sounds that stand on an object the volume that the player has set, before any of them
// is heard. Those that play by themselves do so whenever the object is shown.
#pragma once

#include <vector>

#include "engine/objects/ComponentType.h"

class AudioSource;

class SoundSynchronize : public Component {
 public:
  void created() override;
  void enabled() override;

 protected:
  virtual float Volume() const = 0;

 private:
  std::vector<Ref<AudioSource>> playOnEnable_;

  FIELDS(SoundSynchronize, Component)
};

// As loud as the music.
class BgmSynchronize : public SoundSynchronize {
  float Volume() const override;
  FIELDS(BgmSynchronize, SoundSynchronize)
};

// As loud as sound effects.
class SfxSynchronize : public SoundSynchronize {
  float Volume() const override;
  FIELDS(SfxSynchronize, SoundSynchronize)
};
