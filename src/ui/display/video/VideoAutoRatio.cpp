/*
 * Fits the video to the screen on every frame and nudges it on when playback stands still. The
 * watch compares the player's time with the last one noted, and measures how long it has not
 * moved.
 */
#include "ui/display/video/VideoAutoRatio.h"

#include <algorithm>
#include <string>

#include "engine/Log.h"
#include "engine/loop/Time.h"
#include "engine/video/VideoPlayer.h"
#include "engine/widgets/Painter.h"

REGISTER_COMPONENT(VideoAutoRatio);

namespace {
constexpr float kWideFrom = 1.778f;

Object* FindNamed(Object& top, std::string_view name) {
  if (top.Name() == name) return &top;
  for (Object* child : top.Children()) {
    if (Object* found = FindNamed(*child, name)) return found;
  }
  return nullptr;
}
}  // namespace

void VideoAutoRatio::started() {
  if (!videoPlayer) videoPlayer = GetComponent<VideoPlayer>();
  if (videoPlayer) {
    videoPlayer->onError.Add([](const std::string& why) { LogError("[Video] Error: " + why); });
    videoPlayer->onEnd.Add([] { LogInfo("[Video] Reached end"); });
  }
  lastAdvanceAt = Time::Now();
  if (Object* standIn = FindNamed(GetObject(), "O")) standIn->SetActive(false);
}

void VideoAutoRatio::frame() {
  if (!videoPlayer || !videoPlayer->IsPrepared()) return;
  const Vec2 screen = Painter::ScreenSize();
  using Fit = VideoPlayer::Fit;
  // A screen of 1920 by 1080 lies just under the limit of 1920.24 and fits by height; 2400 by 1080
  // fits by width.
  videoPlayer->fit = screen.x < kWideFrom * screen.y ? Fit::ScreenHeight : Fit::ScreenWidth;
  WatchForStall();
}

// A video that waits, loops or begins anew has not stalled.
void VideoAutoRatio::WatchForStall() {
  VideoPlayer& player = *videoPlayer;
  const double time = player.CurrentTime();
  if (player.IsPlaying() && time >= lastTime && time <= lastTime + 0.001) {
    // Returns without noting the time, so the wait goes on growing.
    if (Time::Now() - lastAdvanceAt <= stallTimeout) return;
    LogWarning("[Video] Stall detected, trying small seek...");
    player.Pause();
    player.SetEnabled(false);
    player.SetTime(
        std::min(static_cast<float>(time) + 0.05f, static_cast<float>(player.Length()) - 0.1f));
    player.SetEnabled(true);
    player.Play();
  }
  // Read again after the seek, so that the watch starts anew from there.
  lastTime = player.CurrentTime();
  lastAdvanceAt = Time::Now();
}
