// Videos that are prepared in advance and then begin together with an animation. Their object has a
// VideoPlayer, a VideoAutoRatio that names the first frame, and a ClipPlayer with a default clip.
#pragma once

#include "engine/objects/ComponentType.h"

class VideoPlayer;

// When the video fails, the animation plays without it.
class PreloadedVideo : public Component {
 public:
  // For an animation's events: the video goes on.
  void Resume();

  // Seconds from its start before which nothing begins.
  float delay = 1;

  void started() override;
  void frame() override;

 protected:
  // Just before both begin.
  virtual void Beginning(bool hasVideo) {}

  bool isPlayed = false;

 private:
  void Rewind();

  Ref<VideoPlayer> player;
  bool hasFailed_ = false;

  FIELDS(PreloadedVideo, Component, delay)
  OPERATIONS(PreloadedVideo, Resume)
};

// An effect: it plays again whenever it is shown.
class VideoPreloadVFX : public PreloadedVideo {
 public:
  void enabled() override { isPlayed = false; }

  FIELDS(VideoPreloadVFX, PreloadedVideo)
};
