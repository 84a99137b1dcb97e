// Stands beside every video player: fits the picture to the screen, tells the log what becomes of
// the video, and gets one that has stalled going again.
#pragma once

#include <cstdint>

#include "engine/objects/ComponentType.h"

class VideoPlayer;

class VideoAutoRatio : public Component {
 public:
  // Without one, that of its own object.
  Ref<VideoPlayer> videoPlayer;
  // Where a video begins that is prepared in advance. Templates call it "frame".
  int64_t startFrame = 0;
  // Seconds for which the video may stand still.
  float stallTimeout = 2;

  void started() override;
  void frame() override;

 private:
  void WatchForStall();
  int64_t StartFrame() const { return startFrame; }
  void SetStartFrame(int64_t first) { startFrame = first; }

  double lastTime = 0, lastAdvanceAt = 0;

  FIELDS(VideoAutoRatio, Component, videoPlayer, (frame, StartFrame, SetStartFrame), stallTimeout)
};
