/*
 * Checks how replies are merged into ClientData, the one account that the whole client shares, and
 * how that data is fetched and flags are sent. Merge() gives a written reply straight to
 * ProcessUpdateUserData(), so the rules for each part are tested without the network. The later
 * tests go through LocalServer and delay, cut or reorder replies. ServerUtil's session and the
 * list of additional updates are shared between calls, so the order of the steps within a test
 * matters.
 */
#include "core/scenes/AnalyticsTrackLogStrategy.h"
#include "core/scenes/EventNote.h"
#include "core/scenes/EventNoteListener.h"
#include "core/scenes/TrackLogController.h"
#include "core/settings/ConfigStringData.h"
#include "engine/objects/Object.h"
#include "engine/values/Contains.h"
#include "masterdata/cards/Card.h"
#include "masterdata/items/Item.h"
#include "model/account/Notify.h"
#include "model/battle/Team.h"
#include "model/features/CampaignInfo.h"
#include "model/shop/CashierData.h"
#include "model/shop/GoodsInfo.h"
#include "model/social/Castle.h"
#include "model/social/PlayerData.h"
#include "model/things/Preset.h"
#include "net/AccountAPI.h"
#include "net/NetTest.h"
#include "net/ServerAPI.h"
#include "net/UserDataResponse.h"

namespace {
class UserData : public NetTest {
 protected:
  // What the caller is told: "ok", or the number and the text of the failure; "-" for nothing.
  std::string Merge(const std::string& reply, bool triggerLobbyThings = false) {
    // A response counts as failed until it is told otherwise, so the flag has to be cleared before
    // the merge.
    ServerResponseObject response;
    response.IsFailed = false;
    response.Result = reply;
    // Stays as it is when the callback is not called. The merge ends before Merge() returns, so
    // the callback may refer to this local.
    std::string told = "-";
    ServerAPI::ProcessUpdateUserData(
        response, triggerLobbyThings,
        [&](bool isFailed, int code, const std::string& text, const auto& record) {
          told = isFailed ? std::to_string(code) + " " + text
                 : record ? "ok"
                          : "ok without a record";
        });
    return told;
  }

  ClientData& account = ClientData::instance();
};

// Handlers are functions given as template arguments and cannot carry anything with them, so what
// they hear is gathered here. A test has to clear it first.
std::string heard;
void HearUserData(const EventNote::IEventData*) {
  heard += "user:" + std::to_string(ClientData::instance().myItems.size()) + " ";
}
void HearItems(const EventNote::IEventData*) {
  heard += "item:" + std::to_string(ClientData::instance().myItems.size()) + " ";
  // Thrown on purpose, to see that the listeners after this one are still called.
  throw std::runtime_error("a screen that cannot draw itself");
}
void HearFinish(const EventNote::IEventData*) { heard += "finish"; }
}  // namespace

TEST_F(UserData, TellsFailuresByTheirNumberAndLeavesTheAccountAlone) {
  account.myNotify = std::make_shared<Notify>();
  // An empty text, a null and a text that breaks off have numbers of their own. An errorCode from
  // the server is passed on with its words, and the item beside it is not taken.
  EXPECT_EQ(Merge(""), "-11 ");
  EXPECT_EQ(Merge("null"), "-12 ");
  EXPECT_EQ(Merge("{\"item\":[{\"id\":1}"), "-13 ");
  EXPECT_EQ(Merge("{\"errorCode\":-5,\"result\":\"No\",\"item\":[{\"id\":1}]}"), "-5 No");
  EXPECT_TRUE(account.myItems.empty());
  // A reply that is merged without a "Notify" clears the old one, so its survival shows that the
  // merge was not begun.
  EXPECT_TRUE(account.myNotify);
  // A response as it is constructed stands for a lost connection.
  ServerAPI::ProcessUpdateUserData({}, false, [](bool isFailed, int code, auto&, auto&) {
    EXPECT_TRUE(isFailed);
    EXPECT_EQ(code, ServerAPI::ERROR::CONNECT);
  });
}

TEST_F(UserData, FollowsTheServersOrderToGoElsewhere) {
  // The sign-in comes before the lobby when a reply asks for both, and before its errorCode: scene
  // 1, then 4 for the second reply. The caller is not told, as the player is leaving.
  EXPECT_EQ(Merge("{\"errorCode\":-5,\"reLogin\":true,\"reEnterLobby\":true,\"result\":\"a\"}"),
            "-");
  EXPECT_EQ(Merge("{\"reEnterLobby\":true,\"result\":\"b\"}"), "-");
  EXPECT_EQ(scenes, (std::vector<int>{1, 4}));
  EXPECT_EQ(messages, (std::vector<std::string>{"a", "b"}));
}

TEST_F(UserData, TakesEachPartByItsOwnRule) {
  account.myNotify = std::make_shared<Notify>();
  Merge(
      R"({"item": [{"id": 7, "amount": 2}, null], "castle": [{}], "goodsList": {"3": [{}], "4": [{}]},
            "campaignInfo": {"a": {}}, "pvpInfo": {"a": {}}, "social_giftsender": ["x"],
            "Notify": {"title": "n"}, "productList": [{"id": 5}], "flags": ["f"]})");
  // The null beside the item is skipped.
  ASSERT_EQ(account.myItems.size(), 1u);
  EXPECT_EQ(account.myNotify->title, "n");
  EXPECT_EQ(CashierData::GetInstance().productList().size(), 1u);

  // Parts that are missing stay as they were, except for the notice. An empty castle list changes
  // nothing, but an empty list under "3" empties those goods and leaves "4" alone. A null for
  // campaign "a" does not remove it, and "b" is added beside it.
  EXPECT_EQ(Merge(R"({"castle": [], "goodsList": {"3": []}, "campaignInfo": {"a": null, "b": {}},
                      "pvpInfo": {"a": null}, "social_gift_isAdder": true,
                      "social_giftsender": ["x"], "socialList": {"friend": [{}, null,
                      {"profile": {"UID": "U2"}}], "none": null}})"),
            "ok");
  EXPECT_EQ(account.myItems.size(), 1u);
  EXPECT_EQ(account.myCastle.size(), 1u);
  EXPECT_TRUE(account.goodsList.Get("3").empty());
  EXPECT_EQ(account.goodsList.Get("4").size(), 1u);
  EXPECT_TRUE(account.campaignInfo.Get("a"));
  EXPECT_EQ(account.campaignInfo.size(), 2u);
  EXPECT_TRUE(account.pvpInfo.Get("a"));
  // With social_gift_isAdder the senders are appended, even one that is already there.
  EXPECT_EQ(account.social_giftsender, (std::vector<std::string>{"x", "x"}));
  // Friends without a profile are left out. The list keeps the UID, and the profile itself goes
  // into playerProfile.
  EXPECT_EQ(account.socialList.Get("friend"), (std::vector<std::string>{"U2"}));
  EXPECT_FALSE(account.socialList.Contains("none"));
  EXPECT_TRUE(account.playerProfile.Contains("U2"));
  EXPECT_FALSE(account.myNotify);
  EXPECT_EQ(account.flags.size(), 1u);
}

TEST_F(UserData, KeepsTheTeamsThatItHas) {
  Merge(R"({"team": [{"type": "normal", "id": 1, "member": ["a"]}]})");
  Merge(R"({"team": [{"type": "normal", "id": 1, "member": ["b"]}, {"type": "normal", "id": 2}]})");
  ASSERT_EQ(account.myTeams.size(), 2u);
  // Team 1 has members, so the ["b"] from the second reply is not taken over them.
  EXPECT_EQ(account.myTeams[0]->member, (std::vector<std::string>{"a"}));
  // The reply named no memory cards; the new team is filled up to four places.
  EXPECT_EQ(account.myTeams[1]->memoryCard.size(), 4u);
  // Team 2 came without members, so here the server's word counts.
  Merge(R"({"team": [{"type": "normal", "id": 2, "member": ["c"]}]})");
  EXPECT_EQ(account.myTeams[1]->member, (std::vector<std::string>{"c"})) << "it had lost them";
}

TEST_F(UserData, KeepsTheProfileWhereANewOneIsNobodys) {
  Merge(R"({"userdata": {"UID": "U1", "experience": 300}})");
  // Without a UID it is nobody's profile, and taking it would wipe out the player's own.
  Merge(R"({"userdata": {}})");
  EXPECT_EQ(account.myProfile->UID, "U1");
}

TEST_F(UserData, TellsListenersInOrderWhateverTheyDo) {
  heard.clear();
  using EventNote::EventName;
  ::EventNote::EventNote::RegisterEvent(EventName::UpdateUserData,
                                        EventNote::Handler<HearUserData>());
  ::EventNote::EventNote::RegisterEvent(EventName::UpdateItem, EventNote::Handler<HearItems>());
  ::EventNote::EventNote::RegisterEvent(EventName::ProcessUpdateUserDataFinish,
                                        EventNote::Handler<HearFinish>());
  int followUps = 0;
  NetPorts::Current().followUpRefresh = [&] { ++followUps; };
  EXPECT_EQ(Merge(R"({"userdata": {"UID": "U1"}, "item": [{"id": 7}], "flags": ["f"]})", true),
            "ok");
  // Each part is announced as soon as it is merged: at the first call the items are not in yet, at
  // the second there is one. The exception from HearItems stops neither the last listener nor the
  // "ok".
  EXPECT_EQ(heard, "user:0 item:1 finish");
  EXPECT_TRUE(account.HasFlag("f"));
  EXPECT_TRUE(account.NeedUpdate("Item", 0));
  // The refresh was asked for with true, but it takes place in the lobby alone.
  EXPECT_EQ(followUps, 0);
  NetPorts::Current().isInLobby = [] { return true; };
  Merge("{}", true);
  EXPECT_EQ(followUps, 1);
}

TEST_F(UserData, BringsTheWholeAccountFromTheServer) {
  bool isDone = false;
  ServerAPI::GetUserData({"UserData", "Item", "Card", "Asset", "Team", "Flag"}, {},
                         [&] { isDone = true; });
  ASSERT_TRUE(RunUntil([&] { return isDone; }));
  EXPECT_EQ(account.myProfile->UID, "U1");
  EXPECT_FALSE(account.HasFlag("TutorialEnd"));
  ASSERT_FALSE(account.myTeams.empty());
  // An empty name is a free place in the team; any other has to be among the assets that came with
  // the same request.
  for (const std::string& member : account.myTeams.front()->member) {
    EXPECT_TRUE(member.empty() || account.GetAsset(member)) << member;
  }
}

TEST_F(UserData, OutlivesAServerThatKeepsItsAccounts) {
  for (bool isSecondRun : {false, true}) {
    // The old server has to be gone before the next one opens the same folder. The new one has a
    // port of its own, so Connect() is called again.
    server.reset();
    server = std::make_unique<LocalServer>(LocalServer::Options{.accounts = folder + "/players"});
    Connect(server->Port());
    Ask([](auto cb) { ServerAPI::Login(std::string(), std::move(cb)); });
    bool isDone = false;
    ServerAPI::GetUserData({"Flag"}, {}, [&] { isDone = true; });
    ASSERT_TRUE(RunUntil([&] { return isDone; }));
    // The flag is set at the end of the first run, so finding it in the second shows that it was
    // kept in the folder.
    EXPECT_EQ(account.HasFlag("first_gacha"), isSecondRun);
    Ask([](auto cb) { ServerAPI::SetFlag("first_gacha", std::move(cb)); });
  }
}

TEST_F(UserData, AddsWhatOthersWantAndWhatADayBrings) {
  BeginSession();
  // Takes back the date that NetTest has set, so that this counts as the first request of a day.
  ClientConfig::Set(ClientConfigKey::ForString::lastUpdate_announcement, "");
  ServerAPI::UserDataAdditionUpdateList() = {"PlayLog", "Shop"};
  // Only what was asked for comes back.
  bool isDone = false;
  ServerAPI::GetUserData({"PlayLog"}, {}, [&] { isDone = true; });
  // What others wanted is taken into the request as it is sent, and the list is emptied so that it
  // is not fetched twice.
  EXPECT_TRUE(ServerAPI::UserDataAdditionUpdateList().empty());
  // With nothing to ask for and no need to force it, no request is made.
  EXPECT_FALSE(ServerAPI::GetUserData({}, {.forceRequest = false}));
  ASSERT_TRUE(RunUntil([&] { return isDone; }));
  // Profile and cards were not named above; the new day adds them. Teams belong to neither and
  // stay empty.
  EXPECT_TRUE(account.myProfile && !account.myCards.empty());
  EXPECT_TRUE(account.myTeams.empty());
  EXPECT_EQ(Asked("GetUserData"), 1);
}

TEST_F(UserData, GivesUpAfterThreeRetries) {
  server->Misbehave({.path = "GetUserData", .times = -1, .cut = true});
  ServerAPI::GetUserData({"Shop"}, {.needRetryWhenFailed = true});
  ASSERT_TRUE(RunUntil([&] { return !messages.empty(); }));
  // The first attempt and three retries. Only after the last one is the player told and sent to
  // scene 1.
  EXPECT_EQ(Asked("GetUserData"), 4);
  EXPECT_EQ(scenes, (std::vector<int>{1}));
  EXPECT_FALSE(ServerAPI::IsAPILocked("GetUserData"));
  // The next one asks for it.
  EXPECT_TRUE(Contains(ServerAPI::UserDataAdditionUpdateList(), "Shop"));

  // Names no part itself, yet it has the "Shop" that the failed request has put back.
  ServerAPI::GetUserData({}, {});
  ASSERT_TRUE(RunUntil([&] { return messages.size() == 2; }));
  EXPECT_EQ(messages.back(), "No word from the harbour. Try again in a moment.");
  EXPECT_EQ(scenes.size(), 2u);
}

// What a query tells may be older than a change that has overtaken it.
TEST_F(UserData, AsksAgainForWhatWasWrittenBeforeAChange) {
  BeginSession();
  // The lag holds back a reply that is already written, so the change below gets ahead of it.
  server->Misbehave({.path = "GetUserData", .lag = 0.5});
  bool isDone = false;
  ServerAPI::GetUserData({"UserData"}, {}, [&] { isDone = true; });
  // Waits until the server has written its answer; a change made earlier would already be in it.
  ASSERT_TRUE(RunUntil([&] { return !server->Told("GetUserData").IsNull(); }));
  const auto response = Ask([](auto cb) { ServerAPI::UpdateTotalCardBp(77, std::move(cb)); });
  ServerAPI::ProcessUpdateUserData(response, false, {});
  // The old answer must not end the request. It is asked for again, and the callback waits for the
  // second reply, hence two requests.
  EXPECT_FALSE(isDone);
  ASSERT_TRUE(RunUntil([&] { return isDone; }));
  EXPECT_EQ(account.myProfile->totalCardBp, 77);
  EXPECT_EQ(Asked("GetUserData"), 2);
}

TEST_F(UserData, FetchesWhatTwoChangesThatOvertookEachOtherHaveLeft) {
  BeginSession();
  // No user data has been fetched yet, and the merged number needs a profile to go into.
  account.myProfile = std::make_shared<UserInfo>();
  const auto merge = [](ServerResponseObject& response) {
    ServerAPI::ProcessUpdateUserData(response, false, {});
  };
  // On the way back; and on the way there, so that the server handles the second one first.
  const Misbehaviour back[] = {{.lag = 0.5}, {}}, there[] = {{.delay = 0.3}, {.lag = 0.8}};
  int fetched = 0;
  // In the first round the server handles 66 and then 77, but the reply to 66 comes last; 77 has
  // to remain. In the second it holds 66 back and handles 77 before it, so 66 remains although it
  // was sent first. The order of the replies cannot settle this, so each round ends with one
  // GetUserData.
  for (const auto& [ways, left] : {std::pair(back, 77), std::pair(there, 66)}) {
    const int sent = Asked("UpdateTotalCardBp");
    for (int i = 0; i < 2; ++i) {
      Misbehaviour way = ways[i];
      way.path = "UpdateTotalCardBp";
      server->Misbehave(way);
      ServerAPI::UpdateTotalCardBp(i == 0 ? 66 : 77, merge);
      // The first change has to have reached the server before the second is sent, or the order of
      // sending would be left to chance.
      ASSERT_TRUE(RunUntil([&] { return Asked("UpdateTotalCardBp") == sent + i + 1; }));
    }
    ++fetched;
    ASSERT_TRUE(RunUntil([&] { return Asked("GetUserData") == fetched; }));
    Settle();
    EXPECT_EQ(account.myProfile->totalCardBp, left);
  }
}

TEST_F(UserData, LeavesFlagsToThePlayerWhoEarnedThem) {
  BeginSession();
  server->Misbehave({.path = "SetFlag", .lag = 0.3});
  ServerAPI::SetFlag("sent");
  ServerAPI::SetFlag("waiting");
  // Now "sent" is on its way and "waiting" is still in the queue behind it.
  ASSERT_TRUE(RunUntil([&] { return Asked("SetFlag") > 0; }));
  // Together with the new cache below this stands for another player who signs in on the same
  // device.
  ServerAPI::UnlockAPI();
  account.myLocalDataCache =
      std::make_shared<LocalDataCacheObject>(LocalDataCacheObject{"U2", "device", "P2"});
  // The server has to know the device for U2 as well, as NetTest arranges it for U1.
  server->ChangeAccount("U2", [](Account& other) { other["_deviceID"] = "device"; });
  EXPECT_FALSE(Ask([](auto cb) { ServerAPI::SetFlag("own", std::move(cb)); }).IsFailed);
  Settle();
  server->ChangeAccount("U2", [](Account& other) {
    EXPECT_NE(other["flags"].Write().find("own"), std::string::npos);
    // A flag from the queue of U1 would be written to whoever is signed in when its turn comes, so
    // it has to be dropped.
    EXPECT_EQ(other["flags"].Write().find("waiting"), std::string::npos);
  });
}

TEST_F(UserData, SendsFlagsOneAfterTheOther) {
  BeginSession();
  std::string told;
  auto tell = [&told](const char* name) { return [&told, name](auto&) { told += name; }; };
  int ends = 0;
  // A tracking service made of two functions: one gives its id at once, the other counts the event
  // that marks the end of the tutorial.
  TrackLogController::Strategies services;
  services.push_back(std::make_unique<AnalyticsTrackLogStrategy>(AnalyticsTrackLogStrategy::Service{
      [](std::function<void(std::string)> done) { done(""); },
      [&](const std::string& name, double, const char*) { ends += name == "newguidance"; }}));
  TrackLogController::GetInstance() = TrackLogController(std::move(services));
  ServerAPI::SetFlag("TutorialEnd", tell("A"));
  ServerAPI::SetFlag("B", tell("B"));
  // The same flag is still waiting, so this call is dropped and its callback is not called. The
  // empty name after it is not sent either.
  ServerAPI::SetFlag("B", tell("second B"));
  ServerAPI::SetFlag("");
  ASSERT_TRUE(RunUntil([&] { return told == "AB"; })) << told;
  // Gives a third request or a late "second B" the time to show up before the counts are compared.
  Settle();
  EXPECT_EQ(Asked("SetFlag"), 2);
  EXPECT_EQ(ends, 1);
}
