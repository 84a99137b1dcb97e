/*
 * Prepares the video at the object's start and holds it until the delay is over and the player is
 * either ready or has failed. frame() then starts the video and the ClipPlayer's animation
 * together, and isPlayed keeps it from doing so again until that is cleared.
 */
#include "ui/display/video/VideoPreloadVFX.h"

#include <string>

#include "engine/Log.h"
#include "engine/clips/ClipPlayer.h"
#include "engine/loop/Time.h"
#include "engine/video/VideoPlayer.h"
#include "ui/display/video/VideoAutoRatio.h"

REGISTER_COMPONENT(PreloadedVideo);
REGISTER_COMPONENT(VideoPreloadVFX);

void PreloadedVideo::started() {
  player = GetComponent<VideoPlayer>();
  hasFailed_ = !player;
  if (!player) return;
  Rewind();
  player->playbackSpeed = Time::Scale();
  player->onPrepared.Add([] { LogInfo("[Video] Prepared"); });
  player->onError.Add([self = Ref(this)](const std::string&) { self->hasFailed_ = true; });
  player->Prepare();
}

void PreloadedVideo::frame() {
  // Not reset for a replay, which therefore begins without a second wait.
  delay -= Time::Delta();
  // A missing player counts as failed, so it is not asked here.
  if (isPlayed || delay >= 0 || !(hasFailed_ || player->IsPrepared())) return;
  isPlayed = true;
  Beginning(!hasFailed_);
  if (!hasFailed_) Rewind();
  Resume();
  if (auto* animation = GetComponent<ClipPlayer>()) animation->Play({});
}

void PreloadedVideo::Resume() {
  if (player && !hasFailed_) player->Play();
}

void PreloadedVideo::Rewind() {
  const auto* ratio = GetComponent<VideoAutoRatio>();
  player->SetFrame(ratio ? ratio->startFrame : 0);
}
