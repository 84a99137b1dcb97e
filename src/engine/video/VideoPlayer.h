// Plays a video, from a clip or from an address, into a texture. The frames are decoded beside the
// game's own; where the machine is too slow some are left out, and the video keeps its time.
//
//   "VideoPlayer": { "clip": "lobbyui2/draw", "screen": "movie" }
//
// It counts as prepared once its first frame is in the texture. Hidden, it waits at its beginning.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/graphics/RenderTexture.h"
#include "engine/objects/Object.h"
#include "engine/packages/AssetField.h"
#include "engine/values/Signal.h"
#include "engine/video/VideoClip.h"
#include "engine/web/WebRequest.h"

class Picture;

class VideoPlayer : public Component {
 public:
  // How its screen is sized; the video's proportions are kept.
  enum class Fit { AsAuthored, ScreenHeight, ScreenWidth };

  VideoPlayer();
  ~VideoPlayer() override;

  // Plays whenever it is shown.
  bool playOnEnable = false;
  bool loops = false;
  // Of real time: the game's time scale does not count.
  float playbackSpeed = 1;
  Fit fit = Fit::AsAuthored;
  // Is given the texture.
  Ref<Picture> screen;

  Signal<> onPrepared, onEnd;
  // It has stopped by then.
  Signal<const std::string&> onError;

  // Each takes the place of the other, and stops the player.
  void SetClip(std::shared_ptr<VideoClip> clip);
  void SetUrl(std::string url);
  const std::shared_ptr<VideoClip>& Clip() const { return clip_; }
  const std::string& Url() const { return url_; }

  void Prepare();
  // Prepares first where that is needed. At the end it begins anew.
  void Play();
  void Pause() { plays_ = false; }
  // Back to the beginning, and no longer prepared.
  void Stop();
  bool IsPrepared() const { return isPrepared_; }
  bool IsPlaying() const { return isPrepared_ && plays_; }

  // Seconds. The length is 0 until it is prepared.
  double Length() const;
  double CurrentTime() const { return time_; }
  void SetTime(double seconds);
  // The one that is in the texture; -1 for none.
  int64_t Frame() const { return shown_; }
  // Set before it is prepared, it is where the video begins.
  void SetFrame(int64_t frame);
  // None until it has been prepared.
  const std::shared_ptr<RenderTexture>& TargetTexture() const { return texture_; }

  void enabled() override;
  void frame() override;
  void disabled() override;

 private:
  class Worker;

  void TakeDownload();
  void Advance();
  void TakeFrame();
  void Show(Pixels& pixels);
  void FitScreen();
  void Fail(std::string problem);
  int DueFrame() const;

  std::shared_ptr<VideoClip> clip_;
  std::string url_;

  std::optional<WebRequest> download_;
  std::unique_ptr<Worker> worker_;
  // The clip, or what came from the address.
  std::shared_ptr<const VideoClip> playing_;
  std::shared_ptr<RenderTexture> texture_;
  double time_ = 0;
  std::optional<int64_t> firstFrame_;
  int shown_ = -1;
  bool isPrepared_ = false, plays_ = false, wasJustEnabled_ = false, hasNoSource_ = false;

  FIELDS(VideoPlayer, Component, clip_, url_, playOnEnable, loops, playbackSpeed, screen)
  OPERATIONS(VideoPlayer, Play, Pause, Stop)
};
