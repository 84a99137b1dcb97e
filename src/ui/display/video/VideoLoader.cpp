/*
 * Takes a VideoConfig to a prepared video. Preload starts Load as a routine, which may wait for
 * the content domain, then gives the player a clip or an address and calls Prepare. The player's
 * onPrepared leads back to OnPrepared, which pauses, reports and, with autoLoading, plays.
 */
#include "ui/display/video/VideoLoader.h"

#include <utility>

#include "core/Ports.h"
#include "core/scenes/CoRoutineHub.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/ReplaceAll.h"
#include "engine/Log.h"
#include "engine/video/VideoPlayer.h"

REGISTER_COMPONENT(VideoLoader);

std::shared_ptr<VideoConfig> VideoConfig::FromAsset(AssetBytes bytes) {
  auto config = std::make_shared<VideoConfig>();
  // A text that cannot be read gives null, which Preload refuses.
  return ReadJson(std::move(bytes.data), *config) ? config : nullptr;
}

VideoPlayer& VideoLoader::Player() {
  // The handlers are added only with the first lookup; adding them on each call would answer an
  // event several times.
  if (_player) return *_player;
  _player = GetComponent<VideoPlayer>();
  _player->onPrepared.Add([self = Ref(this)] { self->OnPrepared(); });
  _player->onEnd.Add([self = Ref(this)] {
    if (const auto end = self->OnVideoEnd) end();
  });
  return *_player;
}

void VideoLoader::enabled() {
  // Being shown must not start the player; OnPrepared decides that.
  Player().playOnEnable = false;
  if (autoLoading) PreloadVideo();
}

void VideoLoader::Preload(std::shared_ptr<const VideoConfig> cfg) {
  if (!cfg) return LogError("[VideoLoader] PreloadVideo() called with null config.");
  // Stops a load that is still waiting, or it could later replace the newer video.
  currentEnumerator.Stop();
  currentEnumerator = CoRoutineHub::GetInstance().StartRoutine(Load(this, std::move(cfg)));
}

Routine VideoLoader::Load(Ref<VideoLoader> self, std::shared_ptr<const VideoConfig> cfg) {
  const char* placeholder = ProjectConfig::KeyWord::CDN;
  const auto domain = [] { return CorePorts::Current().contentDomain(); };
  const bool needsDomain = cfg->webglVideoUrl.find(placeholder) != std::string::npos;
  while (self && needsDomain && domain().empty()) co_await NextFrame();
  // The loader may have gone during the wait.
  if (!self) co_return;

  VideoPlayer& player = self->Player();
  if (cfg->videoClip) {
    player.SetClip(cfg->videoClip);
  } else if (cfg->webglVideoUrl.empty()) {
    co_return LogWarning("[VideoLoader] videoClip and webglVideoUrl are both empty on config.");
  } else {
    player.SetUrl(ReplaceAll(cfg->webglVideoUrl, placeholder, domain()));
    LogInfo("[VideoLoader][Native] player.url = <" + player.Url() + ">");
  }
  player.Prepare();
}

void VideoLoader::OnPrepared() {
  _player->Pause();
  // Called through a copy, so the callback may replace OnVideoReady. It may also remove the
  // player, hence the test below.
  if (const auto ready = OnVideoReady) ready();
  if (autoLoading && _player) _player->Play();
}

void VideoLoader::PlayVideo() {
  if (!Player().IsPrepared())
    return LogWarning("[VideoLoader] PlayVideo() called before prepared.");
  _player->Play();
}

void VideoLoader::StopVideo() { Player().Stop(); }
