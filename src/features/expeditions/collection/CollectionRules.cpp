/*
 * Works out the souvenir rules from the master tables and the player's records, and holds no state
 * of its own. NewPlan builds the rows and gives the plan a way to price its steps from the refine
 * table; GetMissingMaterials starts from such a plan and adds up the remaining steps. The ability
 * curve, by contrast, only says what a level is worth. A gap in the tables gives 0, no cost or no
 * result, depending on the question.
 */
#include "features/expeditions/collection/CollectionRules.h"

#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "engine/Log.h"
#include "engine/values/Contains.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "masterdata/account/CurveAbilityData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/quests/ExpeditionAreaData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "model/ClientData.h"

namespace ExpeditionCollection {
namespace {
// Up to here ids stand for currencies.
constexpr int kLastCurrencyID = 1000;

int CurveType() {
  return ConfigIntData::GetInstance().GetConfig("2_lobby_expeditionCollection_curveAbilityType1");
}

// Indexes by the enum's value, so the stats must stand in the order of AbilityType.
const GrowthStat& StatOf(AbilityType type) { return GrowthStats()[static_cast<size_t>(type)]; }

RecordPtr<RefineInformation> StepOf(int refineType, AbilityType type, int level) {
  // Each stat has a refine type of its own, counted up from the expedition's: with a base of 200,
  // the stat of value 3 uses 203.
  return RefineData::GetInstance().GetDataInfo(refineType + static_cast<int>(type), level, false);
}

// Returns the empty value, so that a caller can log and give up in one statement.
std::nullopt_t Lacks(std::string_view table, int expeditionID, const std::string& more = {}) {
  LogWarning(Format("Cannot open expedition collection shop: missing {0} data. Expedition ID: {1}",
                    table, expeditionID) +
             more);
  return std::nullopt;
}

bool IsOpen(const ExpeditionInformation& expedition) {
  const auto area = ExpeditionAreaData::GetInstance().GetDataInfo(expedition.areaID);
  if (expedition.areaID < 1 || !area || !area->CanOpenArea()) return false;
  int areaID = -1, questID = -1;
  expedition.GetOneNoPassedID(nullptr, areaID, questID);
  // An expedition counts as open only when no unpassed quest was found, which shows in either id
  // still being -1.
  return areaID == -1 || questID == -1;
}
}  // namespace

double GetAbilityValue(int expeditionID, int level, AbilityType type) {
  const auto step = CurveAbilityData::GetInstance().GetDataInfo(CurveType(), expeditionID, level);
  return step ? StatOf(type).stat.Of(*step) : 0;
}

LevelPlan NewPlan(const ExpeditionInformation& expedition) {
  std::vector<LevelPlan::Row> rows;
  const int maxLevel = GetMaxLevel(expedition.id);
  for (AbilityType type : GetAbilityTypeListByExpedition(expedition)) {
    rows.push_back({type, GetAbilityLevel(expedition.id, type), maxLevel});
  }
  // The refine type is copied into the function, so the plan does not depend on the expedition's
  // record staying alive.
  return LevelPlan(
      std::move(rows), [refineType = expedition.refineType](AbilityType type, int level) {
        const auto step = StepOf(refineType, type, level);
        return step ? std::optional(LevelPlan::Cost{step->id_require1, step->amount_require1})
                    : std::nullopt;
      });
}

int64_t GetTotalLevel() {
  int64_t total = 0;
  for (const ExpeditionInformation& expedition : *ExpeditionData::GetInstance().GetTable()) {
    // A negative refine type marks an expedition without stats to raise, which must not swell the
    // total.
    if (expedition.refineType < 0) continue;
    total += GetMaxLevel(expedition.id) * std::ssize(GetAbilityTypeListByExpedition(expedition));
  }
  return total;
}

std::vector<int> GetOpenExpeditions(int group) {
  std::vector<int> ids;
  for (const auto& expedition : ExpeditionData::GetInstance().GetDataInfosByGroup(group)) {
    if (IsOpen(*expedition) && !Contains(ids, expedition->id)) ids.push_back(expedition->id);
  }
  return ids;
}

TaskData::Infos GetTasks(int expeditionID, int group) {
  TaskData::Infos tasks = TaskData::GetInstance().GetTaskDataInfos(TaskType::ExpeditionCollection);
  std::erase_if(tasks, [&](const auto& task) {
    const bool isOwn = task->condition == "ability" && task->condition2 == "expeditionCollection" &&
                       task->param1 == expeditionID && task->param2 == group;
    const auto progress = ClientData::instance().GetTaskProgress(task->id);
    // A task out of its time stays only while its progress can still be claimed; one without
    // progress then goes.
    return !isOwn || !(task->IsInTime(true) || (progress && task->CanReceived(progress.get(), -1)));
  });
  return tasks;
}

std::optional<std::map<int, int>> GetMissingMaterials(const ExpeditionInformation& expedition) {
  if (CurveAbilityData::GetInstance().GetDataInfos(CurveType(), expedition.id).empty()) {
    return Lacks("CurveAbility", expedition.id);
  }
  const LevelPlan plan = NewPlan(expedition);
  if (plan.Rows().empty()) return Lacks("ability Refine", expedition.id);
  // Summed as double, since many steps of one item could exceed an int; the result is brought back
  // into range at the end.
  std::map<int, double> needed;
  for (const LevelPlan::Row& row : plan.Rows()) {
    // The step at a level leads to the next one, so going from 3 to 5 takes the steps of 3 and 4,
    // and none is read for the top itself.
    for (int level = row.level; level < row.maxLevel; ++level) {
      const auto step = StepOf(expedition.refineType, row.type, level);
      if (!step) {
        return Lacks("Refine", expedition.id,
                     Format(", ability: {0}, level: {1}", StatOf(row.type).name, level));
      }
      for (const Stuff& cost : step->GetAllRequire()) {
        // Currencies are left out, so the result names only real items.
        if (cost.id > kLastCurrencyID && cost.amount > 0) needed[cost.id] += cost.amount;
      }
    }
  }
  std::map<int, int> missing;
  for (const auto& [id, amount] : needed) {
    // An item that is needed but already covered stays in the map with 0: needing 120 and owning
    // 150 gives 0, owning 100 gives 20.
    missing[id] = std::max(SaturatingCast<int>(amount - ClientData::instance().GetAmount(id)), 0);
  }
  return missing;
}

}  // namespace ExpeditionCollection
