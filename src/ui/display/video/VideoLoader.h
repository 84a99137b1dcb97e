// Plays, on the video player beside it, what a VideoConfig names.
//
//   "VideoPlayer": { "screen": "." }, "VideoLoader": { "config": "bg/harbour" }
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/objects/ComponentType.h"
#include "engine/packages/AssetField.h"
#include "engine/video/VideoClip.h"

class VideoPlayer;

// A JSON file among a package's texts. The clip counts where both are given.
struct VideoConfig {
  // "[cdn]" in it stands for the content server's domain.
  std::string webglVideoUrl;
  std::shared_ptr<VideoClip> videoClip;

  static constexpr AssetKind kAssetKind = AssetKind::Text;
  static std::shared_ptr<VideoConfig> FromAsset(AssetBytes bytes);

  FIELDS(VideoConfig, void, webglVideoUrl, videoClip)
};

class VideoLoader : public Component {
 public:
  // Prepares the video, which then shows its first frame.
  void PreloadVideo() { Preload(config); }
  void Preload(std::shared_ptr<const VideoConfig> cfg);
  void PlayVideo();
  void StopVideo();

  std::shared_ptr<VideoConfig> config;
  std::function<void()> OnVideoReady, OnVideoEnd;
  // Prepares whenever it is shown, and plays as soon as it can.
  bool autoLoading = true;

  void enabled() override;

 private:
  static Routine Load(Ref<VideoLoader> self, std::shared_ptr<const VideoConfig> cfg);
  VideoPlayer& Player();
  void OnPrepared();

  Ref<VideoPlayer> _player;
  RoutineHandle currentEnumerator;

  FIELDS(VideoLoader, Component, config, autoLoading)
  OPERATIONS(VideoLoader, PreloadVideo, PlayVideo, StopVideo)
};
