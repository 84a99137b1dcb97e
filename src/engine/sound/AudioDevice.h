// Brings what the mixer adds up to the loudspeaker. A machine without one is no error: time then
// passes for the sounds all the same, so that whoever waits for the end of one does not wait for
// ever.
#pragma once

#include <cstdint>

class AudioMixer;

class AudioDevice {
 public:
  // Plays what the main mixer gives.
  static AudioDevice& Main();

  AudioDevice();
  explicit AudioDevice(AudioMixer& mixer) : mixer_(mixer) {}
  ~AudioDevice() { Close(); }
  AudioDevice(const AudioDevice&) = delete;
  AudioDevice& operator=(const AudioDevice&) = delete;

  bool Open();
  void Close();
  bool IsOpen() const { return device_ != 0; }
  // Silence while the program is in the background.
  void Pause(bool paused);
  // Each frame of the main one.
  void Step(double seconds);

 private:
  AudioMixer& mixer_;
  uint32_t device_ = 0;
};
