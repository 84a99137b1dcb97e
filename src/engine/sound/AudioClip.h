// A sound that sources play: short ones are decoded once, long ones while they play. One that comes
// from a package is read beside the frame; whatever asks for its length waits for it.
#pragma once

#include <cstdint>
#include <future>
#include <memory>
#include <string>
#include <vector>

#include "engine/packages/Asset.h"

class AudioClip {
 public:
  // An Ogg Vorbis file. A damaged one is silent.
  static constexpr AssetKind kAssetKind = AssetKind::Sound;
  static std::shared_ptr<AudioClip> FromAsset(AssetBytes bytes);
  // At once; none when the bytes are no sound.
  static std::shared_ptr<AudioClip> FromOgg(std::string name, std::string ogg);
  // From ready samples, -1 to 1, the channels of a frame beside each other.
  static std::shared_ptr<AudioClip> FromSamples(std::string name, std::vector<float> samples,
                                                int channels, int rate);

  const std::string& Name() const { return name_; }
  float Length() const { return static_cast<float>(Frames()) / Rate(); }  // in seconds
  int64_t Frames() const { return sound_.get().frames; }
  int Rate() const { return sound_.get().rate; }
  bool IsStreamed() const { return sound_.get().ogg != nullptr; }
  // Whether it can be opened without any work.
  bool IsDecoded() const;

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
  struct Sound {
    int64_t frames = 0;
    int rate = 44100;
    int channels = 1;
    std::vector<float> samples;
    // Of one that is decoded while it plays.
    std::shared_ptr<const std::string> ogg;
  };
  AudioClip(std::string name, std::shared_future<Sound> sound);
  AudioClip(std::string name, Sound sound);
  static Sound Decode(std::string ogg);

  const std::string name_;
  const std::shared_future<Sound> sound_;

  class SampleReader;
};
