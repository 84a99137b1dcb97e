/*
 * Mixes voices into one stereo stream. Play and PlayOneShot prepare a voice outside the lock and
 * then add it to the shared list; the control calls only set flags and settings on it. Render cuts
 * the request into blocks, and each block lets every voice that has begun add its samples, drops
 * the finished ones and limits the sum. A voice reads its clip through a small buffer into a
 * window of four frames and interpolates there, which gives it any pitch. The mutex guards the
 * list and the listener's volume, since the device renders on its own thread.
 */
#include "engine/sound/AudioMixer.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <future>
#include <limits>
#include <optional>
#include <utility>

#include "engine/Singleton.h"
#include "engine/loop/Workers.h"
#include "engine/sound/AudioClip.h"

namespace {
// Volumes change within one block, so that no step is heard; the mixer is locked for no longer.
constexpr int kBlockFrames = 256;
constexpr size_t kMostVoices = 64;

struct Frame {
  float left = 0, right = 0;
};

// A curve through four neighbours, which gives `b` itself at 0.
float Between(float a, float b, float c, float d, float t) {
  // A Catmull-Rom cubic: at 1 it gives `c`, so one window joins the next without a gap. Between 0,
  // 0, 1, 1 it gives 0.5 at the middle.
  const float slope = (c - a) / 2, curve = a - 2.5f * b + 2 * c - d / 2;
  const float bend = (d - a) / 2 + 1.5f * (b - c);
  return ((bend * t + curve) * t + slope) * t + b;
}

// Many loud sounds at once are pressed together instead of being cut off.
float Limit(float sample) {
  // Up to the knee nothing changes; above it tanh bends the rest towards 1. It leaves the knee
  // with slope 1, so there is no kink: 1.0 becomes about 0.976.
  constexpr float kKnee = 0.9f;
  const float size = std::fabs(sample);
  if (size <= kKnee) return sample;
  return std::copysign(kKnee + (1 - kKnee) * std::tanh((size - kKnee) / (1 - kKnee)), sample);
}
}  // namespace

struct AudioMixer::Voice {
  SourceId source = 0;
  std::shared_ptr<const AudioClip> clip;
  Settings settings;
  float volumeScale = 1;
  bool isOneShot = false, isPaused = false, isEnding = false;
  std::optional<float> gain;  // none before the first block: a sound starts at its full volume

  // What has to be read or decoded first begins a little later.
  void Start() {
    if (clip->IsDecoded()) return Begin(AudioClip::Open(clip));
    opening_ =
        Workers::Do([clip = clip] { return AudioClip::Open(clip); }, Workers::Urgency::Urgent);
  }
  // With `waits` false it never blocks, as the sound thread needs. Taking the result empties the
  // future, so Begin runs once and later calls return true at once.
  bool HasBegun(bool waits) {
    if (!opening_.valid()) return true;
    if (!waits && opening_.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
      return false;
    return Begin(opening_.get()), true;
  }
  bool IsOver() const { return at_ >= end_; }
  void Skip(double frames);
  void Render(float* stereo, int frames, float from, float to, double step);
  // Clip frames for each mixed frame: a clip of 22050 Hz at pitch 2 in a mixer of 44100 gives 1. A
  // negative pitch counts as 0, which holds the voice where it is.
  double Step(int mixerRate) const {
    return std::max(settings.pitch, 0.0f) * static_cast<double>(clip->Rate()) / mixerRate;
  }

 private:
  std::future<std::unique_ptr<AudioClip::Reader>> opening_;
  std::unique_ptr<AudioClip::Reader> reader_;
  float ahead_[2 * kBlockFrames];
  int aheadAt_ = 0, aheadCount_ = 0;
  // The frames around the point that sounds, which lies `fraction_` behind the second.
  Frame window_[4];
  double fraction_ = 0;
  int64_t at_ = 0;           // the second frame of the window, counted from the clip's start
  int64_t read_ = 0;         // the next frame to be read, counted likewise
  int64_t end_ = INT64_MAX;  // where the clip ended, once that is known
  bool isBehind_ = false;    // time passed unheard since the last samples

  void Begin(std::unique_ptr<AudioClip::Reader> reader) {
    reader_ = std::move(reader);
    FillWindow();
  }
  bool Loops() const { return settings.loop && !isOneShot; }
  Frame Next();
  bool ReadAhead();
  void FillWindow();
};

bool AudioMixer::Voice::ReadAhead() {
  aheadAt_ = 0;
  aheadCount_ = reader_->Read(ahead_, kBlockFrames);
  // A looping clip is rewound just once. If it gives nothing even then, the voice ends instead of
  // trying for ever.
  if (aheadCount_ > 0 || !Loops()) return aheadCount_ > 0;
  reader_->Seek(0);
  aheadCount_ = reader_->Read(ahead_, kBlockFrames);
  return aheadCount_ > 0;
}

Frame AudioMixer::Voice::Next() {
  // The end is known only when reading fails, and up to three real frames are then still in the
  // window. Silence follows them in until `at_` reaches `end_`, so the last frames are heard too.
  if (end_ == INT64_MAX && aheadAt_ == aheadCount_ && !ReadAhead()) end_ = read_;
  if (end_ != INT64_MAX) return {};
  const float* frame = ahead_ + 2 * aheadAt_++;
  ++read_;
  return {frame[0], frame[1]};
}

void AudioMixer::Voice::FillWindow() {
  // Nothing sounded before the starting point, so the curve comes in from silence.
  window_[0] = {};
  for (int i = 1; i < 4; ++i) window_[i] = Next();
}

void AudioMixer::Voice::Skip(double frames) {
  fraction_ += frames;
  const auto whole = static_cast<int64_t>(fraction_);
  fraction_ -= whole;
  // Only the position moves here; the reader follows at the next Render. The old position is
  // wrapped before adding, so a voice that no longer loops can still pass the end: 250 in a clip
  // of 100 frames plus 30 becomes 80, and it is over at 100.
  at_ = at_ % clip->Frames() + whole;
  isBehind_ = true;
  end_ = Loops() ? INT64_MAX : clip->Frames();
}

void AudioMixer::Voice::Render(float* stereo, int frames, float from, float to, double step) {
  // After a skip the buffer and the window hold old samples: seek, drop them and refill. `read_`
  // takes over `at_`, because a later end is measured in the same count.
  if (isBehind_) {
    isBehind_ = false;
    reader_->Seek(at_ % clip->Frames());
    aheadAt_ = aheadCount_ = 0;
    read_ = at_;
    end_ = INT64_MAX;
    FillWindow();
  }
  // The ramp stops one step short of `to`, with which the next block begins.
  const float change = (to - from) / frames;
  for (int i = 0; i < frames && !IsOver(); ++i) {
    const Frame& a = window_[0];
    const Frame& b = window_[1];
    const Frame& c = window_[2];
    const Frame& d = window_[3];
    const float gain = from + change * i, t = static_cast<float>(fraction_);
    stereo[2 * i] += gain * Between(a.left, b.left, c.left, d.left, t);
    stereo[2 * i + 1] += gain * Between(a.right, b.right, c.right, d.right, t);
    // A step above 1 shifts the window several times, a step below 1 only now and then; what is
    // left over stays in `fraction_`.
    for (fraction_ += step; fraction_ >= 1; fraction_ -= 1) {
      std::move(window_ + 1, window_ + 4, window_);
      window_[3] = Next();
      ++at_;
    }
  }
}

AudioMixer& AudioMixer::Main() { return Singleton<AudioMixer>(); }

AudioMixer::AudioMixer(int rate) : rate_(rate) {}
AudioMixer::~AudioMixer() = default;

void AudioMixer::Play(SourceId source, std::shared_ptr<const AudioClip> clip,
                      const Settings& settings) {
  if (!clip) return;
  auto voice = std::make_unique<Voice>();
  voice->source = source;
  voice->clip = std::move(clip);
  voice->settings = settings;
  // Started before the lock is taken, so that opening a clip does not hold up the sound thread.
  voice->Start();

  std::lock_guard lock(mutex_);
  // The old clip is only marked: the next block fades it out while the new one begins. One-shots
  // play on.
  for (auto& old : voices_)
    if (old->source == source && !old->isOneShot) old->isEnding = true;
  Add(std::move(voice));
}

void AudioMixer::PlayOneShot(SourceId source, std::shared_ptr<const AudioClip> clip,
                             const Settings& settings, float volumeScale) {
  if (!clip) return;
  auto voice = std::make_unique<Voice>();
  voice->source = source;
  voice->clip = std::move(clip);
  voice->settings = settings;
  voice->volumeScale = volumeScale;
  voice->isOneShot = true;
  voice->Start();

  std::lock_guard lock(mutex_);
  Add(std::move(voice));
}

void AudioMixer::Add(std::unique_ptr<Voice> voice) {
  if (voices_.size() >= kMostVoices) {
    // A blow is missed less than a sentence or the music. What is not decoded yet or never will be
    // counts as long.
    constexpr float kLong = std::numeric_limits<float>::infinity();
    const auto weight = [](const auto& voice) {
      return std::pair(!voice->isOneShot, voice->clip->IsDecoded() ? voice->clip->Length() : kLong);
    };
    // One-shots sort first, the shortest foremost. If the least is not a one-shot, there is none,
    // so nothing is dropped and the list grows beyond the limit.
    const auto least = std::ranges::min_element(voices_, {}, weight);
    if ((*least)->isOneShot) voices_.erase(least);
  }
  voices_.push_back(std::move(voice));
}

void AudioMixer::Change(SourceId source, const Settings& settings) {
  std::lock_guard lock(mutex_);
  for (auto& voice : voices_)
    if (voice->source == source) voice->settings = settings;
}

void AudioMixer::Pause(SourceId source, bool paused) {
  std::lock_guard lock(mutex_);
  for (auto& voice : voices_)
    if (voice->source == source) voice->isPaused = paused;
}

void AudioMixer::Stop(SourceId source) {
  std::lock_guard lock(mutex_);
  for (auto& voice : voices_)
    if (voice->source == source) voice->isEnding = true;
}

// A voice whose clip is still being opened counts as playing.
bool AudioMixer::IsPlaying(SourceId source) const {
  std::lock_guard lock(mutex_);
  return std::any_of(voices_.begin(), voices_.end(), [&](auto& voice) {
    return voice->source == source && !voice->isEnding && !voice->isPaused;
  });
}

void AudioMixer::SetListenerVolume(float volume) {
  std::lock_guard lock(mutex_);
  listenerVolume_ = std::clamp(volume, 0.0f, 1.0f);
}

float AudioMixer::ListenerVolume() const {
  std::lock_guard lock(mutex_);
  return listenerVolume_;
}

float AudioMixer::GainOf(const Voice& voice) const {
  // A target of 0 makes the next block fade the voice out instead of cutting it off.
  if (voice.isEnding || voice.isPaused) return 0;
  const float listener = voice.settings.ignoreListenerVolume ? 1 : listenerVolume_;
  return voice.settings.volume * voice.volumeScale * listener;
}

void AudioMixer::Render(float* stereo, int frames) {
  while (frames > 0) {
    const int block = std::min(frames, kBlockFrames);
    RenderBlock(stereo, block);
    stereo += 2 * block;
    frames -= block;
  }
}

void AudioMixer::RenderBlock(float* stereo, int frames) {
  std::fill_n(stereo, 2 * frames, 0.0f);
  std::lock_guard lock(mutex_);
  std::erase_if(voices_, [&](auto& voice) {
    // A voice that is still opening keeps its place, unless it was stopped meanwhile.
    if (!voice->HasBegun(false)) return voice->isEnding;
    const float to = GainOf(*voice), from = voice->gain.value_or(to);
    // A paused voice is rendered for one more block, down to 0, and then stands still. One that is
    // merely at volume 0 goes on moving, so it is in the right place when it is turned up.
    if (from > 0 || !voice->isPaused) voice->Render(stereo, frames, from, to, voice->Step(rate_));
    voice->gain = to;
    return voice->isEnding || voice->IsOver();
  });
  std::transform(stereo, stereo + 2 * frames, stereo, Limit);
}

void AudioMixer::Skip(double seconds) {
  std::lock_guard lock(mutex_);
  std::erase_if(voices_, [&](auto& voice) {
    // Waits for the clip while holding the mutex, since the time that passes has to count for it
    // as well.
    voice->HasBegun(true);
    // Seconds become clip frames: half a second of a 22050 Hz clip at pitch 1 is 11025.
    if (!voice->isPaused && !voice->IsOver()) voice->Skip(seconds * rate_ * voice->Step(rate_));
    return voice->isEnding || voice->IsOver();
  });
}
