/*
 * Holds a sound behind a shared future and lends it out through readers. Decode chooses the form:
 * up to three seconds become samples in memory, while a longer sound keeps its Ogg bytes and is
 * decoded by each reader for itself. Open waits for that choice and picks StreamReader or
 * SampleReader, both of which deliver stereo. A sound that could not be read has no frames and so
 * plays as silence.
 */
#include "engine/sound/AudioClip.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/loop/Workers.h"
#include "engine/sound/OggStream.h"

namespace {
// Longer pieces would fill the memory; shorter ones are played often and at once.
constexpr int kLongestDecodedSeconds = 3;

void Interleave(float** planes, int channels, int frames, float* stereo) {
  const float* left = planes[0];
  // Mono goes to both sides; of more than two channels only the first two are heard.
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
  // `sound_` refers into the clip's shared result, which `clip_` keeps alive. `clip_` has to stay
  // declared first, because `sound_` is initialised from it.
  explicit SampleReader(std::shared_ptr<const AudioClip> clip)
      : clip_(std::move(clip)), sound_(clip_->sound_.get()) {}

  int Read(float* stereo, int frames) override {
    const int count = static_cast<int>(std::min<int64_t>(frames, sound_.frames - at_));
    const int channels = sound_.channels;
    const float* from = sound_.samples.data() + at_ * channels;
    for (int i = 0; i < count; ++i, from += channels) {
      stereo[2 * i] = from[0];
      stereo[2 * i + 1] = from[channels > 1 ? 1 : 0];
    }
    at_ += count;
    return count;
  }
  // Clamped so that Read gets neither a negative count nor a place outside the samples.
  void Seek(int64_t frame) override { at_ = std::clamp<int64_t>(frame, 0, sound_.frames); }

 private:
  const std::shared_ptr<const AudioClip> clip_;
  const Sound& sound_;
  int64_t at_ = 0;
};

AudioClip::AudioClip(std::string name, std::shared_future<Sound> sound)
    : name_(std::move(name)), sound_(std::move(sound)) {}

AudioClip::AudioClip(std::string name, Sound sound)
    : AudioClip(std::move(name), [&sound] {
        // A sound that is there already goes through a promise, so that the rest of the class
        // reads both kinds of clip in the same way.
        std::promise<Sound> ready;
        ready.set_value(std::move(sound));
        return ready.get_future().share();
      }()) {}

std::shared_ptr<AudioClip> AudioClip::FromAsset(AssetBytes bytes) {
  std::string name = bytes.path.substr(bytes.path.rfind('/') + 1);
  auto decode = [file = std::move(bytes.file)] {
    std::optional<std::string> ogg = file.Read();
    return ogg ? Decode(std::move(*ogg)) : Sound();
  };
  // The clip is answered before its bytes are read, so a failure can no longer give null here and
  // ends as a Sound without frames.
  return std::shared_ptr<AudioClip>(new AudioClip(
      std::move(name), Workers::Do(std::move(decode), Workers::Urgency::Urgent).share()));
}

std::shared_ptr<AudioClip> AudioClip::FromOgg(std::string name, std::string ogg) {
  std::shared_ptr<AudioClip> clip(new AudioClip(std::move(name), Decode(std::move(ogg))));
  return clip->Frames() > 0 ? clip : nullptr;
}

std::shared_ptr<AudioClip> AudioClip::FromSamples(std::string name, std::vector<float> samples,
                                                  int channels, int rate) {
  const auto frames = static_cast<int64_t>(samples.size()) / channels;
  return std::shared_ptr<AudioClip>(
      new AudioClip(std::move(name), Sound{frames, rate, channels, std::move(samples), nullptr}));
}

// Without frames when the bytes are no sound.
AudioClip::Sound AudioClip::Decode(std::string bytes) {
  const auto ogg = std::make_shared<const std::string>(std::move(bytes));
  OggStream stream(ogg);
  const int64_t frames = stream.IsOpen() ? stream.Frames() : 0;
  // An empty Sound keeps its default rate of 44100, so Length gives 0 and does not divide by zero.
  if (frames <= 0) return {};

  float** planes = nullptr;
  // At 44100 frames per second the border lies at 132300 frames; a sound of exactly that length is
  // still decoded whole.
  if (frames > int64_t{kLongestDecodedSeconds} * stream.Rate()) {
    // Only the first block shows whether the headers make a decoder.
    if (stream.Read(planes, 1) == 0) return {};
    // `channels` keeps its default here, as StreamReader asks its own stream for them.
    return {.frames = frames, .rate = stream.Rate(), .ogg = ogg};
  }

  Sound sound{.rate = stream.Rate(), .channels = std::min(stream.Channels(), 2)};
  sound.samples.reserve(frames * sound.channels);
  for (; sound.frames < frames;) {
    const int count = stream.Read(planes, 4096);
    if (count == 0) break;
    for (int i = 0; i < count; ++i)
      for (int channel = 0; channel < sound.channels; ++channel)
        sound.samples.push_back(planes[channel][i]);
    // Counts what was really decoded, so a file that breaks off early gives a shorter sound and
    // `frames` still matches the samples.
    sound.frames += count;
  }
  return sound;
}

bool AudioClip::IsDecoded() const {
  // The order matters: IsStreamed would wait for the result, so it is asked only when the result
  // is ready.
  return sound_.wait_for(std::chrono::seconds(0)) == std::future_status::ready && !IsStreamed();
}

std::unique_ptr<AudioClip::Reader> AudioClip::Open(std::shared_ptr<const AudioClip> clip) {
  if (clip->IsStreamed()) return std::make_unique<StreamReader>(clip->sound_.get().ogg);
  return std::make_unique<SampleReader>(std::move(clip));
}
