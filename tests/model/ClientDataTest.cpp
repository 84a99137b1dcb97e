// The account's record: what it keeps on the device, what it tells others, and what a reset leaves.
#include "core/files/LocalFileHandler.h"
#include "core/scenes/EventNote.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/device/Device.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/quests/DefPointData.h"
#include "model/ModelTest.h"
#include "model/Ports.h"
#include "model/account/LocalDataCacheObject.h"
#include "model/account/UserInfoPrivate.h"
#include "model/features/Expedition.h"
#include "model/features/FarmingCraftingLog.h"

namespace {
using EventNote::EventName;
using ClientDataTest = ModelTest;

// Global, because the handler takes the function as a template argument and a plain function can't
// capture anything. The test sets it to 0 before it counts.
int itemEvents;
void CountItemEvent(const EventNote::IEventData*) { ++itemEvents; }
}  // namespace

TEST_F(ClientDataTest, ForgetAccountAndListenersOnReset) {
  itemEvents = 0;
  EventNote::EventNote::RegisterEvent(EventName::UpdateItem, EventNote::Handler<&CountItemEvent>());
  EventNote::EventNote::TriggerEvent(EventName::UpdateItem);
  account.myHints["shop"] = 3;
  account.localTotalCardBp = 900;

  ClientData::Reset();
  EventNote::EventNote::TriggerEvent(EventName::UpdateItem);
  // Only the trigger before the reset was counted; the second one found no listener.
  EXPECT_EQ(itemEvents, 1);
  EXPECT_TRUE(account.myHints.empty());
  EXPECT_EQ(account.localTotalCardBp, -1);
  // The reset empties the record in place, so references such as the fixture's account stay valid.
  EXPECT_EQ(&ClientData::instance(), &account);
}

TEST_F(ClientDataTest, RedrawOnlyWhatIsNewer) {
  // With no time recorded yet, the answer is yes. After 50 has been recorded, whoever shows the
  // state of 49 must redraw, and whoever shows that of 50 need not.
  EXPECT_TRUE(account.NeedUpdate("Card", 50));
  account.SetUpdateTime("Card", 50);
  EXPECT_TRUE(account.NeedUpdate("Card", 49));
  EXPECT_FALSE(account.NeedUpdate("Card", 50));
}

TEST_F(ClientDataTest, KeepIdentityEnciphered) {
  account.UpdateLocalDataCache("U1", "P1", "");
  EXPECT_EQ(account.myLocalDataCache->deviceID, Device::Current().ID());

  LocalFileHandler& files = LocalFileHandler::instance();
  // The flag of Load asks for deciphering. Read without it, the file must not show even the field
  // names; read with it, below, the same file parses back into the record.
  EXPECT_EQ(files.Load("userDataCache", false).find("publicID"), std::string::npos);
  LocalDataCacheObject kept;
  ASSERT_TRUE(ReadJson(files.Load("userDataCache", true), kept));
  EXPECT_EQ(kept.seqID, "U1");
  EXPECT_EQ(kept.publicID, "P1");
}

TEST_F(ClientDataTest, GiveTheirNamesToTexts) {
  // Without a profile the tag stays in the text as it is.
  EXPECT_EQ(MiscUtilities::RegText("<name>"), "<name>");
  account.myProfile = std::make_shared<UserInfo>();
  account.myProfile->name = "Rin";
  account.myProfilePrivate = std::make_shared<UserInfoPrivate>();
  account.myProfilePrivate->nickName["3"] = "Bee";
  // There is no nickname under "4", so the player's name takes its place.
  EXPECT_EQ(MiscUtilities::RegText("<name>, <nickname_3>, <nickname_4>"), "Rin, Bee, Rin");
  account.myProfilePrivate->eventName = "Captain";
  // An event name goes before the profile's name.
  EXPECT_EQ(MiscUtilities::RegText("<name>"), "Captain");
}

TEST_F(ClientDataTest, RememberChosenTeam) {
  EXPECT_EQ(account.GetTeamStatus("normal"), 0);
  account.UpdateTeam("normal", 3);
  ClientData::Reset();
  // The choice outlives the reset, so it can't be kept only in the record that the reset clears. A
  // type that was never chosen gives 0.
  EXPECT_EQ(account.GetTeamStatus("normal"), 3);
  EXPECT_EQ(account.GetTeamStatus("worldboss"), 0);
}

TEST_F(ClientDataTest, ChooseGuildSkill) {
  EXPECT_EQ(account.GetCurrentCombatGuildSkill(), 0);
  account.myProfile = std::make_shared<UserInfo>();
  account.myProfile->guildSkills = {7, 8};
  // Before anything is chosen, the first skill in the list counts.
  EXPECT_EQ(account.GetCurrentCombatGuildSkill(), 7);
  account.SetCurrentCombatGuildSkill(8);
  EXPECT_EQ(account.GetCurrentCombatGuildSkill(), 8);
  // Another player may not have learned it.
  UserInfo other;
  other.guildSkills = {5};
  // The choice of 8 is not among the other player's skills, so it falls back to the first of
  // theirs.
  EXPECT_EQ(account.GetCurrentCombatGuildSkill(&other), 5);
}

TEST_F(ClientDataTest, KeepNewestCraftingLogs) {
  // One log more than the 20 that are kept. New logs go to the front, so 21 leads, 1 has dropped
  // out and 2 is the last.
  for (int i = 1; i <= 21; ++i) {
    FarmingCraftingLog log;
    log.rewardList = {Stuff(i, 1)};
    account.AddFarmingCraftingLog(log);
  }
  ASSERT_EQ(account.farmingCraftingLogs.size(), 20u);
  EXPECT_EQ(account.farmingCraftingLogs.front().rewardList[0].id, 21);
  EXPECT_EQ(account.farmingCraftingLogs.back().rewardList[0].id, 2);
}

TEST_F(ClientDataTest, TakeExpeditionsOverInPlace) {
  account.UpdateExpeditionList(ReadList<Expedition>(R"([{"id": 1, "assetIDs": ["a", "b"]}])"));
  // Holds the record itself, not a copy. The update has to write into the existing object with the
  // same ID, or whoever holds it would go on showing old cards.
  auto held = account.myExpedition[0];
  account.UpdateExpeditionList(
      ReadList<Expedition>(R"([{"id": 2}, {"id": 1, "assetIDs": ["c"], "isStarted": true}])"), 77);
  EXPECT_EQ(account.myExpedition.size(), 2u);
  EXPECT_EQ(held->assetIDs, std::vector<std::string>{"c"});
  EXPECT_TRUE(held->isStarted);
  EXPECT_EQ(account.updateTime.Get("Expedition"), 77);
  // One that comes back as it is keeps its cards.
  account.UpdateExpeditionList(RecordList<Expedition>(account.myExpedition));
  // The list passed in is new, but its pointers lead to the very records being updated. Emptying
  // the target's cards before reading the source's would lose them.
  EXPECT_EQ(held->assetIDs.size(), 1u);
}

TEST_F(ClientDataTest, TellServerOfNewBattlePower) {
  std::vector<int> sent;
  MergeCallback answer;
  // Keeps the callback instead of calling it, so that the test decides when and what the server
  // answers.
  ModelPorts::Current().updateTotalCardBp = [&](int bp, MergeCallback done) {
    sent.push_back(bp);
    answer = std::move(done);
  };
  std::string shown;
  ModelPorts::Current().showMessage = [&](const std::string&, const std::string& message) {
    shown = message;
  };
  CardData::GetInstance().SetDataInfo(R"([{"id": 1, "hp": 100, "atk": 100}])");
  account.myProfile = std::make_shared<UserInfo>();

  // The end of a user data update is what sets off the sum. Without cards it sends nothing.
  auto refresh = [] { EventNote::EventNote::TriggerEvent(EventName::ProcessUpdateUserDataFinish); };
  refresh();
  EXPECT_TRUE(sent.empty());

  // Card 99 is not in the table; it must not keep the other card from being summed.
  account.myCards = ReadList<Card>(R"([{"id": 1, "assetID": "c1"}, {"id": 99, "assetID": "c2"}])");
  refresh();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_GT(sent[0], 0);
  refresh();
  // The sum is the same as the one already sent, so it isn't sent again.
  EXPECT_EQ(sent.size(), 1u);

  answer(true, -5, "closed");
  EXPECT_EQ(shown, "\nclosed");
  shown.clear();
  answer(true, -5, "60001 try later");
  // A failure whose text begins with this number is kept from the player, while the one above was
  // shown.
  EXPECT_EQ(shown, "");

  // Nobody needs to tell the server what it knows.
  account.myCards.push_back(std::make_shared<Card>("c3", 1, 0, 0, 0, 0));
  // The new card equals the first, so the sum doubles. The profile already has that value, and
  // only the local total changes.
  account.myProfile->totalCardBp = 2 * sent[0];
  refresh();
  EXPECT_EQ(account.localTotalCardBp, 2 * sent[0]);
  EXPECT_EQ(sent.size(), 1u);
}

TEST_F(ClientDataTest, SumManyCardsOverFrames) {
  CardData::GetInstance().SetDataInfo(R"([{"id": 1, "hp": 100, "atk": 100}])");
  account.myProfile = std::make_shared<UserInfo>();
  // 250 pointers to one card, enough that the sum does not finish within the call: the total is
  // still -1 right after it and appears as frames pass.
  account.myCards = CardList(250, std::make_shared<Card>("c", 1, 0, 0, 0, 0));
  account.CalculateTotalCardBp();
  EXPECT_EQ(account.localTotalCardBp, -1);
  EXPECT_TRUE(RunUntil([this] { return account.localTotalCardBp > 0; }));

  // The player has left meanwhile.
  account.CalculateTotalCardBp();
  // The reset has to stop the sum under way. Otherwise a later frame would write the total of the
  // previous player into the emptied account.
  ClientData::Reset();
  for (int frame = 0; frame < 5; ++frame) FrameLoop::Step(0.02f);
  EXPECT_EQ(account.localTotalCardBp, -1);
}
