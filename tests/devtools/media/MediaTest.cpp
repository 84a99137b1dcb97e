// Artwork, models, videos and the draw, as a player sees them.
#include <gtest/gtest.h>

#include "app/Scenes.h"
#include "engine/Log.h"
#include "engine/clips/ClipPlayer.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/loop/Time.h"
#include "engine/objects/Scene.h"
#include "engine/video/VideoPlayer.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Picture.h"
#include "features/gacha_shop/draw/BridgeUI_GachaMode.h"
#include "features/gacha_shop/draw/GachaRTManager.h"
#include "features/gacha_shop/draw/UIGachaAnimation.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "player/PlayerInLobby.h"
#include "player/WorkshopPage.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/display/video/VideoController.h"

namespace {
void OpenSample(Player& player) {
  LobbyMode::instance->OpenUI("workshop", "MediaSample", true);
  player.Wait(0.5f);
}

// However slow this machine is at decoding.
void CatchUp(Player& player, VideoPlayer& video) {
  const float speed = std::exchange(video.playbackSpeed, 0);
  Time::SetScale(0);
  player.WaitUntil([&] { return video.Frame() + 1 >= video.CurrentTime() * 30; }, "the video", 200);
  Time::SetScale(1);
  video.playbackSpeed = speed;
}

UIGachaAnimation& Draw(Player& player, const char* button) {
  player.Tap(button);
  player.WaitFor("draw_skip");
  return *player.Find("draw_skip")->GetInParents<UIGachaAnimation>();
}

// The lobby as it is without a standing picture of its own.
void UseCardArt(Player& player) {
  LobbyDisplay& display = LobbyMode::instance->Display();
  std::exchange(display.lobbyCard, nullptr)->SetActive(false);
  display.CVWidget->GetObject().SetPosition({200, 72});
  display.BG.back()->SetActive(false);
  display.RefreshLobbyCard(-1);
  player.Wait(0.5f);
}

BridgeUI_GachaMode& OpenBridge() {
  return *LobbyMode::instance->OpenUI("screens", "BridgeUI_GachaMode", true, true)
              ->Get<BridgeUI_GachaMode>();
}

TEST(Media, ArtworkAndModelsStandInAPanelAndTheCrewSetsOut) {
  PlayerInLobby player;
  OpenSample(player);
  player.Picture("media-sets");
  player.Tap("sample_voyage");
  player.Wait(2);
  player.Picture("media-set-out");
  player.Tap("voyage_skip");
  player.Wait(0.1f);
  EXPECT_FALSE(player.Sees("voyage_skip"));

  player.Tap("sample_video");
  player.Wait(2);
  CatchUp(player, *VideoController::ins->videoPlayer);
  player.Picture("media-video-page");
}

TEST(Media, ADrawOfTenTellsEachRarityAndEndsByItself) {
  PlayerInLobby player;
  OpenSample(player);
  const Ref<UIGachaAnimation> draw = Draw(player, "sample_ten");
  player.Wait(0.6f);
  player.Picture("draw-invitation");
  player.WaitFor("bells", 200);
  EXPECT_EQ(MusicManager::current(), "gacha_divinePlay");
  const std::pair<float, const char*> moments[] = {{1.4f, "draw-bells"},
                                                   {1.3f, "draw-quiet"},
                                                   {0.75f, "draw-ninth"},
                                                   {1.55f, "draw-turning"},
                                                   {1.5f, "draw-ten"}};
  for (const auto& [seconds, name] : moments) {
    player.Wait(seconds);
    CatchUp(player, *draw->GetComponent<VideoPlayer>());
    player.Picture(name);
  }
  std::string marks;
  for (const auto& card : draw->GachaOpenObjects) {
    if (card->RareN->IsActive()) marks += '1';
    if (card->RareR->IsActive()) marks += '2';
    if (card->RareSR->IsActive()) marks += '3';
  }
  EXPECT_EQ(marks, "3121112131");
  player.WaitUntil([&] { return !draw; }, "the end of the draw", 2);
}

TEST(Media, ADrawCanBeSkippedAndEndsWithoutItsVideoToo) {
  PlayerInLobby player;
  OpenSample(player);
  Ref<UIGachaAnimation> draw = Draw(player, "sample_one");
  player.Tap("draw_skip");
  player.WaitUntil([&] { return !draw; }, "the end of the draw", 0.2f);

  player.ExpectError("[Video] Error: ");
  draw = Draw(player, "sample_one");
  player.Wait(0.1f);
  draw->GetComponent<VideoPlayer>()->SetUrl("ftp://nowhere");
  draw->GetComponent<VideoPlayer>()->Prepare();
  player.Wait(6.6f);
  player.Picture("draw-one-without-video");
  player.WaitUntil([&] { return !draw; }, "the end of the draw", 3);
}

TEST(Media, TheBridgeHidesTheLobbysArtworkAndBringsItBack) {
  PlayerInLobby player;
  UseCardArt(player);
  LobbyMode::instance->CV();
  player.Wait(0.5f);
  player.Picture("lobby-card-art");
  const Ref<CharacterCardCG> before = CharacterCardCG::GetActive();
  const int cardID = before->cardID;

  // A scene of one object stands for the draw's own.
  Object& scene = Object::Create("scene");
  scene.SetActive(false);
  Object::Create("draws", &scene);
  SceneManager::SetSource([&](const std::string&) { return &scene; });
  std::vector<std::string> scenes = BuildScenes();
  scenes.push_back("3_Gacha");
  SceneManager::SetBuildList(scenes);

  BridgeUI_GachaMode& bridge = OpenBridge();
  EXPECT_FALSE(before->IsActive());
  EXPECT_EQ(bridge.cacheLobbysCardCGID(), cardID);
  player.WaitUntil([&] { return bridge.IsActive(); }, "the bridge");
  player.Wait(0.5f);
  player.Picture("draw-bridge");
  EXPECT_TRUE(LobbyMode::instance->GetScene(MySceneManager::Type::GACHA)->IsActive());
  EXPECT_FALSE(player.Sees("lobby_view"));

  bridge.Close();
  player.Wait(0.5f);
  EXPECT_FALSE(LobbyMode::instance->GetScene(MySceneManager::Type::GACHA)->IsActive());
  EXPECT_FALSE(before);
  EXPECT_EQ(CharacterCardCG::GetActive()->cardID, cardID);
  EXPECT_TRUE(player.Sees("lobby_view"));
}

TEST(Media, WithoutTheListOrTheSceneTheBridgeLeadsBack) {
  PlayerInLobby player;
  player.AllowError("500");
  player.ExpectError("3_Gacha");
  SceneManager::SetSource([](const std::string&) { return nullptr; });
  player.Server().Misbehave({.path = "GetGachaList", .times = -1, .status = 500});
  for (const char* words : {"have not come", "cannot be shown"}) {
    BridgeUI_GachaMode& bridge = OpenBridge();
    player.WaitFor("popup_ok", 90);
    player.Wait(0.5f);
    EXPECT_NE(player.AllText().find(words), std::string::npos) << player.AllText();
    player.Tap("popup_ok");
    player.Wait(0.5f);
    EXPECT_FALSE(bridge.IsActive());
    EXPECT_TRUE(player.Sees("lobby_view"));
    player.Server().Behave();
  }
}

TEST(Media, TheWorkshopPlaysAVideoAndCirclesAModel) {
  PlayerOnPage player("video");
  player.Tap("video_load");
  VideoPlayer& video = *player.Find("video_load")->GetInParents<VideoPlayer>();
  player.WaitUntil([&] { return video.IsPrepared(); }, "the first frame", 200);
  player.Tap("video_play");
  player.Wait(1);
  player.Tap("video_pause");
  CatchUp(player, video);
  EXPECT_GE(video.Frame(), 29);
  player.Picture("workshop-video");

  player.TurnTo("space");
  player.Wait(2);
  player.Tap("space_action");
  player.Wait(0.5f);
  player.Picture("workshop-space");
}

TEST(GachaRTManager, ShowsBannersThatShareATextureInRed) {
  const auto shared = std::make_shared<RenderTexture>(1, 1);
  shared->name = "stairs";
  GachaRTManager::ClearList();
  for (const auto& [id, texture] : {std::pair{7, shared}, {123, shared}, {45, nullptr}}) {
    Object& banner = Object::Create("banner");
    banner.Add<Camera>().targetTexture = texture;
    const struct { int id; } record{id};
    GachaRTManager::AddGachaList(&record, banner);
    banner.Destroy();
  }
  std::string logged;
  SetLogSink([&](LogLevel, std::string_view text) { logged = text; });
  GachaRTManager::PrintList();
  SetLogSink({});
  EXPECT_EQ(logged,
            "<color=green>[Gacha]</color>\n<color=red>007 | stairs</color>\n"
            "<color=red>123 | stairs</color>\n<color=green>045 | null</color>");
}
}  // namespace
