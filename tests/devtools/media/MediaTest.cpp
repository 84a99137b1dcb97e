// The workshop's sample of artwork, models, lights and videos, and its pages with them.
#include <gtest/gtest.h>

#include "engine/video/VideoPlayer.h"
#include "lobby/LobbyMode.h"
#include "player/PlayerInLobby.h"
#include "player/WorkshopPage.h"
#include "ui/display/video/VideoController.h"

namespace {
// The frame is asked for anew at each poll and compared with "at least", so a video that jumps
// past the wanted frame between two polls still ends the wait.
void WaitForFrame(Player& player, const VideoPlayer& video, int frame) {
  player.WaitUntil([&] { return video.Frame() >= frame; }, "the video", 200);
}

TEST(Media, ArtworkAndModelsStandInAPanelBesideLightsAndAVideo) {
  PlayerInLobby player;
  LobbyMode::instance->Screens().OpenUI("workshop", "MediaSample", true);
  player.Wait(0.5f);
  player.Picture("media-sets");
  player.Tap("sample_lights");
  // The condition acts as well as looks: while the ring is in sight it is tapped again at each
  // poll, and the wait ends once "lights_on" shows. A single tap before the wait could come too
  // early.
  player.WaitUntil(
      [&] {
        if (player.Sees("lights_ring")) player.Tap("lights_ring");
        return player.Sees("lights_on");
      },
      "her name");
  player.Picture("media-lights");
  player.Tap("lights_on");
  player.Wait(0.1f);

  player.Tap("sample_video");
  WaitForFrame(player, *VideoController::ins->videoPlayer, 30);
  player.Picture("media-video-page");
}

TEST(Media, TheWorkshopPlaysAVideoAndCirclesAModel) {
  PlayerOnPage player("video");
  player.Tap("video_load");
  // The button is found inside its player, so the search goes upward. The reference is used only
  // before the page is turned.
  const VideoPlayer& video = *player.Find("video_load")->GetInParents<VideoPlayer>();
  player.WaitUntil([&] { return video.IsPrepared(); }, "the first frame", 200);
  player.Tap("video_play");
  WaitForFrame(player, video, 29);
  player.Tap("video_pause");
  player.Picture("workshop-video");

  player.TurnTo("space");
  player.Wait(2);
  player.Tap("space_action");
  player.Wait(0.5f);
  player.Picture("workshop-space");
}
}  // namespace
