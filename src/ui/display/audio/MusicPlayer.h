// Fades one piece of music into the next, and its volume to what the player wants. While somebody
// speaks the music steps back.
#pragma once

#include <memory>

#include "engine/objects/ComponentType.h"

class AudioClip;
class AudioSource;

class MusicPlayer : public Component {
 public:
  enum class MusicPlayerStatus { Playing = 0, FadingOut = 1, FadingIn = 2 };

  void playMusic(std::shared_ptr<AudioClip> clip, float fadeOut, float fadeIn);
  // Once, on top of the present piece.
  void playNoFade(std::shared_ptr<AudioClip> clip);
  // A piece that waits for its turn still comes.
  void stopMusic(float fadeOut);
  void pauseMusic();
  void unpauseMusic();

  void setMusicVolume(float volume, float duration);
  float getMusicVolume() const { return volume_; }
  MusicPlayerStatus status() const { return status_; }

  // The way from `b` to `b + c` after `t` of `d` seconds, slow at both ends.
  static float cubicInOut(float t, float b, float c, float d);
  // The volume of other sounds leaves the music alone.
  void RefreshVolumn();

  void enabled() override;
  void frame() override;

 private:
  AudioSource& Source() const;
  void Begin(std::shared_ptr<AudioClip> clip);
  void BeginFade(MusicPlayerStatus fade);
  void StepVolume();
  void StepFade();
  void EndFadeOut();
  void StepBackForVoices();

  MusicPlayerStatus status_ = MusicPlayerStatus::Playing;
  std::shared_ptr<AudioClip> nextclip_;
  float fadeOut_ = 0, fadeIn_ = 0;
  double fadeStart_ = 0;
  // What the player wants, and how loud the music is on its way there.
  float volume_ = 0.7f;
  float level_ = 0.7f;
  // What voices leave of it.
  float share_ = 1;

  bool smoothVolume_ = false;
  float smoothVolumeBeginValue_ = 0, smoothVolumeDuration_ = 0;
  double smoothVolumeStart_ = 0;

  FIELDS(MusicPlayer, Component)
};
