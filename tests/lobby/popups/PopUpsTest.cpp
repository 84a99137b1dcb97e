// What the lobby shows by itself, one after the other.
#include <gtest/gtest.h>

#include "core/settings/ClientConfig.h"
#include "core/settings/ConfigStringData.h"
#include "lobby/AfterRefresh.h"
#include "lobby/LobbyMode.h"
#include "lobby/gating/UnlockAnimationController.h"
#include "lobby/popups/LobbyPopUps.h"
#include "lobby/ports/StoryPorts.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "player/PlayerInLobby.h"
#include "story/EventMode.h"
#include "ui/framework/screens/UIPopManager.h"

namespace {

// Each test changes the account on the server, lets the lobby look at it, and then reads the
// screen. UIPopManager runs the queue; the notices left in the server's account tell what has been
// reported so far.
struct PopUps : testing::Test {
  // The account is refreshed, and the lobby looks at what is due.
  void FollowUp() {
    player.Refresh();
    // Called by hand once the account is fresh, since this step makes the lobby look for what is
    // due. Settle comes after it, so that what it set off is on screen before a test reads it.
    LobbyMode::instance->Refresh().MustTriggerAfterEveryGetUserData();
    player.Settle();
  }
  void Send(const char* notices) {
    player.OnServer([&](Account& account) { account["_notices"] = Json::Parse(notices); });
    FollowUp();
  }
  // A reported notice leaves the account, so the number falls as the queue moves on.
  size_t Unseen() {
    size_t count = 0;
    player.OnServer([&](Account& account) { count = account["_notices"].Items().size(); });
    return count;
  }
  void WaitUntilQuiet() {
    player.WaitUntil([] { return !UIPopManager::GetInstance().IsPopping(); }, "end of the pop-ups");
    player.Settle();
  }
  // Called first by the tests that count on a banner, so that a date kept from an earlier showing
  // does not hold it back.
  void ForgetBanners() { ClientConfig::Set(ClientConfigKey::ForString::lastUpdate_lobbyPopUp, ""); }

  PlayerInLobby player;
};

TEST_F(PopUps, ALevelComesFirstAndStaysWhenAllScreensClose) {
  ForgetBanners();
  const int level = ClientData::instance().myProfile->GetLevel();
  // Three calls make one window: the second repeats the first, and the third starts from the level
  // already reached. After a single tap on levelUp_ok the banner follows and no other level-up.
  LobbyPopUps::Current().TriggerLevelUp(level - 5);
  LobbyPopUps::Current().TriggerLevelUp(level - 5);
  LobbyPopUps::Current().TriggerLevelUp(level);
  FollowUp();
  EXPECT_EQ(player.Read("level/after"), std::to_string(level));
  EXPECT_FALSE(player.Sees("banner_close"));
  player.Picture("level-up");

  // This must leave the level-up open, or the tap on its button below finds nothing.
  LobbyMode::instance->Screens().CloseAllUI();
  player.Tap("levelUp_ok");
  player.WaitFor("banner_close");
  EXPECT_FALSE(player.Sees("levelUp_ok"));
}

TEST_F(PopUps, ABannerComesOnceADayAndSoDoesTheAccountsOfTheSameId) {
  ForgetBanners();
  player.OnServer([](Account& account) {
    // The account's banner has no target, so it shows no banner_go. It comes first; the back key
    // closes it and brings up one that can be followed.
    account["popupBanner"] =
        Json::Parse(R"([{"id": 1, "type": 2, "bannerURL": "http://[cdn]/banner/login.png"}])");
  });
  FollowUp();
  EXPECT_FALSE(player.Sees("banner_go")) << "the account's leads nowhere";
  player.PressBack();
  player.WaitFor("banner_go");
  player.Settle();
  player.Picture("banner-pop-up");

  player.Tap("banner_go");
  player.WaitFor("campaign_row");
  EXPECT_FALSE(player.Sees("banner_close"));
  // Following a banner leaves the lobby, so the queue stays locked until the player is home again.
  // Otherwise the next pop-up would open over the campaign screen.
  EXPECT_TRUE(UIPopManager::GetInstance().isLock());
  player.Tap("home");
  EXPECT_FALSE(UIPopManager::GetInstance().isLock());

  player.StartAgain();
  // The day's showing is remembered across the new start, so even Show::Now finds nothing to show.
  LobbyPopUps::Current().TriggerLobbyPopUp(LobbyPopUps::Show::Now);
  EXPECT_FALSE(UIPopManager::GetInstance().IsPopping());
}

TEST_F(PopUps, NoticesOfEveryTypeComeInTurnAndAreReported) {
  Send(R"([{"stamp": 1, "type": "msg", "title": "The Harbour Office", "msg": "Closed at four."},
           {"stamp": 2, "type": "quickmsg", "msg": "A parcel has come."},
           {"stamp": 3, "type": "upgrade", "param1": "player"},
           {"stamp": 4, "type": "prefab", "title": "screens", "param1": "UIBenefitList"},
           {"stamp": 5, "type": "prefab", "title": "screens"},
           {"stamp": 6, "type": "riddle", "title": "Odd", "msg": "Of no known type."}])");
  EXPECT_TRUE(player.Sees("Closed at four."));
  EXPECT_EQ(Unseen(), 6u);
  player.Tap("All right");
  player.WaitFor("A parcel has come.");
  player.WaitFor("benefit_row");
  // Stamps 1 to 3 are reported by now, the quick message and the upgrade without a tap. The list
  // of stamp 4 is open and still counts: 6 - 3 = 3.
  EXPECT_EQ(Unseen(), 3u);
  player.Tap("close");
  // Stamp 5 names no screen and is passed over without a tap. Stamp 6 has an unknown type and is
  // shown like a plain message.
  player.WaitFor("Of no known type.");
  player.Tap("All right");
  WaitUntilQuiet();
  EXPECT_EQ(Unseen(), 0u);
}

TEST_F(PopUps, ANoticeThatIsNotReportedHoldsNothingUpAndDoesNotComeAgain) {
  ForgetBanners();
  Send(R"([{"stamp": 1, "type": "event"}])");
  player.Tap("banner_close");
  WaitUntilQuiet();
  // An event without param1 starts no story. It ends its turn in the queue but stays unreported.
  EXPECT_EQ(Unseen(), 1u);

  player.AllowError("500");
  player.Server().Misbehave({.path = "SetNotifyFinish", .times = -1, .status = 500});
  Send(R"([{"stamp": 2, "type": "msg", "title": "Once", "msg": "Only once."}])");
  player.Tap("All right");
  player.Settle();
  // The first tap closed the notice. This button belongs to the window that follows the failed
  // report, and the queue waits until it is tapped too.
  player.WaitFor("All right", 120);
  EXPECT_TRUE(UIPopManager::GetInstance().IsPopping());
  player.Tap("All right");
  WaitUntilQuiet();
  // The report failed, yet another refresh must not show the notice again.
  FollowUp();
  EXPECT_FALSE(player.Sees("Only once."));
}

TEST_F(PopUps, AStoryIsReportedWhenItHasEnded) {
  Send(R"([{"stamp": 1, "type": "event", "param1": "exact-change"}])");
  player.WaitUntil(StoryPorts::Current().isStoryRunning, "story");
  EXPECT_EQ(Unseen(), 1u);
  // Destroying the object that holds EventMode ends the story from outside. The notice was still
  // unreported while it ran.
  LobbyMode::instance->GetObject().GetInChildren<EventMode>()->GetObject().Destroy();
  WaitUntilQuiet();
  EXPECT_EQ(Unseen(), 0u);
}

TEST_F(PopUps, ABannerWithoutAScreenIsNotTriedWithoutEnd) {
  ForgetBanners();
  player.AllowError("Cannot find config");
  ConfigStringData::GetInstance().SetDataInfo("[]");
  LobbyPopUps::Current().TriggerLobbyPopUp(LobbyPopUps::Show::Now);
  EXPECT_TRUE(UIPopManager::GetInstance().IsPopping());
  // Nobody taps here: the banner whose configuration is gone has to give up its turn by itself.
  WaitUntilQuiet();
}

TEST_F(PopUps, AnOpenedLockIsAnnouncedAndEndsHoweverItIsClosed) {
  // Without the flag, the next start takes the market for newly opened.
  player.OnServer([](Account& account) { Remove(account["flags"], "opened_market"); });
  player.StartAgain();
  player.WaitFor("unlock_ok");
  player.Wait(1.5f);
  player.Settle();
  player.Picture("unlock");
  // The flag is set while the window is still open, so closing it in an unusual way, as below,
  // does not lose it.
  EXPECT_TRUE(ClientData::instance().HasFlag("opened_market"));
  LobbyMode::instance->Screens().CloseAllUI();
  WaitUntilQuiet();

  UnlockAnimationController::Enqueue({"", "", "#screens", "#TipLibrary"});
  UnlockAnimationController::Enqueue({"", "unlock_garden"});
  UnlockAnimationController::Enqueue({"never", "unlock_garden"});
  EXPECT_TRUE(UnlockAnimationController::ShowNext());
  // Two calls take two of the three entries, and one tap then ends the playing. The third, with
  // the flag "never", is still queued for Dequeue, after which ShowNext has nothing left.
  EXPECT_TRUE(UnlockAnimationController::ShowNext());
  player.Tap("unlock_ok");
  EXPECT_FALSE(UnlockAnimationController::IsPlaying());
  EXPECT_EQ(UnlockAnimationController::Dequeue()->setFlag, "never");
  EXPECT_FALSE(UnlockAnimationController::ShowNext());
}
}  // namespace
