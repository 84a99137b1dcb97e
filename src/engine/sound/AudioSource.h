// Plays sounds from an object: a clip of its own, which may go round, and any number of others once
// over it. Hiding the object silences it.
#pragma once

#include "engine/objects/ComponentType.h"
#include "engine/packages/AssetField.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"

class AudioSource : public Component {
 public:
  // Begins the clip anew.
  void Play();
  // On top of whatever it plays.
  void PlayOneShot(std::shared_ptr<AudioClip> clip, float volumeScale = 1);
  void Stop();
  void Pause();
  void UnPause();
  // Whether anything of it sounds; not while paused.
  bool IsPlaying() const;

  const std::shared_ptr<AudioClip>& Clip() const { return clip_; }
  // What plays goes on until the next Play.
  void SetClip(std::shared_ptr<AudioClip> clip) { clip_ = std::move(clip); }
  float Volume() const { return settings_.volume; }
  void SetVolume(float volume);
  float Pitch() const { return settings_.pitch; }
  void SetPitch(float pitch);
  bool IsLooping() const { return settings_.loop; }
  void SetLooping(bool loop);
  bool IgnoresListenerVolume() const { return settings_.ignoreListenerVolume; }
  void SetIgnoresListenerVolume(bool ignores);

  // Plays the clip whenever the object is shown.
  bool playWhenShown = false;

  // Scales every source that does not ignore it.
  static void SetListenerVolume(float volume);
  static float ListenerVolume();

  void enabled() override;
  void disabled() override;

 private:
  std::shared_ptr<AudioClip> clip_;
  AudioMixer::Settings settings_;
  AudioMixer::SourceId source_ = AudioMixer::Main().NewSource();

  void Change();

  FIELDS(AudioSource, Component, clip_, playWhenShown, (volume, Volume, SetVolume),
         (pitch, Pitch, SetPitch), (loop, IsLooping, SetLooping),
         (ignoreListenerVolume, IgnoresListenerVolume, SetIgnoresListenerVolume))
  OPERATIONS(AudioSource, Play, Stop, Pause, UnPause)
};
