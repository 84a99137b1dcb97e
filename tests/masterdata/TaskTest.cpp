/*
 * Checks which tasks and task groups are listed at a given time, which rewards they give, when
 * these can be taken and how a task is put into words. Tables are loaded into the data singletons
 * from JSON, while progress, qualifications and event times come from TaskProgress and
 * AccountPort. Descriptions draw on captions and on the area, map and expedition tables, so these
 * have to be loaded before GetInfo is called.
 */
#include "core/CoreTest.h"
#include "masterdata/AccountPort.h"
#include "masterdata/TaskProgress.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/items/GiftLines.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "masterdata/quests/TaskData.h"
#include "masterdata/quests/TaskGroupData.h"

namespace {
class TaskTest : public CoreTest {
 protected:
  template <typename Infos>
  static std::vector<int> IDs(const Infos& infos) {
    // Keeps the order of the list, so the comparisons below check the sorting as well as the
    // selection.
    std::vector<int> ids;
    for (const auto& info : infos) ids.push_back(info->id);
    return ids;
  }
};
}  // namespace

TEST_F(TaskTest, AreListedUntilTheirViewEnds) {
  TaskData& tasks = TaskData::GetInstance();
  tasks.SetDataInfo(R"([
    {"id": 1, "type": "weekly", "dateBegin": "2024/4/1", "dateEnd": "2024/4/2",
     "viewDateEnd": "2024/4/9", "groupID": 5},
    {"id": 2, "type": "weekly", "dateBegin": "2024/4/1", "dateEnd": "2024/4/2"},
    {"id": 3, "type": "weekly", "weekdays": [0], "hourBegin": 1, "hourEnd": 2, "qualification": 4},
    {"id": 4, "type": "card", "condition": "cardlimitbreak", "param1": 1001, "param5": 6,
     "dateBegin": "2020/4/1", "dateEnd": "2020/4/2"},
    {"id": 5, "type": "library", "cardID": 1001}, {"id": 6, "type": "Weekly"}])");
  // Task 1 is over but stays listed until its viewDateEnd, while task 2 has no such date and drops
  // out. The hours of task 3 do not hide it. Task 6 is missing because its type is written with a
  // capital letter.
  EXPECT_EQ(IDs(tasks.GetTaskDataInfos(TaskType::Weekly)), (std::vector<int>{1, 3}));
  EXPECT_FALSE(tasks.GetTaskDataInfo(1)->IsInTime());
  // The result follows the table and not the order asked for, and leaves out task 2, which is
  // over.
  EXPECT_EQ(IDs(tasks.GetTaskDataInfos(std::vector<int>{6, 2, 1})), (std::vector<int>{1, 6}));
  EXPECT_EQ(IDs(tasks.GetTaskDataInfosByGroup(5)), std::vector<int>{1});
  EXPECT_EQ(IDs(tasks.GetTaskDataInfosByQualify(4)), std::vector<int>{3});
  EXPECT_EQ(IDs(tasks.GetLibraryTaskDataInfos(1001)), std::vector<int>{5});
  // Task 4 ended in 2020 and is found all the same: this lookup by card does not go by dates.
  EXPECT_EQ(IDs(tasks.GetTaskDataInfoByCard("cardlimitbreak", 1001, 6)), std::vector<int>{4});
  // A type that is not recognised, here for its capital letter, ends up as Daily.
  EXPECT_EQ(tasks.GetTaskDataInfo(6)->taskType, TaskType::Daily);
  EXPECT_EQ(tasks.GetTaskDataInfo(7), nullptr);
  EXPECT_EQ(Logged("Missing Task Infomation: 7"), 1);
}

TEST_F(TaskTest, ASingleRewardNeedsNoNumber) {
  TaskData& tasks = TaskData::GetInstance();
  tasks.SetDataInfo(R"([{"id": 1, "gift_id": 30, "gift_amount": 2, "gift_rare": 3},
    {"id": 2, "gift_size": 2, "gift_id_1": 31, "gift_amount_1": 1, "gift_id_2": 32,
     "gift_amount_2": 5, "gift_id": 30, "gift_amount": 2},
    {"id": 3, "gift_id_1": 31}])");
  // gift_size decides which fields are read. Without it the plain gift_id counts as the only
  // reward, as in task 1. With a size of 2 the numbered fields count and the plain ones are passed
  // over, as in task 2. Task 3 has a numbered field but no size, and so gives nothing.
  auto gifts = [&tasks](int id) {
    auto task = tasks.GetTaskDataInfo(id);
    return GetGifts(*task, task->gift_size, "gift_", "_{0}");
  };
  // ASSERT and not EXPECT, since the next lines index into the list and must not run if it is
  // empty.
  ASSERT_EQ(gifts(1).size(), 1u);
  EXPECT_EQ(gifts(1)[0].id, 30);
  EXPECT_EQ(gifts(1)[0].rare, 3);
  ASSERT_EQ(gifts(2).size(), 2u);
  EXPECT_EQ(gifts(2)[1].id, 32);
  EXPECT_TRUE(gifts(3).empty());
}

TEST_F(TaskTest, RewardsCanBeTakenOnceTheCountIsReached) {
  TaskInformation task;
  task.amount = 3;
  TaskProgress progress;
  progress.count = 3;
  // An index passed to CanReceived picks an entry here in place of the total count. Against an
  // amount of 3, entry 0 with 2 is too low and entry 1 with 4 is enough.
  progress.countLog = {{"0", 2}, {"1", 4}};
  EXPECT_FALSE(task.CanReceived(nullptr));
  EXPECT_TRUE(task.CanReceived(&progress));
  progress.received = true;
  EXPECT_FALSE(task.CanReceived(&progress));
  EXPECT_FALSE(task.CanReceived(&progress, 0));
  // The received flag blocks the reward for the total count but not the one for a single entry.
  EXPECT_TRUE(task.CanReceived(&progress, 1));
  task.qualification = 5;
  // A qualification that the account does not hold blocks a reward whose count has been reached.
  EXPECT_FALSE(task.CanReceived(&progress, 1));
  AccountPort::Current().hasQualify = [](int id) { return id == 5; };
  EXPECT_TRUE(task.CanReceived(&progress, 1));
}

TEST_F(TaskTest, SayWhatHasToBeDone) {
  // The caption's key is put together from the condition and the parameters that are set, with
  // variants for special cases: "_x" when battle has no parameters, "_-1" when pArray1 holds a
  // single area, and "overwrite", which replaces the whole text.
  UseCaptions(R"json({
    "2_lobby_task_condi_weekly_prefix": {"en": "This week: "},
    "2_lobby_task_condi_card_overwrite_gacha": {"en": "draw her"},
    "2_lobby_task_condi_battle": {"en": "Win {battle} {amount} times"},
    "2_lobby_task_condi_battle_param1": {"en": "{0} quests"},
    "2_lobby_task_condi_battle_pArray1": {"en": "in some areas"},
    "2_lobby_task_condi_battle_pArray1_-1": {"en": "in {0}"},
    "2_lobby_task_condi_battle_pArray1_pArray2": {"en": "{0}: {1}"},
    "2_lobby_task_condi_battle_x": {"en": "quests"},
    "ui_area_category_101": {"en": "story"},
    "2_lobby_task_condi_equipenhance_armour_param2_param5": {"en": "{deploy} to +{param5}"},
    "2_lobby_task_condi_deploy_param2": {"en": "pieces of rarity {param2}"},
    "2_lobby_task_condi_login_condition2": {"en": "Log in {condition2}"},
    "noon": {"en": "at noon"},
    "2_lobby_task_condi_expedition_done": {"en": "Finish {expedition#pArray1}"}})json");
  BattleAreaData::GetInstance().SetDataInfo(
      R"([{"id": 3, "name": {"en": "Hills"}, "mapName": "hills"}])");
  // Area 3 leads here through its mapName, so the name of the table has to match it. The content
  // is enciphered because tables in LocalDatabase are expected that way.
  LocalDatabase::AddTable(
      "Map/hills.json", Encipher(R"([{"areaID": 3, "questID": 1, "questName": {"en": "Dawn"}}])"));
  ExpeditionData::GetInstance().SetDataInfo(
      R"([{"id": 3, "name": {"en": "Reef"}}, {"id": 4, "name": {"en": "Marsh"}}])");

  // A task's own info wins over the captions and gets no prefix, as the first row shows. param5 is
  // counted from zero, so 9 reads as +10. A condition2 with "#" names a caption and one with "@"
  // carries its own translations; if those cannot be parsed, the raw text stays. Expedition 9 is
  // unknown and is left out of the list.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"info": {"en": "Smile {amount} times"}, "type": "weekly", "amount": 2})",
       "Smile 2 times"},
      {R"({"type": "weekly", "condition": "battle", "amount": 3, "param1": 101})",
       "This week: Win story quests 3 times"},
      {R"({"condition": "battle", "amount": 1, "pArray1": [3]})", "Win in Hills 1 times"},
      {R"({"condition": "battle", "pArray1": [3], "pArray2": [1]})", "Win Hills: Dawn 0 times"},
      {R"({"condition": "battle", "pArray1": [3, 4]})", "Win in some areas 0 times"},
      {R"({"condition": "battle"})", "Win quests 0 times"},
      {R"({"type": "card", "condition": "gacha", "param5": 1})", "draw her"},
      {R"({"condition": "equipenhance", "condition2": "armour", "param2": 4, "param5": 9})",
       " to +10"},
      {R"({"info": {"en": "{deploy}"}, "param2": 4, "param4": 0})", "pieces of rarity 4"},
      {R"({"condition": "login", "condition2": "#noon"})", "Log in at noon"},
      {R"({"condition": "login", "condition2": "@{\"en\": \"early\"}"})", "Log in early"},
      {R"({"condition": "login", "condition2": "@{early"})", "Log in @{early"},
      {R"({"condition": "expedition", "condition2": "done", "pArray1": [3, 9, 4]})",
       "Finish Reef, Marsh"}};
  for (const auto& [json, text] : cases) {
    TaskInformation task;
    ASSERT_TRUE(ReadJson(json, task)) << json;
    EXPECT_EQ(task.GetInfo(), text) << json;
  }
  // Only the row with the broken "@{early" may log this; the well-formed one must stay silent.
  EXPECT_EQ(Logged("Invalid condition2 format"), 1);
}

TEST_F(TaskTest, GroupsCloseAfterAnEvent) {
  TaskGroupData& groups = TaskGroupData::GetInstance();
  groups.SetDataInfo(R"([{"id": 1}, {"id": 2, "invisible": true},
    {"id": 3, "hourBegin": 1, "hourEnd": 2},
    {"id": 4, "dateBegin": "2024/4/1", "closeAfterTriggerMins": 60,
     "flagTime": {"type": "Account", "level": 5}}])");
  // Group 2 is invisible, group 3 is outside its hours, and group 4 waits for its event although
  // its dateBegin has passed.
  EXPECT_EQ(IDs(groups.GetDataInfos_active()), std::vector<int>{1});

  DateTime event = DateTime(2024, 4, 3, 19, 30);
  // Captures event by reference, so assigning to it below changes the answer without setting the
  // port again.
  AccountPort::Current().flagEventTime = [&event](const FlagTime& flag) {
    return flag.level == 5 ? event : DateTime();
  };
  // The event at 19:30 keeps group 4 open for 60 minutes, until 20:30. Moved to 18:30 it ends at
  // 19:30, which is already past on the test's clock.
  EXPECT_EQ(IDs(groups.GetDataInfos_active()), (std::vector<int>{1, 4}));
  EXPECT_TRUE(groups.GetDataInfo(4)->IsInTime());
  event = DateTime(2024, 4, 3, 18, 30);
  EXPECT_EQ(IDs(groups.GetDataInfos_active()), std::vector<int>{1});
  EXPECT_FALSE(groups.GetDataInfo(4)->IsInTime());
  // The end is worked out from the event on each call; a stored one would still say 20:30.
  EXPECT_EQ(groups.GetDataInfo(4)->time().GetEndTime(), DateTime(2024, 4, 3, 19, 30));
  // Before the first day of the calendar as far as the clock's zone is concerned.
  event = DateTime::MinValue;
  EXPECT_TRUE(groups.GetDataInfo(4)->time().IsExpiredTime(DateTime(2024, 4, 3)));
}
