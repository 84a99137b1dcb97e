/*
 * The static calls act on one page, held in `ins`. Both forms that take a name load a clip and
 * pass it to the form that takes one, which gives it to the player and shows the page through
 * ReOpen. started() hides the page again unless ReOpen has run before it.
 */
#include "ui/display/video/VideoController.h"

#include <utility>

#include "core/files/FileManager.h"
#include "engine/Log.h"
#include "engine/video/VideoPlayer.h"
#include "ui/display/video/VideoAutoRatio.h"

REGISTER_COMPONENT(VideoController);

void VideoController::Open(std::string_view bundle, std::string_view name) {
  Open(FileManager::LoadVideo(bundle, name));
}

void VideoController::Open(std::string_view name) { Open(FileManager::LoadVideo(name)); }

void VideoController::Open(std::shared_ptr<VideoClip> clip) {
  if (!ins || !ins->videoPlayer || !clip) return;
  ins->videoPlayer->SetClip(std::move(clip));
  ReOpen();
}

void VideoController::ReOpen() {
  if (!ins) return;
  // Set even when there is nothing to play, since started() goes by this alone.
  ins->wasOpened_ = true;
  ins->SetActive(true);
  if (ins->videoPlayer && ins->videoPlayer->Clip()) ins->videoPlayer->Play();
}

void VideoController::Close() {
  if (ins) ins->SetActive(false);
}

void VideoController::created() {
  // While `ins` refers to a page, a later one does not take its place.
  if (!ins) ins = this;
}

void VideoController::started() {
  if (!videoPlayer) return LogWarning("Cannot attach video.");
  autoRatio = videoPlayer->GetObject().GetOrAdd<VideoAutoRatio>();
  // A screen may open it in the very frame that brings it.
  if (!wasOpened_) SetActive(false);
}
