/*
 * Passes each call to the main mixer under the id that the component drew when it was made. The
 * settings are kept here and sent whole after each change, so that voices already playing take
 * them up; a new clip waits for the next Play.
 */
#include "engine/sound/AudioSource.h"

#include <algorithm>

#include "engine/objects/Object.h"

REGISTER_COMPONENT(AudioSource);

void AudioSource::Play() { AudioMixer::Main().Play(source_, clip_, settings_); }
void AudioSource::PlayOneShot(std::shared_ptr<AudioClip> clip, float volumeScale) {
  AudioMixer::Main().PlayOneShot(source_, std::move(clip), settings_, volumeScale);
}
void AudioSource::Stop() { AudioMixer::Main().Stop(source_); }
// The pause belongs to the voices of this moment: a Play after it is heard at once.
void AudioSource::Pause() { AudioMixer::Main().Pause(source_, true); }
void AudioSource::UnPause() { AudioMixer::Main().Pause(source_, false); }
bool AudioSource::IsPlaying() const { return AudioMixer::Main().IsPlaying(source_); }

void AudioSource::SetVolume(float volume) {
  settings_.volume = std::clamp(volume, 0.0f, 1.0f);
  Change();
}
void AudioSource::SetPitch(float pitch) {
  // Not clamped here; the mixer treats a negative pitch as 0.
  settings_.pitch = pitch;
  Change();
}
void AudioSource::SetLooping(bool loop) {
  settings_.loop = loop;
  Change();
}
void AudioSource::SetIgnoresListenerVolume(bool ignores) {
  settings_.ignoreListenerVolume = ignores;
  Change();
}
void AudioSource::Change() { AudioMixer::Main().Change(source_, settings_); }

void AudioSource::SetListenerVolume(float volume) { AudioMixer::Main().SetListenerVolume(volume); }
float AudioSource::ListenerVolume() { return AudioMixer::Main().ListenerVolume(); }

void AudioSource::enabled() {
  if (playWhenShown) Play();
}
// Ends the one-shots too, and showing the object again starts the clip from its beginning.
void AudioSource::disabled() { Stop(); }
