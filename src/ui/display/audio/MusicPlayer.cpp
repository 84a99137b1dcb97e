/*
 * Steps the music's loudness each frame and writes it to the source. playMusic begins a clip at
 * once when nothing plays; otherwise it queues the clip behind a fade-out, whose end begins it
 * with a fade-in. A new volume is the target that fades work with, or, when none runs, the level
 * glides to it. The share left by voices is multiplied in last, so stepping back does not disturb
 * a fade or glide.
 */
#include "ui/display/audio/MusicPlayer.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/loop/Time.h"
#include "engine/objects/Object.h"
#include "engine/sound/AudioSource.h"
#include "ui/display/audio/CVManager.h"

REGISTER_COMPONENT(MusicPlayer);

namespace {
// 6 dB less while somebody speaks, reached in so many seconds.
constexpr float kShareBesideVoices = 0.5f;
constexpr float kStepBackTime = 0.3f;
}  // namespace

AudioSource& MusicPlayer::Source() const { return *GetObject().Get<AudioSource>(); }

void MusicPlayer::enabled() { RefreshVolumn(); }
void MusicPlayer::RefreshVolumn() { Source().SetIgnoresListenerVolume(true); }

void MusicPlayer::playMusic(std::shared_ptr<AudioClip> clip, float fadeOut, float fadeIn) {
  if (!clip) return LogWarning("AudioClip is null.");
  GetObject().SetName("Music Emitter - " + clip->Name());
  fadeIn_ = fadeIn;
  if (!Source().IsPlaying()) return Begin(std::move(clip));
  // Replaces a piece queued earlier, so only the latest one follows the fade-out.
  nextclip_ = std::move(clip);
  stopMusic(fadeOut);
}

void MusicPlayer::Begin(std::shared_ptr<AudioClip> clip) {
  // Silent before Play, so that the new piece is not heard at the old level before its first fade
  // step.
  level_ = 0;
  Source().SetVolume(0);
  Source().SetClip(std::move(clip));
  Source().Play();
  BeginFade(MusicPlayerStatus::FadingIn);
}

void MusicPlayer::playNoFade(std::shared_ptr<AudioClip> clip) {
  if (!clip) return LogWarning("AudioClip is null.");
  GetObject().SetName("Music Emitter - " + clip->Name());
  Source().PlayOneShot(std::move(clip));
  status_ = MusicPlayerStatus::Playing;
}

void MusicPlayer::stopMusic(float fadeOut) {
  fadeOut_ = fadeOut;
  BeginFade(MusicPlayerStatus::FadingOut);
}

void MusicPlayer::BeginFade(MusicPlayerStatus fade) {
  status_ = fade;
  fadeStart_ = Time::Now();
}

void MusicPlayer::pauseMusic() { Source().Pause(); }
void MusicPlayer::unpauseMusic() {
  Source().UnPause();
  // Starts the piece when UnPause had nothing to resume.
  if (!Source().IsPlaying()) Source().Play();
}

void MusicPlayer::setMusicVolume(float volume, float duration) {
  volume_ = std::clamp(volume, 0.f, 1.f);
  smoothVolumeBeginValue_ = level_;
  smoothVolumeDuration_ = duration;
  smoothVolumeStart_ = Time::Now();
  if (duration > 0) smoothVolume_ = true;
  // During a fade the level is left to StepFade, which reads the new volume_ at its next step.
  if (duration == 0 && status_ == MusicPlayerStatus::Playing) level_ = volume_;
}

// Two cubic halves that meet at b + c/2. From 0 to 0.8 in 2 seconds: t = 0.5 gives 0.4 * 0.125 =
// 0.05, t = 1 gives 0.4, and t = 2 gives 0.8. `d` must not be 0.
float MusicPlayer::cubicInOut(float t, float b, float c, float d) {
  float s = t / (d / 2);
  if (s < 1) return c / 2 * s * s * s + b;
  s -= 2;
  return c / 2 * (s * s * s + 2) + b;
}

void MusicPlayer::frame() {
  StepVolume();
  StepFade();
  StepBackForVoices();
  Source().SetVolume(level_ * share_);
}

void MusicPlayer::StepVolume() {
  if (!smoothVolume_) return;
  const auto elapsed = static_cast<float>(Time::Now() - smoothVolumeStart_);
  // A fade already leads to the new volume.
  const bool isFading = status_ != MusicPlayerStatus::Playing;
  smoothVolume_ = !isFading && elapsed <= smoothVolumeDuration_;
  if (isFading) return;
  level_ = smoothVolume_ ? cubicInOut(elapsed, smoothVolumeBeginValue_,
                                      volume_ - smoothVolumeBeginValue_, smoothVolumeDuration_)
                         : volume_;
}

void MusicPlayer::StepFade() {
  if (status_ == MusicPlayerStatus::Playing) return;
  const bool isIn = status_ == MusicPlayerStatus::FadingIn;
  const float length = isIn ? fadeIn_ : fadeOut_;
  const auto elapsed = static_cast<float>(Time::Now() - fadeStart_);
  // A length of 0 never enters this branch, so such a fade ends in one step without a division by
  // zero. With volume_ 0.7, the level halfway is 0.35 in either direction.
  if (elapsed < length) {
    const float way = cubicInOut(elapsed, 0, volume_, length);
    level_ = isIn ? way : volume_ - way;
  } else if (isIn) {
    level_ = volume_;
    status_ = MusicPlayerStatus::Playing;
  } else {
    EndFadeOut();
  }
}

void MusicPlayer::EndFadeOut() {
  Source().Stop();
  level_ = 0;
  // Playing means here that no fade is running, even if the source is silent. Begin changes it to
  // FadingIn when a piece is queued.
  status_ = MusicPlayerStatus::Playing;
  // Emptying the queue keeps a later stopMusic from bringing the same piece back.
  if (nextclip_) Begin(std::exchange(nextclip_, nullptr));
}

void MusicPlayer::StepBackForVoices() {
  // The share moves by 0.5 in 0.3 seconds: a frame of 0.03 seconds shifts it by 0.05, so ten
  // frames lead from 1 to 0.5. Unscaled time keeps that pace when game time is slowed.
  const float step = Time::UnscaledDelta() * (1 - kShareBesideVoices) / kStepBackTime;
  share_ = CVManager::IsSpeaking() ? std::max(share_ - step, kShareBesideVoices)
                                   : std::min(share_ + step, 1.f);
}
