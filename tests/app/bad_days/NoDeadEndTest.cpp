// Whatever a reply or a file holds, and when the disk is full, the player reaches the lobby as the
// same player, or reads what is wrong and has a way on.
#include <gtest/gtest.h>

#include <algorithm>
#include <limits>

#include "FullDisk.h"
#include "battle/rules/BattleDataCache.h"
#include "core/PackageForTests.h"
#include "core/files/DeEncode.h"
#include "core/files/LocalDatabase.h"
#include "core/scenes/AndroidBackManager.h"
#include "core/scenes/MySceneManager.h"
#include "core/settings/SystemConfig.h"
#include "engine/files/Files.h"
#include "engine/packages/PackageManifest.h"
#include "engine/values/Clock.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "model/ClientData.h"
#include "model/account/LocalDataCacheObject.h"
#include "net/AccountAPI.h"
#include "net/Ports.h"
#include "net/ServerAPI.h"
#include "net/ServerUtil.h"
#include "player/Road.h"
#include "ui/framework/screens/UILoading.h"

namespace {

// The tests compare this before and after a mishap to see that no second account has taken the
// player's place.
std::string Who() { return ClientData::instance().myLocalDataCache->seqID; }
std::string IdentityFile() {
  return PersistentFolder() + "/" + ClientData::LOCAL_CACHE_FILE_NAME_USER_DATA;
}
// Counts whole paths that match exactly, over everything the server has been asked so far.
long Asked(Player& player, std::string_view path) {
  return std::ranges::count(player.Server().Asked(), path);
}

// The box is ticked before the button is pressed.
void AgreeToTheTreaty(Player& player) {
  player.WaitFor("treaty_ok");
  player.Tap("treaty_agree");
  player.Tap("treaty_ok");
}

void SetOut(Player& player) {
  player.WaitFor("title_start", 40);
  player.Tap("title_start");
}

// With everything downloaded.
void GoOnToLobby(Player& player) {
  player.WaitFor("download_goOn", 60);
  player.Tap("download_goOn");
  player.WaitFor("lobby_setOut");
}

// Where the tables and the packages are said to be. The banners stay where they are.
std::string ClientInfo(Player& player, const std::string& tables, const std::string& packages) {
  return Json::Object({{"errorCode", 0},
                       {"game_server_version", "1.0.0"},
                       {"CDNDomain", player.Server().Host()},
                       {"fileurl", tables},
                       {"cdnurl", packages}})
      .Write();
}
// The tests expect nobody to listen at this port, so that connections to it fail.
constexpr char kNowhere[] = "http://127.0.0.1:9/";

// ---- The server sends the player away

TEST(NoDeadEnd, AnAccountThatDoesNotComeLeadsToTheTitle) {
  Player player;
  GoToDownload(player);
  player.Server().Misbehave({.path = "GetUserData", .times = -1, .reply = R"({"errorCode": -1})"});
  player.Tap("popup_ok");
  // The first request and three more, after which the game gives up and says so.
  player.WaitUntil([&] { return Asked(player, "GetUserData") == 4; }, "four tries", 60);
  player.WaitFor("popup_ok");
  // The server must behave before the dialog is closed, since the way back through the title
  // fetches the account again.
  player.Server().Behave();
  player.Tap("popup_ok");
  SetOut(player);
  GoOnToLobby(player);
}

TEST(NoDeadEnd, TheServerSendsThePlayerIntoTheLobbyAnewAndToTheTitle) {
  Player player;
  GoToDownload(player);
  GoToLobby(player);
  // The reply reports no error; the extra key alone decides where the player goes, and the text
  // under "result" is what the dialog shows.
  auto sendAway = [&](const char* where) {
    player.Wait(3);
    Json reply = Json::Object({{"errorCode", 0}, {where, true}, {"result", "All ashore"}});
    player.Server().Misbehave({.path = "GetUserData", .reply = reply.Write()});
    ServerAPI::GetUserData({}, {});
    player.WaitFor("All ashore");
    player.Tap("popup_ok");
  };
  // The lock of somebody else's outlasts the way.
  AndroidBackManager::GetInstance().LockBack();
  sendAway("reEnterLobby");
  player.WaitUntil([] { return MySceneManager::LastScene() == MySceneManager::Type::LOBBY; },
                   "the lobby anew");
  player.WaitFor("lobby_setOut");
  sendAway("reLogin");
  player.WaitFor("title_start", 40);
  // One lock is left, the one taken above: changing scenes has neither released it nor left one of
  // its own behind.
  EXPECT_EQ(AndroidBackManager::GetInstance().islock(), 1);
}

// The switch to the title comes right after the order to sign in again, and must not swallow the
// dialog that the order brings.
TEST(NoDeadEnd, WhoeverIsSentAwayOnTheWayToTheTitleCanSignIn) {
  Player player;
  GoToDownload(player);
  GoToLobby(player);
  player.Wait(3);
  ServerUtil::SendAway("800", GoScene::Start);
  // As a dialog does that is still open while the hall turns black.
  MySceneManager::SwitchScene(MySceneManager::Type::TITLE);
  player.WaitFor("relogin_ok");
  player.Tap("relogin_ok");
  SetOut(player);
  GoOnToLobby(player);
}

// The reverse order of the test before: here the scene is already changing when the player is sent
// away.
TEST(NoDeadEnd, WhoeverIsSentAwayAsTheBattleOpensIsToldWhy) {
  Player player;
  GoToDownload(player);
  GoToLobbyPastTheTutorials(player);
  player.Wait(3);
  // Both answers come within one frame.
  MySceneManager::SwitchScene(MySceneManager::Type::BATTLE);
  ServerUtil::SendAway("800", GoScene::Start);
  player.WaitFor("relogin_ok");
  player.Tap("relogin_ok");
  SetOut(player);
  GoOnToLobby(player);
}

TEST(NoDeadEnd, WhoeverIsSentAwayWhileSettingOutCanSetOutAgain) {
  Player player;
  GoToDownload(player);
  GoToLobbyPastTheTutorials(player);
  player.Wait(3);
  // Another request is on its way.
  ServerAPI::SetAPILocker(ServerAPI::kBusy, true);
  LobbyMode::instance->Battle().EnterBattleInit({.areaID = 90000, .questID = 1});
  EXPECT_TRUE(BattleDataCache::isEnteringBattle);
  player.Wait(0.5f);
  ServerUtil::SendAway("800", GoScene::Start);
  player.WaitFor("relogin_ok");
  player.Tap("relogin_ok");
  SetOut(player);
  GoOnToLobby(player);
  // The flag belongs to the attempt that was broken off, and must not outlive the new sign-in.
  EXPECT_FALSE(BattleDataCache::isEnteringBattle);
}

TEST(NoDeadEnd, ANewDayWhoseNewsDoNotComeLeadsToTheTitle) {
  Player player;
  GoToDownload(player);
  GoToLobbyPastTheTutorials(player);
  player.Wait(2);
  // The game notices the new day with the next request, hence the SetFlag that follows.
  Clock::Fix(Clock::UtcNow() + TimeSpan::FromDays(1));
  ServerAPI::SetFlag("Anything");
  player.WaitFor("relogin_ok");
  player.Server().Misbehave({.path = "GetUserData", .times = -1, .reply = R"({"errorCode": -1})"});
  player.Tap("relogin_ok");
  EXPECT_EQ(UILoading::Count(1), 0);
  player.WaitFor("popup_ok");
  player.Wait(0.5f);
  player.Picture("bad-day-relogin-fails");
  player.Tap("popup_ok");
  player.WaitFor("title_start", 40);
  // The clock is shared by the whole process, so later tests need the usual one back.
  Clock::Use({});
}

// ---- The same player

TEST(NoDeadEnd, ALoginThatNamesNobodyHasFailed) {
  // The reply claims success but holds an empty account. It must count as a failure and leave the
  // stored identity alone. The misbehaviour lasts for one request, so the second sign-in succeeds.
  Player player;
  GoToDownload(player);
  const std::string who = Who();
  player.StartAgain();
  player.Server().Misbehave({.path = "Login", .reply = R"({"errorCode": 0, "userDataCache": {}})"});
  SetOut(player);
  player.WaitFor("The sign-in failed");
  EXPECT_EQ(Who(), who);
  player.Tap("popup_ok");
  SetOut(player);
  player.WaitFor("Cargo to load");
  EXPECT_EQ(Who(), who);
}

TEST(NoDeadEnd, ADeviceThatForgotItsPlayerGetsTheAccountBackInANewSession) {
  Player player;
  GoToDownload(player);
  const std::string who = Who();
  // The treaty then appears as for a new player, yet the same account has to come back.
  WriteFile(IdentityFile(), "damaged");
  player.StartAgain();
  SetOut(player);
  AgreeToTheTreaty(player);
  player.WaitFor("Cargo to load");
  EXPECT_EQ(Who(), who);
  // Counted once the download screen is reached, so the difference of one belongs to the way into
  // the lobby alone.
  const long sessions = Asked(player, "CreateSession");
  GoToLobby(player);
  EXPECT_EQ(Asked(player, "CreateSession"), sessions + 1);
}

// ---- A full disk

TEST(NoDeadEnd, AFirstStartOnAFullDiskAsksForRoom) {
  // The disk is full only while a FullDisk object lives, so the braces decide which steps lack
  // room. Storing at the title fails first, then storing at the sign-in, each with a dialog; the
  // last stretch to the lobby has to work without room.
  Player player;
  player.ExpectError("Cannot write");
  {
    FullDisk full;
    GoToTitle(player);
    player.WaitFor("cannot be stored on this device", 40);
    player.Wait(0.5f);
  }
  player.Picture("bad-day-no-room");
  // The block above has ended, so this new try finds room.
  player.Tap("popup_ok");
  SetOut(player);
  {
    FullDisk full;
    AgreeToTheTreaty(player);
    player.WaitFor("cannot be stored on this device");
  }
  // Read before the next try, so that the comparison at the end shows that trying again made no
  // second player.
  const std::string who = Who();
  player.Tap("popup_ok");
  player.WaitFor("Cargo to load");
  {
    FullDisk full;
    GoToLobby(player);
  }
  // The portal's token had no room either.
  player.StartAgain();
  GoToTitle(player);
  player.WaitFor("title_start", 40);
  EXPECT_EQ(Who(), who);
}

TEST(NoDeadEnd, WhoHasEverythingPlaysOnAFullDisk) {
  Player player;
  GoToDownload(player);
  GoToLobby(player);
  // From here the disk stays full until the test ends, through the new start as well.
  FullDisk full;
  player.StartAgain();
  SetOut(player);
  GoOnToLobby(player);
}

TEST(NoDeadEnd, WhatStandsInTheTablesWayIsClearedForTheNextTry) {
  Player player;
  // The path makes a folder of the name Card.json, so the table's file of the same name cannot be
  // written. Reaching the title after the dialog shows that the folder has been removed.
  WriteFile(LocalDatabase::dir() + "Card.json/in the way", "");
  GoToTitle(player);
  player.WaitFor("cannot be stored on this device", 40);
  player.Tap("popup_ok");
  player.WaitFor("title_start", 40);
}

// ---- Wrong addresses and lists

TEST(NoDeadEnd, ANewTryForgetsWrongAddresses) {
  Player player;
  player.ExpectError("Failed to connect");
  GoToTitle(player);
  player.WaitFor("title_start", 40);
  // The copy is kept because the iterator below points into it and is compared with its end.
  const auto asked = player.Server().Asked();
  // The name of the config file is taken from what the game really asked for, so the test need not
  // know it.
  auto config = std::ranges::find_if(asked, [](auto& path) { return path.starts_with("config/"); });
  ASSERT_NE(config, asked.end());
  const std::string wrong = R"({"game_server_address": "127.0.0.1", "game_server_port": "9"})";
  // In turn: a config that names a wrong game server, client info with wrong places for tables and
  // packages, and client info that names no places at all. The config is encrypted because the
  // game reads it that way.
  const Misbehaviour cases[] = {
      {.path = *config, .reply = DeEncode::EncryptFast(wrong, SystemConfig::dataKey())},
      {.path = "GetClientInfo", .reply = ClientInfo(player, kNowhere, kNowhere)},
      {.path = "GetClientInfo", .reply = R"({"errorCode": 0})"},
  };
  for (const Misbehaviour& how : cases) {
    // With the tables still stored, a start might not need the addresses at all.
    LocalDatabase::ClearLocalCache();
    player.Server().Misbehave(how);
    player.StartAgain();
    player.WaitFor("No word from the harbour. Try again", 90);
    player.Tap("popup_ok");
    player.WaitFor("title_start", 40);
  }
}

// The tables can be fetched but the packages cannot, so the player gets through the sign-in and is
// stuck only at the download. First the screen says that it has stalled, and later that it has
// failed.
TEST(NoDeadEnd, ADownloadThatStaysAtNothingLeadsToTheTitle) {
  Player player;
  player.ExpectError("Failed to connect");
  player.Server().Misbehave(
      {.path = "GetClientInfo", .reply = ClientInfo(player, player.Server().Address(), kNowhere)});
  GoToTitle(player);
  SetOut(player);
  AgreeToTheTreaty(player);
  player.WaitFor("The download has stalled");
  player.Wait(1);
  player.Picture("bad-day-cargo-late");
  player.WaitFor("The download failed", 60);
  player.Wait(0.5f);
  player.Picture("bad-day-no-cargo");
  player.Tap("popup_ok");
  SetOut(player);
  player.WaitFor("Cargo to load");
}

TEST(NoDeadEnd, AListOfPackagesThatIsOfNoUseOrOutOfDateIsFetchedAnew) {
  Player player;
  player.ExpectError("The list of packages is empty or damaged");
  const std::string digest(64, 'a');
  // An empty list, a package without a digest, a digest without a package, and a well-formed entry
  // whose digest fits no real package.
  const PackageManifest lists[] = {
      {}, {{{"bg", "", {}}}}, {{{"", digest, {}}}}, {{{"bg", digest, {}}}}};
  for (const PackageManifest& list : lists) {
    player.Server().Misbehave(
        {.path = "android/android",
         .reply = MakePackage({{"manifest/AssetBundleManifest.json", list.Write()}})});
  }
  GoToDownload(player);
  // The first three lists are thrown away at once and the fourth is accepted, as nothing in it
  // looks wrong. Only the download finds it out of date and fetches a fifth, the real one. The
  // file list is asked for once with each accepted list, hence twice.
  EXPECT_EQ(Asked(player, "android/android"), 4);
  GoToLobby(player);
  EXPECT_EQ(Asked(player, "android/android"), 5);
  EXPECT_EQ(Asked(player, "android/filelist"), 2);
}

TEST(NoDeadEnd, APackageThatNeverComesWholeLeadsToTheTitle) {
  Player player;
  GoToDownload(player);
  // The package is spoilt every time, not once, so that fetching it again does not help until the
  // server behaves.
  player.Server().Misbehave({.path = "android/bg", .times = -1, .nonsense = true});
  player.Tap("popup_ok");
  player.WaitFor("The download failed", 90);
  player.Server().Behave();
  player.Tap("popup_ok");
  SetOut(player);
  player.WaitFor("Cargo to load");
  GoToLobby(player);
}

// ---- Numbers at the end of their range, which the sanitizers watch

TEST(NoDeadEnd, NumbersAtTheEndOfTheirRangeAreOnlyNumbers) {
  Player player;
  // Two files of 2^63 - 1 bytes each would overflow when added. The sum has to stop at the largest
  // number: 2^63 bytes divided by 2^40 per TB gives the 8388608 TB that are shown.
  const Json largest = Json::Object({{"size", std::numeric_limits<int64_t>::max()}, {"crc", 1}});
  player.Server().Misbehave(
      {.path = "android/filelist", .reply = Json(Json::List{largest, largest}).Write()});
  GoToDownload(player);
  player.WaitFor("8388608 TB");
}

}  // namespace
