// What the player does changes the account on the server, once and not half, whatever happens to
// the answers on their way.
#include "battle/rules/BattleDataCache.h"
#include "battle/rules/BattleReplayLog.h"
#include "battle/session/EventAPI.h"
#include "engine/loop/Time.h"
#include "features/cards/CardAPI.h"
#include "features/equipment/EquipmentAPI.h"
#include "features/events/casino/CasinoAPI.h"
#include "features/events/tasks/TaskAPI.h"
#include "features/expeditions/ExpeditionAPI.h"
#include "features/gacha_shop/draw/GachaAPI.h"
#include "features/gacha_shop/shop/ShopAPI.h"
#include "features/social/SocialAPI.h"
#include "features/social/guild/GuildAPI.h"
#include "lobby/LobbyAPI.h"
#include "localserver/Account.h"
#include "localserver/ServerTime.h"
#include "masterdata/cards/Card.h"
#include "masterdata/quests/BattleAreaData.h"
#include "model/account/UserInfo.h"
#include "model/battle/BattleResult.h"
#include "model/shop/GachaInfo.h"
#include "model/social/ChatLog.h"
#include "model/things/Preset.h"
#include "model/things/UseItemCache.h"
#include "net/BattleAPI.h"
#include "net/BattleReplies.h"
#include "net/NetTest.h"
#include "net/ServerAPI.h"

namespace {
namespace API = ServerAPI;
using API::callback_sro;

constexpr int kAnchor = 20021, kGem = 20022, kInvitation = 20026, kBun = 20030, kWhetstone = 20040;

// Ask only sends a request and returns the response. Play also demands success and fetches the
// account afterwards. So a test that expects a refusal or a lost answer uses Ask, and calls
// Refresh itself before it looks at amounts.
class Playing : public NetTest {
 protected:
  using Call = std::function<void(callback_sro cb)>;

  // Does it, and brings the account up to date.
  Json Play(const Call& call) {
    // The refresh comes after the answer, since the checks read the client's account and have to
    // find there what the server has made of the request. The reply returned is that of the call,
    // not of the refresh.
    ServerResponseObject response = Ask(call);
    Refresh();
    Json reply = Json::Parse(response.Result);
    // With -1 as the fallback, a reply without an error code counts as a failure.
    EXPECT_GE(reply["errorCode"].ToInt(-1), 0) << response.Result;
    return reply;
  }
  // Fetches just the parts named here. Friends, guild and chat are not among them, so the test
  // about company merges the replies themselves. The flag is a local that the callback writes to,
  // hence the wait before returning.
  void Refresh() {
    bool isDone = false;
    API::GetUserData({"UserData", "Item", "Card", "Asset", "Task", "BattleProgress"}, {},
                     [&] { isDone = true; });
    EXPECT_TRUE(RunUntil([&] { return isDone; }));
  }
  int Amount(int id) const { return account.GetItemAmount(id); }

  // Sets up a won battle in the client's cache and sends nothing; EnterBattle and ExitBattle take
  // it from there. Other fields, such as the crew or the replay, keep what they had. A test that
  // needs them empty calls ClearSetting before this.
  static void Win(int quest, std::vector<int> stars) {
    BattleDataCache::areaID = 90000;
    BattleDataCache::questID = quest;
    BattleDataCache::result = BATTLE_RESULT::WIN;
    BattleDataCache::starType = std::move(stars);
  }

  // The one account that the game itself uses. What a test writes into it also goes into the
  // requests built from it.
  ClientData& account = ClientData::instance();
};

// One piece of the first good in the second shop, which costs 30 gems and brings one invitation.
constexpr auto BuyInvitation = [](callback_sro cb) { API::BuyGoods(2, 1, 1, std::move(cb)); };
}  // namespace

TEST_F(Playing, ChangesTheAccount) {
  Refresh();
  // Read after the refresh, as starting points. The test then compares with differences and does
  // not depend on what the account begins with.
  int anchors = Amount(kAnchor), gems = Amount(kGem), invitations = Amount(kInvitation);

  UseItemCache::instance().stuffs = {{kBun, 1}};
  int buns = Amount(kBun);
  Play([](auto cb) { API::UseItem("use", -1, cb); });
  EXPECT_EQ(Amount(kBun), buns - 1);
  EXPECT_EQ(account.myProfile->GetActionPoint(), 80);

  int whetstones = Amount(kWhetstone);
  Play([](auto cb) { API::DoAction("equip", "refine", "asset-1", {}, {}, cb); });
  EXPECT_EQ(Amount(kWhetstone), whetstones - 1);
  // The expectation also updates the local balance, so that the next one starts from it. After 100
  // anchors paid here and 500 received at the end, the account has to hold 400 more than at the
  // start.
  EXPECT_EQ(Amount(kAnchor), anchors -= 100);
  EXPECT_EQ(account.GetAsset("asset-1")->GetAttribute("enhance"), 1);

  Play(BuyInvitation);
  EXPECT_EQ(Amount(kGem), gems -= 30);
  EXPECT_EQ(Amount(kInvitation), invitations += 1);

  // The first draw of the day is free.
  RequestParameters draw;
  draw.Add("id", 1);
  draw.Add("amount", 1);
  Play([&](auto cb) { API::Gacha(draw, cb); });
  EXPECT_EQ(Amount(kInvitation), invitations);
  Json drawn = Play([&](auto cb) { API::Gacha(draw, cb); });
  // The invitation bought above is enough to pay for this second draw, even if the captain had
  // none before.
  EXPECT_EQ(Amount(kInvitation), invitations - 1);
  EXPECT_EQ(drawn["rewardList"].Size(), 1u);
  // Two of the fifty that end with a good one.
  EXPECT_EQ(drawn["gachaExtraEnsureCountList"]["1"], 48);

  Play([](auto cb) { API::ReceiveTaskGift({70001}, cb); });
  EXPECT_EQ(Amount(kAnchor), anchors += 500);
}

TEST_F(Playing, RefusesWhatCannotBePaidAndTakesNothing) {
  Refresh();
  int gems = Amount(kGem);
  struct Case {
    const char* name;
    Call call;
  };
  // Each case fails for a reason of its own: the price, a cost that is only partly covered, a card
  // that does not exist, a task not finished and a quest not yet open.
  const Case cases[] = {
      {"too dear", [](auto cb) { API::BuyGoods(2, 1, 1000, cb); }},
      {"half paid", [](auto cb) { API::LimitBreakCard("card-1", 0, cb); }},
      {"not there", [](auto cb) { API::RareUpCard("nobody", cb); }},
      {"not done", [](auto cb) { API::ReceiveTaskGift({70008}, cb); }},
      {"not open", [](auto cb) { Win(5, {}), API::EnterBattle(cb); }},
  };
  for (const Case& test : cases) {
    ServerResponseObject response = Ask(test.call);
    // A refusal is a proper answer with a negative code, not a missing one. Both are checked,
    // because the client treats a lost answer differently.
    EXPECT_FALSE(response.HasNoReply()) << test.name;
    EXPECT_LT(Json::Parse(response.Result)["errorCode"].ToInt(), 0) << test.name;
  }
  Refresh();
  // Checked once after all the cases, so a loss in one of them shows up here. For "half paid" both
  // the anchors and the limit of the card have to be as before: neither a part of the price may be
  // gone nor the card improved.
  EXPECT_EQ(Amount(kGem), gems);
  EXPECT_EQ(Amount(kAnchor), 10000);
  EXPECT_EQ(account.myCards.front()->limit, 0);
}

TEST_F(Playing, PaysOnceForWhatItGetsWhateverHappensToTheAnswer) {
  struct Case {
    const char* name;
    Misbehaviour how;
    bool isBought;
  };
  // The last member tells whether the server carries out the purchase. In the first three cases it
  // does not; in the others it does, and only the way of the answer differs. Either way the price
  // may be taken at most once.
  const Case cases[] = {
      {"refused", {.status = 500}, false},
      {"busy", {.status = 502}, false},
      {"signed in elsewhere", {.error = "800"}, false},
      {"session over", {.error = "401"}, true},
      {"empty", {.times = 2, .empty = true}, true},
      {"always empty", {.times = -1, .empty = true}, true},
      {"nonsense", {.nonsense = true}, true},
      {"cut", {.cut = true}, true},
      {"late", {.delay = 0.2}, true},
  };
  Refresh();
  int gems = Amount(kGem), invitations = Amount(kInvitation);
  // Taken by value, because the path is filled in below and the table is constant.
  for (Case test : cases) {
    SCOPED_TRACE(test.name);
    test.how.path = "BuyGoods";
    server->Misbehave(test.how);
    // The callback shares the ownership of the cover with this variable. Once it is reset below,
    // the callback holds the last reference, and the cover goes when the callback itself is
    // destroyed, whether or not it has been called.
    auto cover = std::make_shared<std::shared_ptr<void>>(Cover());
    EXPECT_TRUE(API::BuyGoods(2, 1, 1, [cover](ServerResponseObject&) {}));
    cover.reset();
    // Waits for the requests to end and not for the callback, which need not be called: with error
    // 800 the player is sent to sign in anew and nobody is told.
    ASSERT_TRUE(RunUntil([] { return !API::IsDoingAPI(); }));
    Settle();
    // Shows that the callback has been let go of in each case. A leftover cover would mean that
    // something still holds it.
    EXPECT_EQ(covers, 0);
    server->Behave();
    Refresh();
    // The balance runs on through the cases, so one purchase too many or too few is noticed at
    // once. Six of the nine cases buy, which makes 180 gems and six invitations in the end.
    if (test.isBought) gems -= 30, ++invitations;
    EXPECT_EQ(Amount(kGem), gems);
    EXPECT_EQ(Amount(kInvitation), invitations);
  }
}

// ---- Battles.

TEST_F(Playing, SettlesABattleOnceThoughItsReportIsSentAgain) {
  Refresh();
  int gems = Amount(kGem);
  Win(1, {0, 1});
  // Three commands, so that the replay can be recognized when it is unpacked from the request
  // below.
  BattleDataCache::battleReplayLog->commands.resize(3);
  APIData::EnterBattleResult entered;
  ASSERT_TRUE(ReadJson(Ask([](auto cb) { API::EnterBattle(cb); }).Result, entered));
  EXPECT_GT(entered.randomSeed, 0);

  // The report reaches the server but its answer is cut off, so the client sees a lost connection
  // although the battle is already settled.
  server->Misbehave({.path = "ExitBattle", .cut = true});
  EXPECT_TRUE(Ask([](auto cb) { API::ExitBattle(cb); }).IsDisconnect);
  Json first = server->Told("ExitBattle");
  APIData::ExitBattleResult left;
  ASSERT_TRUE(ReadJson(Ask([](auto cb) { API::ExitBattle(cb); }).Result, left));
  // The second report has to equal the first in each member. The player still gets the rewards in
  // the answer to it.
  EXPECT_EQ(server->Told("ExitBattle"), first);
  EXPECT_EQ(BattleReplayLog::Unpack(first["battleReplayLog"].ToText())->commands.size(), 3u);

  // A gift for each of the two stars.
  ASSERT_TRUE(left.finalRewards && left.finalRewards->gift1 && left.finalRewards->gift2)
      << WriteJson(left);
  EXPECT_FALSE(left.finalRewards->gift3);
  Refresh();
  // The whole gain for both gifts, although the report went out twice.
  EXPECT_EQ(Amount(kGem), gems + 10);
  EXPECT_EQ(account.myProfile->experience, left.finalRewards->experience);
  EXPECT_EQ(account.myProfile->GetActionPoint(), 55);
  EXPECT_TRUE(account.IsPassedBattle(90000, 1));

  // The same stars bring nothing twice.
  Ask([](auto cb) { API::EnterBattle(cb); });
  // The battle set by Win is still in the cache, so this is the same quest with the same stars.
  ASSERT_TRUE(ReadJson(Ask([](auto cb) { API::ExitBattle(cb); }).Result, left));
  EXPECT_FALSE(left.finalRewards->gift1 || left.finalRewards->gift2);
}

TEST_F(Playing, GivesStarsForWhoWasThereAndWhoFell) {
  constexpr int kWenna = 10101, kMarthe = 10104, kGull = 19001;
  struct Case {
    std::vector<BattleDataCache::PointData> crew;
    std::vector<bool> stars;
  };
  // The first star is given in each row. The second is lost where someone of the own crew has
  // fallen, as Wenna has in the second row. The third asks for Wenna, who counts even when she
  // fell, and is missing where Marthe fights alone. In the last row Gull is at 0 too, but belongs
  // to team 1, so the second star stays.
  const Case cases[] = {
      {{{.id = kMarthe, .hp = 5}}, {true, true, false}},
      {{{.id = kWenna, .hp = 0}, {.id = kMarthe, .hp = 5}}, {true, false, true}},
      {{{.id = kWenna, .hp = 5}, {.id = kGull, .team = 1, .hp = 0}}, {true, true, true}},
  };
  for (const Case& test : cases) {
    Win(1, {0});
    // Set after Win, which does not touch the crew, and anew for each case, so nobody is left over
    // from the case before.
    BattleDataCache::restPoint = test.crew;
    Ask([](auto cb) { API::EnterBattle(cb); });
    Json left = Json::Parse(Ask([](auto cb) { API::ExitBattle(cb); }).Result);
    Json stars = Json::Array();
    for (bool isMet : test.stars) stars.Add(isMet);
    EXPECT_EQ(left["finalRewards"]["starCondition"], stars) << left.Write();
  }
}

TEST_F(Playing, FindsWhatItsBonusesPromise) {
  server->ChangeAccount("U1", [](Account& account) {
    // Hundredths of a percent; with the usual 60% there is no doubt left.
    account["benefit"] = Json::Parse(R"([
        {"condition": "probability", "paramType": "battle", "param1": -1, "value": 4000},
        {"condition": "battle", "paramType": "loots", "paramArray1": [90000],
         "paramArray3": [20001], "paramArray4": [10101], "rate": 1.2}])");
  });
  // Loot is a matter of chance. The bonus adds 40% to the usual 60%, so it has to turn up in each
  // battle, and several battles make a lucky pass unlikely.
  for (int battle = 0; battle < 5; ++battle) {
    Win(1, {0});
    Ask([](auto cb) { API::EnterBattle(cb); });
    const Json left = Json::Parse(Ask([](auto cb) { API::ExitBattle(cb); }).Result);
    const Json& loots = left["finalRewards"]["loots"];
    ASSERT_EQ(loots.Size(), 4u) << left.Write();
    // Three with the rate of 1.2 make 3.6, which arrives as 4.
    EXPECT_EQ(loots.At(1)["amount"], 4) << "a fifth more than three";
  }
}

TEST_F(Playing, FightsABoutOnAMapWithTheOpponentsCrew) {
  APIData::OverwriteMapResult map;
  ASSERT_TRUE(
      ReadJson(Ask([](auto cb) { API::EnterPVP("playercpu", "U-CASPAR", cb); }).Result, map));
  EXPECT_EQ(map.areaID, 5);
  // The map arrives as a text of its own inside the reply: a list whose first entry is the quest.
  Json opponents = Json::Array(), quest = Json::Parse(map.mapData).At(0);
  for (const Json& point : quest["pointObject"].Items()) {
    // Points of type 1 are the opponents. Their order is compared as well, so the crew has to
    // stand in the map as it is listed.
    if (point["_type"] == 1) opponents.Add(point["id"]);
  }
  EXPECT_EQ(opponents, Json(Json::List{10106, 10111, 10109, 10112}));

  // The battle is entered under the area and the quest that the reply named, together with the
  // type of the arena. That type comes back in the rewards as the ranking that the points go to.
  BattleDataCache::areaID = map.areaID;
  BattleDataCache::questID = map.questID;
  BattleDataCache::SetType("playercpu");
  BattleDataCache::result = BATTLE_RESULT::WIN;
  Ask([](auto cb) { API::EnterBattle(cb); });
  APIData::ExitBattleResult left;
  ASSERT_TRUE(ReadJson(Ask([](auto cb) { API::ExitBattle(cb); }).Result, left));
  EXPECT_EQ(left.finalRewards->ranking_type, "playercpu");
  EXPECT_EQ(left.finalRewards->point, 100);
  Json ranking = Play([](auto cb) { API::GetRankingList("playercpu", 201, true, cb); })["ranking"];
  EXPECT_EQ(ranking["playercpu"].At(0)["point"], 100);
  // Five bouts a day.
  for (int bout = 2; bout <= 5; ++bout) {
    // The bout above was the first, so these four use up the day. Play demands that each is let
    // in, and the sixth, asked with Ask, is refused.
    Play([](auto cb) { API::EnterPVP("playercpu", "U-CASPAR", cb); });
    Ask([](auto cb) { API::EnterBattle(cb); });
  }
  Json refused =
      Json::Parse(Ask([](auto cb) { API::EnterPVP("playercpu", "U-CASPAR", cb); }).Result);
  EXPECT_EQ(refused["errorCode"], API::ERROR::NOT_ENOUGH_DEF_POINT);
}

TEST_F(Playing, GoesOnWhileThePlayerIsAway) {
  Play([](auto cb) { API::StartExpedition(71001, {"card-1"}, cb); });
  Play([](auto cb) { API::FarmingPlanting(1, 20045, cb); });
  server->ChangeAccount("U1", [](Account& captain) {
    // Moves the starting times back and leaves the clock alone. Two hours hold exactly twelve
    // rounds of ten minutes; the extra second keeps the last one from falling just short.
    std::string twoHoursAgo = ServerDate(ServerTime() - 120 * kMinute - 1000);
    EntriesOf(captain["myExpedition"]).front().Set("startTime", twoHoursAgo);
    EntriesOf(captain["myFarming"]).front().Set("endTime", twoHoursAgo);
    // The points and the time of their last update are set together, since the growth is reckoned
    // from both.
    captain["userdata"].Member("point").Set("ap", 10);
    captain["userdata"].Member("point_lastupdate").Set("ap", twoHoursAgo);
  });

  // A round each ten minutes, a spark each five.
  Json voyages = Play([](auto cb) { API::GetExpedition(cb); });
  EXPECT_EQ(voyages["list"].At(0)["accumulateCount"], 12);
  // The 10 set above and one for each five minutes of the two hours: 10 + 120 / 5 = 34.
  EXPECT_EQ(account.myProfile->GetActionPoint(), 34);
  int anchors = Amount(kAnchor);
  Play([](auto cb) { API::SettleExpedition({71001}, true, cb); });
  // Twelve rounds at 40 anchors each. Settling starts the count anew, as the next request shows.
  EXPECT_EQ(Amount(kAnchor), anchors + 12 * 40);
  voyages = Play([](auto cb) { API::GetExpedition(cb); });
  EXPECT_EQ(voyages["list"].At(0)["accumulateCount"], 0);
  constexpr int kLemons = 20015;
  Play([](auto cb) { API::FarmingReceive({1}, cb); });
  EXPECT_EQ(Amount(kLemons), 4);
}

TEST_F(Playing, PacksTheReplayWithItsDetailsOnlyWhereTheQuestAsksForThem) {
  // The name of the map leads from the area to its table of quests, "Map/quay.json", which is
  // added next. Of its two quests only the second asks for details.
  BattleAreaData::GetInstance().SetDataInfo(R"([{"id": 90000, "mapName": "quay"}])");
  LocalDatabase::AddTable("Map/quay.json", Encipher(R"([
      {"areaID": 90000, "questID": 1},
      {"areaID": 90000, "questID": 2, "saveDetailBattleLog": true}])"));
  for (int quest : {1, 2}) {
    bool isDetailed = quest == 2;
    // Clears what the first round has left, so that the logs filled in below belong to this quest
    // alone.
    BattleDataCache::ClearSetting();
    Win(quest, {0});
    BattleDataCache::battleLog = "abc";
    BattleReplayLog& log = *BattleDataCache::battleReplayLog;
    // Three different sizes, so that a list packed in the place of another would be noticed.
    log.rbattleCommands.resize(1);
    log.rbattleUltEffects.resize(2);
    log.rbattleUltLogs.resize(3);
    // No battle is entered and the answer is ignored, as only what the client sends matters here.
    Ask([](auto cb) { API::ExitBattle(cb); });
    Json told = server->Told("ExitBattle");
    EXPECT_EQ(told["battleLog"], "");
    auto sent = BattleReplayLog::Unpack(told["battleReplayLog"].ToText());
    EXPECT_EQ(sent->rbattleUltEffectStrings.size(), isDetailed ? 2u : 0u);
    EXPECT_EQ(sent->rbattleUltLogStrings.size(), isDetailed ? 3u : 0u);
    // The lists themselves are not sent for either quest. Where details are wanted, effects and
    // logs travel as strings instead, two and three of them.
    EXPECT_TRUE(sent->rbattleCommands.empty() && sent->rbattleUltEffects.empty() &&
                sent->rbattleUltLogs.empty());
  }
}

TEST_F(Playing, ForgetsTheBattleWhenThePlayerIsSentToSignInAnew) {
  BeginSession();
  Win(1, {});
  // A scale and a quest that differ from the values expected at the end, so that the reset can be
  // seen.
  Time::SetScale(3);
  server->Misbehave({.path = "ExitBattle", .error = "800"});
  bool isTold = false;
  // Sent without Ask, since the callback is expected not to be called. The test waits until no
  // request is running.
  API::ExitBattle([&](ServerResponseObject&) { isTold = true; });
  ASSERT_TRUE(RunUntil([] { return !API::IsDoingAPI(); }));
  Settle();
  EXPECT_FALSE(isTold);
  EXPECT_EQ(Time::Scale(), 1);
  EXPECT_EQ(BattleDataCache::questID, -1);
}

// ---- Company.

TEST_F(Playing, MakesFriendsJoinsAGuildAndTalks) {
  // Takes the reply itself into the client's account, as the game does. Refresh would not do,
  // because it does not ask for friends, guild or chat.
  auto merge = [&](const Call& call) {
    ServerResponseObject response = Ask(call);
    API::ProcessUpdateUserData(response, false, [&](bool isFailed, int, auto&, auto&) {
      EXPECT_FALSE(isFailed) << response.Result;
    });
  };
  merge([](auto cb) { API::GetFriendList({"mylist", "confirmlist"}, cb); });
  ASSERT_EQ(account.socialList["confirmlist"].size(), 1u);
  // A copy, because accepting the friend empties the list that the ID comes from.
  std::string admirer = account.socialList["confirmlist"].front();
  merge([&](auto cb) { API::AddFriend(admirer, "", "confirmlist", cb); });
  EXPECT_EQ(account.socialList["mylist"], std::vector{admirer});
  EXPECT_TRUE(account.socialList["confirmlist"].empty());
  EXPECT_FALSE(account.GetPlayerInfo(admirer)->cards.empty());

  server->ChangeAccount("U1", [](Account& captain) {
    captain["userdata"].Set("name", "Ann").Set("UID", "U1").Set("experience", 300);
  });
  merge([](auto cb) { API::SendKnightApply("K-LAMPS", "", cb); });
  // This guild takes the player in at once, so the reply to the application already brings the
  // guild and its members.
  EXPECT_EQ(account.myProfile->knightUID, "K-LAMPS");
  EXPECT_EQ(account.myKnightInfo->memberCount, 4);
  EXPECT_EQ(account.GetPlayerInfoByType("tab_knight_members").size(), 4u);
  merge([](auto cb) { API::DonateKnight(cb); });
  EXPECT_EQ(account.myKnightInfo->contribution(), 1810);

  // Sends the text and fetches what is new in the same request. An empty text is used below just
  // to listen.
  auto say = [&](const std::string& text) {
    merge([&](auto cb) { API::UpdateChat(ChatType::global, ChatTag::update, "", text, cb); });
  };
  say("Is anyone up?");
  account.myLocalDataCache->seqID = "U2";  // somebody else on the same server
  Ask([](auto cb) { API::Login(std::string(), cb); });
  // The client tells the server the last talk it has seen. Forgetting it lets the second player
  // hear what was said before.
  account.talkID.clear();
  say("");
  ASSERT_FALSE(account.chatList.empty());
  EXPECT_EQ(account.chatList.back()->msg, "Is anyone up?");
  // By now the talk has been seen, so the same question brings nothing more.
  say("");
  EXPECT_TRUE(account.chatList.empty());
}

// ---- What requests tell.

TEST_F(Playing, TellsTheServerWhatIsMeantAndNothingMore) {
  // The requests below take some of their members from the account, so it gets known values first:
  // the guild K1, its notice and 7 as the last talk of the global chat.
  account.myProfile = std::make_shared<UserInfo>();
  account.myProfile->knightUID = "K1";
  account.myKnightInfo = std::make_shared<KnightInfo>();
  account.myKnightInfo->bulletinBoard = "Soup at eight";
  account.talkID["global"] = 7;
  UseItemCache::instance().stuffs.clear();
  using Mode = KnightInfo::Recruit::Mode;
  using Policy = KnightInfo::Recruit::Policy;
  struct Case {
    const char* endpoint;
    Call call;
    const char* told;
  };
  // Several rows come in pairs that differ in one argument and show when a member is sent. For
  // UseItem, -1 leaves out the player's choice while 0 is a choice and is told. EnterPVP names the
  // castle only in a simulation. The new notice of the guild equals the present one, so
  // ChangeRecruitmentOfKnight tells nothing but the guild.
  const Case cases[] = {
      {"DoAction", [](auto cb) { API::DoAction("equip", "sell", {}, {}, {}, cb); },
       R"({"assetType":"equip","action":"sell","assetID":null,"targetAssetID":null,"json":null})"},
      {"UseItem", [](auto cb) { API::UseItem("use", -1, cb); },
       R"({"type":"use","stuffs":[],"assetID":""})"},
      {"UseItem", [](auto cb) { API::UseItem("use", 0, cb); },
       R"({"type":"use","stuffs":[],"assetID":"","playerChoiceID":0})"},
      {"SetPreset", [](auto cb) { API::SetPreset(Preset(), cb); }, R"({"id":0,"reference":{}})"},
      {"RecoverPoint", [](auto cb) { API::RecoverPoint("ap", {}, cb); },
       R"({"key":"ap","paramList":null})"},
      {"RecoverPoint",
       [](auto cb) {
         API::RecoverPoint("sp_battletimes", {1, 2}, cb);
       },
       R"({"key":"sp_battletimes","paramList":[1,2]})"},
      {"EnterPVP", [](auto cb) { API::EnterPVP("playercpu", "U2", cb); },
       R"({"type":"playercpu","targetUID":"U2","isSimulate":false})"},
      {"EnterPVP", [](auto cb) { API::EnterPVP("playercpu", "U2", 5, false, cb); },
       R"({"type":"playercpu","targetUID":"U2","isSimulate":false})"},
      {"EnterPVP", [](auto cb) { API::EnterPVP("playercpu", "U2", 5, true, cb); },
       R"({"type":"playercpu","targetUID":"U2","isSimulate":true,"castleID":5})"},
      {"GetGachaList", [](auto cb) { API::GetGachaList({}, cb); }, "{}"},
      {"GetGachaList", [](auto cb) { API::GetGachaList({3}, cb); }, R"({"gachaIDs":[3]})"},
      {"BuyGoods",
       [](auto cb) {
         // Buying several goods goes to the same endpoint as buying one, hence the name of this
         // case.
         API::BuyMultiGoods(1, {{{"id", 2}, {"quantity", 3}}}, cb);
       },
       R"({"shopID":1,"items":[{"id":2,"quantity":3}]})"},
      {"RetrieveTaskGift",
       [](auto cb) {
         API::RetrieveTaskGift({{"70001", {4}}}, cb);
       },
       R"({"retrieveList":{"70001":[4]}})"},
      {"GetFriendList", [](auto cb) { API::GetFriendList({"mylist"}, cb); },
       R"({"type":["mylist"]})"},
      {"UpdateChat",
       [](auto cb) { API::UpdateChat(ChatType::personal, ChatTag::all, "U2", "", cb); },
       R"({"talkID":0,"chatType":"personal","target":"U2","msg":"","tag":"all"})"},
      {"UpdateChat",
       [](auto cb) { API::UpdateChat(ChatType::global, ChatTag::update, "", "Hello", cb); },
       R"({"talkID":7,"chatType":"global","target":"","msg":"Hello","tag":"update"})"},
      {"SearchKnight",
       [](auto cb) { API::SearchKnight(nullptr, "", Mode::None, Policy::Free, cb); },
       R"({"knightUID":null,"name":"","policy":0})"},
      {"ChangeRecruitmentOfKnight",
       [](auto cb) { API::ChangeRecruitmentOfKnight({}, {}, "Soup at eight", cb); },
       R"({"knightUID":"K1"})"},
      {"GetCasinoResult",
       [](auto cb) {
         API::GetCasinoResult("dice", {{{"7", 1}}}, cb);
       },
       R"({"type":"dice"})"},
      {"GetCasinoResult", [](auto cb) { API::GetCasinoResult("Race", {}, cb); },
       R"({"type":"Race"})"},
      {"GetCasinoResult",
       [](auto cb) {
         // The cards staked are told for the race, but not for "dice" above, although both calls
         // pass some.
         API::GetCasinoResult("Race", {{{"10107", 1}}}, cb);
       },
       R"({"type":"Race","cardList":{"10107":1}})"},
  };
  for (const Case& test : cases) {
    // The response is not looked at, since what counts is the request as the server received it.
    // It may well be refused.
    Ask(test.call);
    Json told = server->Told(test.endpoint);
    // Members that accompany requests in general are taken out, so that the table lists just what
    // belongs to the request itself.
    for (const char* common : {"UID", "platform", "device_platform", "device_os", "game_version",
                               "system_language", "symbol", "token"}) {
      told.Remove(common);
    }
    // Compares the whole object, so a member too many fails just as a missing one does.
    EXPECT_EQ(told, Json::Parse(test.told)) << test.endpoint << " " << told.Write();
  }
}

// ---- Gachas behind items.

TEST_F(Playing, KeepsTheGachasOfItemsApart) {
  GachaRateInfo old{.gachaID = 9}, stale{.gachaID = 601};
  account.item_gachaRateList[9] = {old};
  // Two entries that the reply has to replace. If the six new ones were added to them, the check
  // below would find eight.
  account.item_gachaRateList[601] = {stale, stale};
  bool isSuccess = false;
  Ask([&](callback_sro cb) {
    API::GetGachaBoxList(
        [&, cb](ServerResponseObject& response, bool success) {
          isSuccess = success;
          cb(response);
        },
        {601});
  });
  EXPECT_TRUE(isSuccess);
  EXPECT_EQ(account.item_gachaList.size(), 1u);
  // The rates of box 9 were not asked for and have to stay as they were, and the ordinary gachas
  // checked last must not take in what belongs to items.
  EXPECT_EQ(account.item_gachaRateList[9].size(), 1u);
  EXPECT_EQ(account.item_gachaRateList[601].size(), 6u);
  EXPECT_TRUE(account.gachaList.empty());
}
