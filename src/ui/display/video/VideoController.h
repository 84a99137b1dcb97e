// The page that plays a video over the whole screen, such as an area's intro. It starts hidden;
// without a page in the scene, or without such a video, nothing happens.
//
//   VideoController::Open("video", "stairs");
#pragma once

#include <memory>
#include <string_view>

#include "engine/objects/ComponentType.h"

class VideoAutoRatio;
class VideoClip;
class VideoPlayer;

class VideoController : public Component {
 public:
  static inline Ref<VideoController> ins;

  static void Open(std::string_view bundle, std::string_view name);
  // "package/name", or a name alone.
  static void Open(std::string_view name);
  static void Open(std::shared_ptr<VideoClip> clip);
  static void ReOpen();
  static void Close();

  // Plays when the page is shown.
  Ref<VideoPlayer> videoPlayer;
  Ref<VideoAutoRatio> autoRatio;

  void created() override;
  void started() override;

 private:
  bool wasOpened_ = false;

  FIELDS(VideoController, Component, videoPlayer)
};
