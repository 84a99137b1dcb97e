// The settings menu, from the lobby.
#include <gtest/gtest.h>

#include "core/settings/ClientConfig.h"
#include "engine/device/Clipboard.h"
#include "engine/device/Device.h"
#include "engine/loop/Quality.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Toggle.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyStories.h"
#include "lobby/ports/StoryPorts.h"
#include "model/ClientData.h"
#include "model/account/LocalDataCacheObject.h"
#include "model/account/UserInfoPrivate.h"
#include "player/PlayerInLobby.h"
#include "settings/menu/UISystem.h"
#include "startup/TitleMode.h"
#include "startup/portal/PlatformSDKManager.h"
#include "ui/display/audio/CVManager.h"
#include "ui/display/audio/MusicManager.h"

namespace {
using Flag = ClientConfigKey::ForBool;

// For taps whose result is looked at once the screen has come to rest. Where a tap leads to
// another scene, or the state right after it matters, the tests use Tap alone.
void Press(Player& player, const char* what) {
  player.Tap(what);
  player.Settle();
}

// Reads the switch on the screen and not the stored setting, so the tests can check that the two
// agree. The row has to be present.
bool IsOn(Player& player, const char* row) { return player.Find(row)->Get<Toggle>()->Value(); }

// Fills in a popup with a single field and confirms it. An empty text is confirmed as well, which
// the coupon test relies on.
void Write(Player& player, const std::string& text) {
  player.Tap("input");
  player.Type(text);
  Press(player, "popup_yes");
}

TEST(Settings, TakeEffectAndAreStillThereAfterARestart) {
  PlayerInLobby player;
  Press(player, "lobby_settings");
  player.Picture("settings");
  // The portal in use from the start offers neither transfer nor link. Other tests install portals
  // of their own to bring those rows out.
  for (const char* hidden :
       {"settings_transfer", "settings_takeOver", "settings_link", "shadows"}) {
    EXPECT_FALSE(player.Sees(hidden)) << hidden;
  }
  EXPECT_EQ(player.Read("music/number"), "80");
  // 0.125 is 12.5 percent and shows as 12, so the number is cut and not rounded up, while the
  // volume itself keeps the exact value.
  player.Find("music/slider")->Get<Slider>()->SetValue(0.125f);
  EXPECT_EQ(player.Read("music/number"), "12");
  EXPECT_FLOAT_EQ(MusicManager::getVolume(), 0.125f);
  // Silences any line already playing, so that the speech found below can only come from the tap
  // on the slider. The tap lands near the middle, hence a volume of about 0.5.
  CVManager::GetManager().Stop();
  player.Tap("voices/slider");
  EXPECT_NEAR(CVManager::GetManager().getVolume(), 0.5f, 0.05f);
  EXPECT_TRUE(CVManager::IsSpeaking());
  // The slider has just played its sample. With that stopped, the test button must stay silent
  // because it comes too soon after.
  CVManager::GetManager().Stop();
  player.Tap("voices/test");
  EXPECT_FALSE(CVManager::IsSpeaking()) << "one line in two seconds";
  player.Tap("rows/scenes");
  player.ScrollTo("window/list", "rows/evening");
  player.Settle();
  player.Picture("settings_reminders");

  // From here on the values have to come from what was saved: the volume of 12 and the scenes
  // switch that was turned off above.
  player.StartAgain();
  Press(player, "lobby_settings");
  EXPECT_EQ(player.Read("music/number"), "12");
  EXPECT_FALSE(IsOn(player, "rows/scenes"));
  EXPECT_FALSE(ClientConfig::Get<bool>(Flag::system_playEventWhenMainStory));
  Press(player, "settings_contact");
  Press(player, "web_back");
  Press(player, "settings_calendar");
  player.Picture("settings_calendar");
}

TEST(Settings, PowerSavingAsksAndComesWithTheTitle) {
  PlayerInLobby player;
  // 59.94 has to count as 60, 144 is held to 120, and a display that reports 0 still gets 60. Only
  // the first entry names the pair type, and the others take it over.
  for (const auto [display, rate] : {std::pair(59.94f, 60), {144.f, 120}, {0.f, 60}}) {
    Quality::Current().refreshRate = display;
    UISystem::ApplyQualityLevel();
    EXPECT_EQ(Quality::Current().targetFrameRate, rate) << display;
  }
  Press(player, "lobby_settings");
  Press(player, "rows/power");
  // A refusal must leave both the switch and the stored setting off.
  Press(player, "popup_no");
  EXPECT_FALSE(IsOn(player, "rows/power"));
  EXPECT_FALSE(ClientConfig::Get<bool>(Flag::system_powerSavingMode));
  Press(player, "rows/power");
  // No settling here, as agreeing leads back to the title. Quality and frame rate are checked only
  // once that has come.
  player.Tap("popup_yes");
  player.WaitFor("title_menu");
  EXPECT_EQ(Quality::Current().level, Quality::kLow);
  EXPECT_EQ(Quality::Current().targetFrameRate, 30);

  player.StartAgain();
  Press(player, "lobby_settings");
  EXPECT_TRUE(IsOn(player, "rows/power"));
  // Showing the switch as already on must not count as turning it on, which would ask the question
  // again.
  EXPECT_FALSE(player.Sees("popup_yes"));
}

TEST(Settings, AnotherLanguageStartsAnew) {
  PlayerInLobby player;
  Press(player, "lobby_settings");
  Press(player, "settings_language");
  EXPECT_FALSE(player.Sees("한국어"));
  // Choosing the language already in use gives only a message. The game stays where it is, and the
  // list can be opened again.
  player.Tap("English");
  player.WaitFor("stays as it is");
  player.Settle();
  Press(player, "settings_language");
  player.Tap("日本語");
  player.WaitFor("title_menu");

  player.StartAgain();
  player.Picture("lobby_ja");
  Press(player, "lobby_settings");
  EXPECT_TRUE(player.Sees("設定"));
  player.Picture("settings_ja");
  Press(player, "settings_close");

  // Stories are borrowed from English, and a start anew leads out of them too.
  LobbyStories::TriggerEvent({.name = "received"});
  player.WaitFor("story_settings");
  player.Wait(2);
  player.Tap("story_settings");
  player.Tap("settings_language");
  player.WaitFor("English");
  player.Tap("English");
  player.WaitFor("title_menu");
  // Leaving for the title must end the story as well, or it would still count as running there.
  EXPECT_FALSE(StoryPorts::Current().isStoryRunning());
}

TEST(Settings, ACouponServesOnce) {
  PlayerInLobby player;
  // Reads the amount from the server's account and not from the client's copy, so it shows what
  // was really granted.
  const auto gems = [&] {
    int amount = 0;
    player.OnServer([&](Account& account) { amount = account.Amount(20022); });
    return amount;
  };
  const int before = gems();
  Press(player, "lobby_settings");
  // The order matters, as the second NINTHBELL is refused only because the first went through. The
  // gems are counted after all three, so 300 more means that the empty code and the repeated one
  // gave nothing.
  for (const auto& [code, answer] : {std::pair("", "Nothing is written"),
                                     {"NINTHBELL", "Stamped"},
                                     {"NINTHBELL", "been used"}}) {
    Press(player, "settings_coupon");
    Write(player, code);
    EXPECT_TRUE(player.Sees(answer)) << answer;
    Press(player, "popup_ok");
  }
  EXPECT_EQ(gems(), before + 300);
  EXPECT_TRUE(player.Sees("settings_coupon"));
}

TEST(Settings, TheCaptainInStoriesChangesOnlyWithTheServer) {
  PlayerInLobby player;
  // Returns a copy of the profile as it is at the time of the call, so each check sees the latest
  // state.
  const auto own = [] { return *ClientData::instance().myProfilePrivate; };
  const bool wasShown = own().displayMainCharOnWipe;
  Press(player, "lobby_settings");
  // The server refuses the first change, and both switch and profile must keep their old value.
  // The refusal is then used up, so the same press succeeds the second time.
  player.Server().Misbehave({.path = "ChangeProfile", .reply = R"({"errorCode": -1})"});
  Press(player, "rows/captain");
  Press(player, "popup_ok");
  EXPECT_EQ(IsOn(player, "rows/captain"), wasShown);
  EXPECT_EQ(own().displayMainCharOnWipe, wasShown);
  Press(player, "rows/captain");
  EXPECT_NE(own().displayMainCharOnWipe, wasShown);

  Press(player, "settings_storyName");
  Write(player, "s");
  EXPECT_NE(own().eventName, "Captain");
  Press(player, "settings_warnings");
  player.Picture("settings_warnings");
}

// A portal that also takes part in moving an account: its page is opened during the takeover, and
// its account name becomes the deviceID.
struct OpenPortal : IPlatformSDKStrategy {
  bool IsGuest() const override { return true; }
  bool CanTakeOver() const override { return true; }
  std::string GetGameAccount() const override { return "other-device"; }
  void OpenTakeoverPage(Callback done) override {
    ++pages;
    Report(done);
  }
  int pages = 0;
};

TEST(Settings, ACodeMovesTheAccountWhereThePortalOffersIt) {
  PlayerInLobby player;
  auto portal = std::make_unique<OpenPortal>();
  // Taken before the portal is handed over. Moving the pointer changes the owner but not the
  // object's address, so the count can still be read while the strategy is installed.
  const int& pages = portal->pages;
  PlatformSDKManager::UseStrategy(std::move(portal));
  Press(player, "lobby_settings");
  EXPECT_TRUE(player.Sees("settings_link"));
  // A reply without an error but also without a code. The menu must treat it as a failure and not
  // show an empty code.
  player.Server().Misbehave({.path = "GetTransferID", .reply = R"({"errorCode": 0})"});
  Press(player, "settings_transfer");
  EXPECT_TRUE(player.Sees("The transfer code could not be made"));
  Press(player, "popup_ok");
  Press(player, "settings_transfer");
  player.Picture("settings_code");
  Write(player, "lantern9");
  const std::string code = Device::Current().clipboard->Text();
  // Stops the test here, since without a code neither takeover below would mean anything.
  ASSERT_FALSE(code.empty());

  // Calls the menu's method directly instead of going through a row, so the takeover can be tried
  // from the lobby. The code is the same each time and only the password differs.
  const auto takeOver = [&](const char* password) {
    UISystem::GetInstance()->UseTransferID();
    player.Settle();
    player.Tap("input1");
    player.Type(code);
    player.Tap("input2");
    player.Type(password);
    Press(player, "popup_yes");
  };
  takeOver("lantern8");
  EXPECT_TRUE(player.Sees("could not be moved"));
  // A wrong password is turned down before the portal's page opens. Only the right one raises the
  // count to one.
  EXPECT_EQ(pages, 0);
  Press(player, "popup_ok");
  takeOver("lantern9");
  EXPECT_EQ(pages, 1);
  EXPECT_EQ(ClientData::instance().myLocalDataCache->deviceID, "other-device");
  player.Tap("popup_ok");
  player.WaitFor("title_menu");
  // The account itself stays the same, and only the deviceID that leads to it has changed.
  EXPECT_EQ(ClientData::instance().myLocalDataCache->seqID, PlayerInLobby::kUID);
}

TEST(Settings, OpenOverAStory) {
  PlayerInLobby player;
  LobbyStories::TriggerEvent({.name = "received"});
  player.WaitFor("story_settings");
  player.Wait(2);
  player.Tap("story_settings");
  player.Wait(1);
  player.Picture("settings_story");
  EXPECT_FALSE(player.Sees("settings_notices"));
  // The setting is stored at the tap, without waiting for the menu to be closed.
  player.Tap("rows/posters");
  EXPECT_TRUE(ClientConfig::Get<bool>(Flag::system_skipad));
  // Back closes only the settings. The story beneath them goes on.
  player.PressBack();
  player.Wait(1);
  EXPECT_FALSE(player.Sees("settings_close"));
  EXPECT_TRUE(player.Sees("story_settings"));
}
}  // namespace
