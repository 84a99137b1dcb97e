// The show of a draw, and the screen that leads from the lobby to the draws.
#include <gtest/gtest.h>

#include "app/Scenes.h"
#include "engine/Log.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/loop/Time.h"
#include "engine/objects/Scene.h"
#include "engine/video/VideoPlayer.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Picture.h"
#include "features/gacha_shop/draw/BridgeUI_GachaMode.h"
#include "features/gacha_shop/draw/GachaRTManager.h"
#include "features/gacha_shop/draw/UIGachaAnimation.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyScenes.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/items/Stuff.h"
#include "player/PlayerInLobby.h"
#include "ui/display/artwork/CharacterCardCG.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/display/character/MyUnitSprite.h"

namespace {
// Plays draws and rewards through the lobby and checks what the player gets to see, then tries the
// bridge screen that leads from the lobby to the draws. Draw starts a draw by command and by taps
// and hands back the running show, which the tests hold in a Ref so that they can tell when it is
// gone. CatchUp keeps a video level with the clock before a picture is taken. The bridge tests
// replace the source of the scenes, and the last test works on the static list of GachaRTManager
// and the log sink.
constexpr int kPhotographs = 2;

// However slow this machine is at decoding.
void CatchUp(Player& player, VideoPlayer& video) {
  // Speed zero holds the video's clock and scale zero the game's, so the moment to be reached
  // stands still while the decoder works towards it. The video gets back the speed it had, but the
  // scale is set to 1 whatever it was.
  const float speed = std::exchange(video.playbackSpeed, 0);
  Time::SetScale(0);
  // At 30 frames a second the time gives the frame that is due, and one short of it is near
  // enough: at 2 seconds 60 is due and 59 ends the wait.
  player.WaitUntil([&] { return video.Frame() + 1 >= video.CurrentTime() * 30; }, "the video", 200);
  Time::SetScale(1);
  video.playbackSpeed = speed;
}

// Taps through the question and returns as soon as the skip button is there, from which the show
// is found among its parents. The show removes itself when it ends, so a caller has to put the
// reference into a Ref at once.
UIGachaAnimation& Draw(Player& player, const char* button) {
  CommandManager::Execute(CommandData(CommandType::GACHA, kPhotographs, -1));
  player.WaitFor("gacha_back");
  player.Settle();
  player.Tap(button);
  player.Tap("popup_yes");
  player.WaitFor("draw_skip");
  return *player.Find("draw_skip")->GetInParents<UIGachaAnimation>();
}

// The lobby as it is without a standing picture of its own.
void UseCardArt(Player& player) {
  LobbyDisplay& display = LobbyMode::instance->Display();
  // Taken out of the display as well as hidden, so that the refresh below no longer finds a
  // standing picture.
  std::exchange(display.lobbyCard, nullptr)->SetActive(false);
  display.CVWidget->GetObject().SetPosition({-606, -60});
  display.BG.back()->SetActive(false);
  display.RefreshLobbyCard(-1);
  player.Wait(0.5f);
}

BridgeUI_GachaMode& OpenBridge() {
  return *LobbyMode::instance->Screens()
              .OpenUI("screens", "BridgeUI_GachaMode", true, true)
              ->Get<BridgeUI_GachaMode>();
}

TEST(Show, OfTenTellsEachRarityAndEndsByItself) {
  PlayerInLobby player;
  const Ref<UIGachaAnimation> draw = Draw(player, "gacha_ten");
  player.Wait(0.6f);
  player.Picture("draw-invitation");
  player.WaitFor("bells", 200);
  EXPECT_EQ(draw->MovieTex->Size(), InterfaceRoot::First()->GetObject().Size());
  EXPECT_EQ(MusicManager::current(), "gacha_divinePlay");
  // Each wait counts from the picture before it, so they fall at about 1.4, 2.7, 3.45, 5 and 6.5
  // seconds after the bells. CatchUp stops the clock, so slow decoding does not shift them.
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
  // The greater the rarer.
  ASSERT_EQ(draw->RareList.size(), draw->GachaOpenObjects.size());
  // One mark is lit on each card: RareN up to 3, RareR at 4 and RareSR from 5, so a 6 looks like a
  // 5.
  for (size_t i = 0; i < draw->RareList.size(); ++i) {
    const UIGachaOpenObject& card = *draw->GachaOpenObjects[i];
    const int rarity = draw->RareList[i];
    EXPECT_EQ(card.RareN->IsActive(), rarity <= 3) << rarity;
    EXPECT_EQ(card.RareR->IsActive(), rarity == 4) << rarity;
    EXPECT_EQ(card.RareSR->IsActive(), rarity >= 5) << rarity;
  }
  // A Ref turns false when its object is destroyed, so this waits for the show to go without a tap
  // on skip.
  player.WaitUntil([&] { return !draw; }, "the end of the draw", 2);
}

TEST(Show, EndsWithoutItsVideoToo) {
  PlayerInLobby player;
  player.ExpectError("[Video] Error: ");
  const Ref<UIGachaAnimation> draw = Draw(player, "gacha_one");
  player.Wait(0.1f);
  // The video is broken only once the show is running, by an address it cannot open. The show then
  // has to reach its end without frames to go by.
  draw->GetComponent<VideoPlayer>()->SetUrl("ftp://nowhere");
  draw->GetComponent<VideoPlayer>()->Prepare();
  player.Wait(6.6f);
  player.Picture("draw-one-without-video");
  player.WaitUntil([&] { return !draw; }, "the end of the draw", 3);
}

// How much the middle of the picture changes without that, of 255.
int Sight(Player& player, const Ref<MyUnitSprite>& shown) {
  // Two captures, with the figure and without, tell how much of it is really seen: one drowned in
  // light would hardly change the picture. The figure stays switched off afterwards.
  const Pixels with = player.TheGame().Capture();
  shown->SetActive(false);
  const Pixels without = player.TheGame().Capture();
  const Vec2 middle = EventSystem::ScreenPlaceOf(shown->GetObject());
  // The square of 200 by 200 pixels is centred on the figure across and on the picture in height.
  // The figure has to stand at least 100 pixels from either side for the square to fit.
  const int x0 = static_cast<int>(middle.x), y0 = with.height / 2, half = 100;
  int64_t sum = 0;
  for (int y = y0 - half; y < y0 + half; ++y) {
    for (int x = x0 - half; x < x0 + half; ++x) {
      for (int c = 0; c < 3; ++c) sum += std::abs(with.At(x, y)[c] - without.At(x, y)[c]);
    }
  }
  // The sum covers three channels of 4 * half * half pixels, 120000 values in all, so the result
  // is the mean change of one value. A change of 255 everywhere adds up to 30600000 and gives 255.
  return static_cast<int>(sum / (3 * 4 * half * half));
}

TEST(Show, HasHerBeforeItsLightsWhateverHerArtworkIs) {
  constexpr int kWenna = 10101, kRuvi = 10105, kNaima = 10112;
  PlayerInLobby player([](Account& account) {
    account.Get("card", "id", kWenna).Member("extraQualify").Set("awaken", true);
  });
  for (const int id : {kNaima, kRuvi, kWenna}) {
    Object* reveal = FeaturePorts::Current().presentReward(Stuff(id, 1), [] {}, [] {});
    reveal->SetActive(true);
    player.WaitFor("front/plate", 60);
    player.Wait(2);
    EXPECT_GT(Sight(player, CharacterCardCG::GetActive()->myUnitSprite), 30) << id;
    // Put away before the next round, so that the plate and the active card found there belong to
    // the next reveal.
    reveal->SetActive(false);
  }
}

TEST(Bridge, HidesTheLobbysArtworkAndBringsItBack) {
  PlayerInLobby player;
  UseCardArt(player);
  LobbyMode::instance->Display().CV();
  player.Wait(0.5f);
  player.Picture("lobby-card-art");
  // The bridge hides this card and closing it brings a new one with the same number. The number is
  // therefore copied now, as the old card can no longer be asked at the end.
  const Ref<CharacterCardCG> before = CharacterCardCG::GetActive();
  const int cardID = before->cardID;

  // A scene of one object stands for the draw's own.
  Object& scene = Object::Create("scene");
  // Off to begin with, so that finding it active later shows that the bridge has opened it.
  scene.SetActive(false);
  Object::Create("draws", &scene);
  SceneManager::SetSource([&](const std::string&) { return &scene; });
  std::vector<std::string> scenes = BuildScenes();
  scenes.push_back("3_Gacha");
  SceneManager::SetBuildList(scenes);

  BridgeUI_GachaMode& bridge = OpenBridge();
  // Checked before the wait, as the card has to be gone and its number kept at once, not only when
  // the bridge is ready.
  EXPECT_FALSE(before->IsActive());
  EXPECT_EQ(bridge.cacheLobbysCardCGID(), cardID);
  player.WaitUntil([&] { return bridge.IsActive(); }, "the bridge");
  player.Wait(0.5f);
  player.Picture("draw-bridge");
  EXPECT_TRUE(LobbyMode::instance->Scenes().GetScene(MySceneManager::Type::GACHA)->IsActive());
  EXPECT_FALSE(player.Sees("lobby_view"));

  bridge.Close();
  player.Wait(0.5f);
  EXPECT_FALSE(LobbyMode::instance->Scenes().GetScene(MySceneManager::Type::GACHA)->IsActive());
  EXPECT_FALSE(before);
  EXPECT_EQ(CharacterCardCG::GetActive()->cardID, cardID);
  EXPECT_TRUE(player.Sees("lobby_view"));
}

TEST(Bridge, LeadsBackWithoutTheListOrTheScene) {
  PlayerInLobby player;
  player.AllowError("500");
  player.ExpectError("3_Gacha");
  SceneManager::SetSource([](const std::string&) { return nullptr; });
  player.Server().Misbehave({.path = "GetGachaList", .times = -1, .status = 500});
  // The rounds fail at different steps. In the first the server refuses the list; Behave then
  // lifts that, so the second gets its list and stumbles over the scene, for which the source
  // returns nothing.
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

TEST(GachaRTManager, ShowsBannersThatShareATextureInRed) {
  const auto shared = std::make_shared<RenderTexture>(1, 1);
  shared->name = "stairs";
  // The list is static, so entries left by others would turn up in the text compared below.
  GachaRTManager::ClearList();
  for (const auto& [id, texture] : {std::pair{7, shared}, {123, shared}, {45, nullptr}}) {
    Object& banner = Object::Create("banner");
    banner.Add<Camera>().targetTexture = texture;
    const struct {
      int id;
    } record{id};
    GachaRTManager::AddGachaList(&record, banner);
    // The banner goes before the list is printed, so the line must not depend on it.
    banner.Destroy();
  }
  std::string logged;
  // Each message overwrites the one before, so the comparison holds only if the whole list comes
  // as one message. The sink refers to a local and is taken away again once the list is printed.
  SetLogSink([&](LogLevel, std::string_view text) { logged = text; });
  GachaRTManager::PrintList();
  SetLogSink({});
  // Numbers are filled up to three digits, 7 becoming 007. Two banners without a texture of their
  // own share one and are red, while having none at all is green.
  EXPECT_EQ(logged,
            "<color=green>[Gacha]</color>\n<color=red>007 | stairs</color>\n"
            "<color=red>123 | stairs</color>\n<color=green>045 | null</color>");
}
}  // namespace
