/*
 * Opens a stereo float output through SDL, whose callback pulls samples straight from the mixer.
 * While no device is open, the step run in each frame skips the mixer forward instead, so that
 * voices still come to their end. Each successful start of SDL's audio subsystem is matched by one
 * quit, on failure or in Close.
 */
#include "engine/sound/AudioDevice.h"

#include <SDL.h>

#include <string>

#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Time.h"
#include "engine/sound/AudioMixer.h"

AudioDevice& AudioDevice::Main() { return Singleton<AudioDevice>(); }
AudioDevice::AudioDevice() : AudioDevice(AudioMixer::Main()) {}

bool AudioDevice::Open() {
  if (IsOpen()) return true;
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
    LogWarning(std::string("There is no sound: ") + SDL_GetError());
    return false;
  }
  SDL_AudioSpec wanted{};
  wanted.freq = mixer_.Rate();
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = 1024;
  wanted.userdata = &mixer_;
  wanted.callback = [](void* mixer, Uint8* bytes, int length) {
    constexpr int kFrameBytes = 2 * sizeof(float);
    // SDL counts in bytes: 8192 of them are 1024 frames of two floats.
    static_cast<AudioMixer*>(mixer)->Render(reinterpret_cast<float*>(bytes), length / kFrameBytes);
  };
  device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (device_ == 0) {
    LogWarning(std::string("There is no sound: ") + SDL_GetError());
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  // SDL opens a device paused; without this the callback would not run.
  Pause(false);
  return true;
}

void AudioDevice::Close() {
  if (!IsOpen()) return;
  SDL_CloseAudioDevice(device_);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  device_ = 0;
}

void AudioDevice::Pause(bool paused) {
  if (IsOpen()) SDL_PauseAudioDevice(device_, paused);
}

void AudioDevice::Step(double seconds) {
  if (!IsOpen()) mixer_.Skip(seconds);
}

static const InPhase sound(FramePhase::Tweens,
                           [] { AudioDevice::Main().Step(Time::UnscaledDelta()); });
