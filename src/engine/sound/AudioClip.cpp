#include "engine/sound/AudioClip.h"

#include <algorithm>

#include "engine/sound/OggStream.h"

namespace {
// Longer pieces would fill the memory; shorter ones are played often and at once.
constexpr int kLongestDecodedSeconds = 3;

void Interleave(float** planes, int channels, int frames, float* stereo) {
  const float* left = planes[0];
  const float* right = planes[channels > 1 ? 1 : 0];
  for (int i = 0; i < frames; ++i) {
    stereo[2 * i] = left[i];
    stereo[2 * i + 1] = right[i];
  }
}

class StreamReader : public AudioClip::Reader {
 public:
  explicit StreamReader(std::shared_ptr<const std::string> ogg) : stream_(std::move(ogg)) {}

  int Read(float* stereo, int frames) override {
    if (!stream_.IsOpen()) return 0;
    float** planes = nullptr;
    const int count = stream_.Read(planes, frames);
    if (count > 0) Interleave(planes, stream_.Channels(), count, stereo);
    return count;
  }
  void Seek(int64_t frame) override {
    if (stream_.IsOpen()) stream_.Seek(frame);
  }

 private:
  OggStream stream_;
};
}  // namespace

class AudioClip::SampleReader : public AudioClip::Reader {
 public:
  explicit SampleReader(std::shared_ptr<const AudioClip> clip) : clip_(std::move(clip)) {}

  int Read(float* stereo, int frames) override {
    const int count = static_cast<int>(std::min<int64_t>(frames, clip_->frames_ - at_));
    const int channels = clip_->channels_;
    const float* from = clip_->samples_.data() + at_ * channels;
    for (int i = 0; i < count; ++i, from += channels) {
      stereo[2 * i] = from[0];
      stereo[2 * i + 1] = from[channels > 1 ? 1 : 0];
    }
    at_ += count;
    return count;
  }
  void Seek(int64_t frame) override { at_ = std::clamp<int64_t>(frame, 0, clip_->frames_); }

 private:
  std::shared_ptr<const AudioClip> clip_;
  int64_t at_ = 0;
};

std::shared_ptr<AudioClip> AudioClip::FromAsset(AssetBytes bytes) {
  const auto ogg = std::make_shared<const std::string>(std::move(bytes.data));
  OggStream stream(ogg);
  const int64_t frames = stream.IsOpen() ? stream.Frames() : 0;
  if (frames <= 0) return nullptr;

  std::string name = bytes.path.substr(bytes.path.rfind('/') + 1);
  float** planes = nullptr;
  if (frames > int64_t{kLongestDecodedSeconds} * stream.Rate()) {
    // Only the first block shows whether the headers make a decoder.
    if (stream.Read(planes, 1) == 0) return nullptr;
    auto clip = std::make_shared<AudioClip>();
    clip->name_ = std::move(name);
    clip->frames_ = frames;
    clip->rate_ = stream.Rate();
    clip->ogg_ = ogg;
    return clip;
  }

  const int channels = std::min(stream.Channels(), 2);
  std::vector<float> samples;
  samples.reserve(frames * channels);
  while (static_cast<int64_t>(samples.size()) < frames * channels) {
    const int count = stream.Read(planes, 4096);
    if (count == 0) break;
    for (int i = 0; i < count; ++i)
      for (int channel = 0; channel < channels; ++channel) samples.push_back(planes[channel][i]);
  }
  if (samples.empty()) return nullptr;
  return FromSamples(std::move(name), std::move(samples), channels, stream.Rate());
}

std::shared_ptr<AudioClip> AudioClip::FromSamples(std::string name, std::vector<float> samples,
                                                  int channels, int rate) {
  auto clip = std::make_shared<AudioClip>();
  clip->name_ = std::move(name);
  clip->frames_ = static_cast<int64_t>(samples.size()) / channels;
  clip->rate_ = rate;
  clip->channels_ = channels;
  clip->samples_ = std::move(samples);
  return clip;
}

std::unique_ptr<AudioClip::Reader> AudioClip::Open(std::shared_ptr<const AudioClip> clip) {
  if (clip->IsStreamed()) return std::make_unique<StreamReader>(clip->ogg_);
  return std::make_unique<SampleReader>(std::move(clip));
}
