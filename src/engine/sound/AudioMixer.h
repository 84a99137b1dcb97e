// Adds up everything that sounds. The sound device asks it for samples from a thread of its own;
// without a device, and in tests, samples are taken by hand or time is simply let pass.
#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <vector>

class AudioClip;

class AudioMixer {
 public:
  // Who plays: all voices of one source are heard, paused and stopped together.
  using SourceId = uint64_t;

  struct Settings {
    float volume = 1;
    float pitch = 1;
    bool loop = false;
    bool ignoreListenerVolume = false;
  };

  // The one that is heard.
  static AudioMixer& Main();

  explicit AudioMixer(int rate = 44100);
  ~AudioMixer();

  SourceId NewSource() { return ++lastSource_; }
  // The source's own clip, from its start, in place of the one that it had.
  void Play(SourceId source, std::shared_ptr<const AudioClip> clip, const Settings& settings);
  // Once, over all that the source plays already.
  void PlayOneShot(SourceId source, std::shared_ptr<const AudioClip> clip, const Settings& settings,
                   float volumeScale = 1);
  void Change(SourceId source, const Settings& settings);
  void Pause(SourceId source, bool paused);
  void Stop(SourceId source);
  bool IsPlaying(SourceId source) const;

  // Scales every source that does not ignore it.
  void SetListenerVolume(float volume);
  float ListenerVolume() const;

  int Rate() const { return rate_; }
  // The next frames, left and right beside each other.
  void Render(float* stereo, int frames);
  // Lets time pass unheard.
  void Skip(double seconds);

 private:
  struct Voice;

  const int rate_;
  SourceId lastSource_ = 0;
  mutable std::mutex mutex_;
  std::vector<std::unique_ptr<Voice>> voices_;
  float listenerVolume_ = 1;

  void Add(std::unique_ptr<Voice> voice);
  void RenderBlock(float* stereo, int frames);
  float GainOf(const Voice& voice) const;
};
