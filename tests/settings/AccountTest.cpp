// The account between devices and portals.
#include <gtest/gtest.h>

#include <filesystem>

#include "app/Scenes.h"
#include "engine/device/Clipboard.h"
#include "engine/device/Device.h"
#include "engine/device/SystemBrowser.h"
#include "engine/files/Files.h"
#include "engine/objects/Scene.h"
#include "model/ClientData.h"
#include "model/account/LocalDataCacheObject.h"
#include "model/account/UserInfo.h"
#include "net/APIData.h"
#include "player/Road.h"
#include "player/SecondPlayer.h"
#include "player/Sociable.h"
#include "startup/portal/PlatformSDKManager.h"

namespace {
// IsGuest is answered from the page count, so one visit to the binding page turns the guest into a
// member without a second flag. Report gets no message here, unlike in FullPortal, whose message
// ends up on the screen.
struct GuestPortal : IPlatformSDKStrategy {
  bool IsGuest() const override { return pages == 0; }
  void OpenBindingPage(Callback done) override {
    ++pages;
    Report(done);
  }
  int pages = 0;
};

struct Browser : SystemBrowser {
  bool OpenPage(const std::string& address) override {
    opened = address;
    return true;
  }
  std::string opened;
};

// The manager owns the portal, and the reference returned is good only while that strategy stays
// installed. The cast is unchecked, and holds because a Portal was installed just before.
template <typename Portal>
Portal& UsePortal() {
  PlatformSDKManager::UseStrategy(std::make_unique<Portal>());
  return static_cast<Portal&>(PlatformSDKManager::Strategy());
}

// Looks the cache up afresh on each call, so the tests see the identity of the moment. There must
// be a cache, as it is dereferenced without a check.
const LocalDataCacheObject& Identity() { return *ClientData::instance().myLocalDataCache; }

// One that has never seen the game; the server is the same.
void ToTitleOfNewDevice(Player& player, const char* member) {
  // Copied before the folder goes, because the last checks need the old ID to show that the device
  // has become another one.
  const std::string former = Device::Current().ID();
  std::filesystem::remove_all(PersistentFolder());
  // The qualified name runs Player's own StartAgain, even if the object passed in overrides it.
  player.Player::StartAgain();
  SceneManager::Load(BuildScenes().front());
  GoToTitle(player, member);
  player.WaitFor("title_start", 40);
  EXPECT_NE(Device::Current().ID(), former);
  EXPECT_NE(Identity().seqID, PlayerInLobby::kUID);
}

// Works both with the title's menu still closed and with the settings left open by a failed
// attempt, which is why the menu is opened only when the row is not in sight.
void TakeOver(Sociable& player, const std::string& code, const char* password) {
  if (!player.Sees("settings_takeOver")) player.Use({"title_menu", "title_settings"});
  player.Use({"settings_takeOver"});
  player.Tap("input1");
  player.Type(code);
  player.Tap("input2");
  player.Type(password);
  player.Use({"popup_yes"});
}

TEST(Account, IsTakenOverByAnotherDevice) {
  Sociable player;
  UsePortal<GuestPortal>();
  player.Use({"lobby_settings", "settings_transfer"});
  player.Answer("lantern9");
  const std::string code = Device::Current().clipboard->Text();
  // A copy, since the new device gets an identity of its own and the old one is needed for the
  // login at the end.
  const std::string formerMember = Identity().deviceID;

  ToTitleOfNewDevice(player, "Second");
  // One character off. The refusal must not use up the code, as the next attempt enters the same
  // one.
  TakeOver(player, code, "lantern8");
  EXPECT_TRUE(player.Sees("could not be moved"));
  player.Use({"popup_ok"});
  TakeOver(player, code, "lantern9");
  player.Picture("title_taken_over");
  const std::string member = PlatformSDKManager::GetGameAccount();
  player.Use({"popup_ok"});
  player.WaitFor("title_start", 40);
  player.Tap("title_start");
  // The profile is null until the sign-in is through, so reading the UID any earlier would crash.
  player.WaitUntil([] { return ClientData::instance().myProfile != nullptr; }, "sign-in");
  EXPECT_EQ(ClientData::instance().myProfile->UID, PlayerInLobby::kUID);
  EXPECT_EQ(ClientData::instance().myProfile->name, "Captain");
  // By that the member finds the account from any further device.
  EXPECT_EQ(Identity().deviceID, member);

  // The code is spent, and its password does not open the next one.
  SecondPlayer thief(player.Server(), "Robin");
  // A new code is written straight into the account without a password. "lantern9" could open it
  // only if the password had outlived the spent code.
  player.OnServer([](Account& account) {
    EXPECT_TRUE(account["_transferID"].IsNull());
    account["_transferID"] = "Tnext";
  });
  const Json reply = thief.TryWithoutSession(
      "UseTransferID", Json::Object({{"transferID", "Tnext"}, {"password", "lantern9"}}));
  EXPECT_LT(reply["errorCode"].ToInt(), 0);

  // The device that it has left remembers it, and begins anew.
  const Json remembered =
      Json::Object({{"seqID", PlayerInLobby::kUID}, {"deviceID", formerMember}});
  // The old pair of seqID and deviceID must no longer lead to the account: the server answers with
  // another seqID and no avatar.
  const Json login = thief.Ask("Login", {{"userCache", remembered}});
  EXPECT_NE(login["userDataCache"]["seqID"], PlayerInLobby::kUID);
  EXPECT_TRUE(login["avatarData"].IsNull());
}

TEST(Account, AGuestIsLinkedOnceAndAnOldGameLeadsToTheStore) {
  Sociable player;
  const GuestPortal& portal = UsePortal<GuestPortal>();
  player.Use({"lobby_settings", "settings_link"});
  EXPECT_FALSE(player.Sees("settings_update"));
  // The first press has opened the binding page, so the portal no longer reports a guest. This one
  // must end in the message and leave the count at one.
  player.Tap("settings_link");
  player.WaitFor("linked already");
  EXPECT_EQ(portal.pages, 1);

  // Shared with the device, so that the test can still read the address after the game has opened
  // it.
  const auto browser = std::make_shared<Browser>();
  Device::Current().browser = browser;
  // Far ahead of the game's own version. The menu is then closed and opened again, and must offer
  // the update in place of the link.
  ClientData::instance().clientInfo->game_server_version = "99.0.0";
  player.Wait(4);
  player.Use({"settings_close", "lobby_settings"});
  EXPECT_FALSE(player.Sees("settings_link"));
  player.Picture("settings_update");
  player.Use({"settings_update"});
  EXPECT_FALSE(browser->opened.empty());
}

// The member centre fails with a message and the sign-out succeeds, so one test covers both ways a
// portal can report back.
struct FullPortal : IPlatformSDKStrategy {
  bool CanLogout() const override { return true; }
  bool CanOpenMemberCenter() const override { return true; }
  void OpenMemberCenterPage(Callback done) override { Report(done, "Closed for lunch."); }
  void Logout(Callback done) override {
    ++signOuts;
    Report(done);
  }
  int signOuts = 0;
};

TEST(Account, TheTitleOpensThePortalAndSignsOut) {
  Player player;
  GoToTitle(player);
  player.WaitFor("title_start", 40);
  const FullPortal& portal = UsePortal<FullPortal>();
  // Gives the sign-out an identity to clear. Without it the empty seqID at the end would prove
  // nothing.
  ClientData::instance().UpdateLocalDataCache("U-SOMEBODY", "", "");
  for (const char* button : {"title_menu", "title_settings"}) {
    player.Tap(button);
    player.Settle();
  }
  player.Picture("title_portal");
  player.Tap("settings_portal");
  player.WaitFor("Closed for lunch.");
  player.Tap("settings_signOut");
  player.WaitFor("title_start", 40);
  EXPECT_EQ(portal.signOuts, 1);
  EXPECT_EQ(Identity().seqID, "");
}
}  // namespace
