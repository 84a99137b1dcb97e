// A sound that sources play: short ones are decoded once, long ones while they play.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/packages/Asset.h"

class AudioClip {
 public:
  // An Ogg Vorbis file. None when the bytes are no sound.
  static constexpr AssetKind kAssetKind = AssetKind::Sound;
  static std::shared_ptr<AudioClip> FromAsset(AssetBytes bytes);
  // From ready samples, -1 to 1, the channels of a frame beside each other.
  static std::shared_ptr<AudioClip> FromSamples(std::string name, std::vector<float> samples,
                                                int channels, int rate);

  const std::string& Name() const { return name_; }
  float Length() const { return static_cast<float>(frames_) / rate_; }  // in seconds
  int64_t Frames() const { return frames_; }
  int Rate() const { return rate_; }
  bool IsStreamed() const { return ogg_ != nullptr; }

  // Reads a clip from one place on, in stereo. Every voice has its own.
  class Reader {
   public:
    virtual ~Reader() = default;
    // Fills up to `frames` frames and says how many there were; 0 at the end.
    virtual int Read(float* stereo, int frames) = 0;
    virtual void Seek(int64_t frame) = 0;
  };
  static std::unique_ptr<Reader> Open(std::shared_ptr<const AudioClip> clip);

 private:
  std::string name_;
  int64_t frames_ = 0;
  int rate_ = 44100;
  int channels_ = 1;
  std::vector<float> samples_;
  std::shared_ptr<const std::string> ogg_;

  class SampleReader;
};
