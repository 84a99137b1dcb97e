// Which tasks are listed, in which order, and where they lead.
#include <gtest/gtest.h>

#include "features/events/tasks/TaskCommands.h"
#include "features/events/tasks/TaskRules.h"
#include "masterdata/TaskProgress.h"
#include "model/ClientData.h"
#include "player/PlayerInLobby.h"

namespace {

struct TaskRules : testing::Test {
  // Replaces the task table and the progress that the player brought along. A failed assertion
  // here ends only this helper, so the test itself would run on.
  void Given(const char* table, const char* progress) {
    TaskData::GetInstance().SetDataInfo(table);
    ClientData::instance().myTask.clear();
    ASSERT_TRUE(ReadJson(progress, ClientData::instance().myTask));
  }
  // Turns the sorted rows into text, "3 " for a plain row and "1/4 " for log entry 4 of task 1, so
  // that a whole list is compared at once.
  static std::string Listed(const TaskQuery& query, const TaskOrder& order = {}) {
    TaskEntries rows = ListTasks(query).rows;
    SortTasks(rows, order);
    std::string text;
    for (const TaskEntry& row : rows) {
      text += std::to_string(row.task->id);
      text += row.countLogIndex < 0 ? " " : "/" + std::to_string(row.countLogIndex) + " ";
    }
    return text;
  }

  PlayerInLobby player;
};

TEST_F(TaskRules, ListsFilterAndOrder) {
  Given(R"([
    {"id": 1, "order": 1, "amount": 2, "retrieveComplete": -1},
    {"id": 2, "order": 2, "amount": 2}, {"id": 3, "order": 3, "amount": 2},
    {"id": 4, "order": 4, "amount": 2, "groupID": -1},
    {"id": 5, "amount": 2, "invisible": true}, {"id": 6, "amount": 2, "preTask": 2},
    {"id": 7, "order": 7, "amount": 2, "preTask": 1},
    {"id": 8, "amount": 2, "type": "noLimit"}])",
        R"([{"id": 1, "count": 2, "received": true, "countLog": {"9": 1, "4": 0, "5": 2, "x": 0}},
    {"id": 2, "count": 1}, {"id": 3, "count": 2}, {"id": 8, "count": 2, "received": true}])");
  // Task 3 can be claimed and leads; 2, 4 and 7 are unfinished and follow by order; 1 is already
  // received and comes last. 5 is invisible, and 6 waits for task 2.
  EXPECT_EQ(Listed({}), "3 2 4 7 1 ");
  EXPECT_EQ(Listed({.hasGroupBlock = true}), "3 2 7 1 ");
  // Only the order inside a state is reversed; the claimable task still comes first and the
  // received one last.
  EXPECT_EQ(Listed({}, {.ascending = false, .prefixAscending = false}), "3 7 4 2 1 ");
  EXPECT_EQ(Listed({}, {.ignoresClaimState = true}), "1 2 3 4 7 ");
  // One row for each log entry short of the amount of 2, by number: 4 and 9. Entry 5 is full, and
  // "x" is no number.
  EXPECT_EQ(Listed({.tab = TaskType::Retrieve}), "1/4 1/9 ");
  EXPECT_EQ(Listed({.tab = TaskType::NoLimit}), "");
  EXPECT_EQ(Listed({.tab = TaskType::Weekly, .taskIDs = {2, 5}}), "2 ");
}

TEST_F(TaskRules, AStageFillsFromWhereTheOneBeforeEnded) {
  Given(R"([{"id": 1, "amount": 20}, {"id": 2, "amount": 60, "combineProgressTask": 1}])",
        R"([{"id": 1, "count": 30}])");
  const auto stage = TaskData::GetInstance().Find(2);
  // The stage runs from 20 to 60, so a count of 30 is 10 of 40, a quarter; 90 would be 70 of 40
  // and is held at 1.
  EXPECT_FLOAT_EQ(ProgressShare(*stage, 30), 0.25f);
  EXPECT_FLOAT_EQ(ProgressShare(*stage, 90), 1);
}

TEST_F(TaskRules, ConditionsLeadSomewhere) {
  using enum CommandType;
  struct Case {
    const char* task;
    CommandType type;
    int param1 = -1, param2 = -1;
  };
  // An array's first element is the one passed on, and it goes before the single parameter: the
  // shop task opens 3, not 2. Parameters that are not passed on stay at -1.
  const Case cases[] = {
      {R"("condition": "login")", NONE},
      {R"("condition": "battle")", QUEST},
      {R"("condition": "battle", "pArray1": [90001], "pArray2": [16, 17])", QUEST, 90001, 16},
      {R"("condition": "battle", "param1": 102)", CHARACTER_CARD},
      {R"("condition": "expedition", "condition2": "isEternal", "param1": 7)", EXPEDITION, 7},
      {R"("condition": "expedition", "condition2": "isntEternal", "param1": 7)", EXPEDITION},
      {R"("condition": "cardenhance", "param1": 10102)", CARD_PROFILE, 10102},
      {R"("condition": "cardlimitbreak", "param1": 4)", CHARACTER_CARD},
      {R"("condition": "shop", "pArray1": [3], "param1": 2)", SHOP, 3},
      {R"("condition": "ability", "condition2": "other")", NONE},
      {R"("condition": "changestuff", "condition2": "item")", NONE},
      {R"("condition": "changestuff", "condition2": "item", "param1": 9, "amount": 4)",
       SPEED_ACCESS, 9, 4},
      {R"("condition": "changestuff", "condition2": "item", "param2": 5, "param3": 106)", CRAFTING},
  };
  for (const Case& test : cases) {
    TaskInformation task;
    ASSERT_TRUE(ReadJson("{" + std::string(test.task) + "}", task));
    const CommandData command = CommandOf(task).value_or(CommandData());
    EXPECT_EQ(std::tie(command.type, command.param1, command.param2),
              std::tie(test.type, test.param1, test.param2))
        << test.task;
  }
}

}  // namespace
