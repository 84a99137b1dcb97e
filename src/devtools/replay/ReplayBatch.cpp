/*
 * Fetches stored battles page by page, puts them one at a time into BattleDataCache, and gathers
 * failed checks for a final report. The caller begins the batch, then alternates between fetching
 * a page and taking its battles until no page is left, and reports last. Failures describe
 * whichever battle the cache holds at that moment. Requests are repeated, with pauses, until they
 * succeed.
 */
#include "devtools/replay/ReplayBatch.h"

#include <memory>
#include <utility>

#include "battle/session/BattleSetup.h"
#include "battle/session/ReplayCheck.h"
#include "core/time/RetryPause.h"
#include "devtools/ToolStart.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/objects/Scene.h"
#include "engine/values/Clock.h"
#include "engine/values/TextFormat.h"
#include "ui/framework/screens/Ask.h"

namespace {
using Cache = BattleDataCache;
constexpr Asking kQuietly{.covers = false, .showsFailure = false};

void WarnOfRetry(const std::string& request, const Outcome& outcome) {
  LogWarning(request + " API Failed, retry...");
  if (!outcome.errorRes.empty()) LogWarning(outcome.errorRes);
}
}  // namespace

ReplayBatch& ReplayBatch::Current() { return Singleton<ReplayBatch>(); }

void ReplayBatch::Begin(std::string toolScene) {
  *this = {};
  // The reset above would wipe anything set before it, so the start time follows it.
  StartTime = Clock::Now();
  ReplayCheckPort& port = ReplayCheckPort::Current();
  // Checks elsewhere reach the batch through these hooks. They look up the current batch at each
  // call, while the scene's name is moved into its hook, since the argument ends with this call.
  port.setCheckProblem = [](const std::string& problem) { Current().checkProblem = problem; };
  port.SaveFailedReplay = [] { Current().SaveFailedReplay(); };
  port.returnToTool = [scene = std::move(toolScene)] { SceneManager::Load(scene); };
}

RoutineOf<bool> ReplayBatch::CronJob_AutoBattleReplay() {
  // The pause is the loop's step, so it comes only after a failure. The query position has not
  // moved by then, and the same page is asked for again.
  for (RetryPause pause;; co_await pause.Next()) {
    const auto page = co_await AskFor<ReplayLog>(kQuietly, ServerAPI::QueryBattleReplay, "replay",
                                                 hasCompletedQueryCount, conditionKey);
    if (!page) {
      WarnOfRetry("QueryBattleReplay", page);
      continue;
    }
    // The closing answer is not stored, and the position stays at the last page.
    if (page->IsEnd()) co_return false;
    LogInfo(Format("尚未完成資料獲取：當前資料量 {0}", hasCompletedQueryCount));
    hasCompletedQueryCount = page->hasCompletedCount;
    conditionKey = page->conditionKey;
    battleLogs = std::move(page->BattleLogs);
    battleLogsIndex = 0;
    const int count = static_cast<int>(battleLogs.size());
    TotalBattleLogsCount += count;
    LogInfo(Format("查詢到 {0} 筆資料", count));
    co_return true;
  }
}

void ReplayBatch::WriteProgress() const {
  // After 50 finished battles a new page of 30 makes the total 80 with 30 left, which gives 50 /
  // 80.
  const int left = static_cast<int>(battleLogs.size()) - battleLogsIndex;
  LogInfo(Format("當前處理資料數：{0} / {1}", TotalBattleLogsCount - left, TotalBattleLogsCount));
}

bool ReplayBatch::TakeNext() {
  if (battleLogsIndex >= std::ssize(battleLogs)) return false;
  // The battle is moved out, which is fine because the index never goes back within a page.
  Take(std::move(battleLogs[battleLogsIndex++]));
  return true;
}

void ReplayBatch::Take(BattleLog stored) {
  // An earlier battle's problem must not be reported with this one.
  checkProblem.clear();
  Cache::ClearSetting();
  // Mode and battle are set after the clearing, so that it cannot undo them.
  Cache::battleMode = BATTLE_MODE::REPLAY;
  Cache::replayRawData = std::make_shared<BattleLog>(std::move(stored));
}

bool ReplayBatch::Rebuild(BattleSetup& setup) {
  const BattleSetup::Outcome outcome = setup.Prepare();
  if (outcome == BattleSetup::Outcome::Ready) return true;
  // A battle that is only a story has nothing to compute, so it is skipped without counting as a
  // failure.
  if (outcome == BattleSetup::Outcome::StoryOnly) return false;
  checkProblem = setup.problem;
  SaveFailedReplay();
  return false;
}

// Needs a battle in the cache. The problem text is the one set last since that battle was taken,
// and may be empty.
void ReplayBatch::SaveFailedReplay() {
  const BattleLog& stored = *Cache::replayRawData;
  CheckFailedList.push_back({.Uid = stored.UID,
                             .Type = stored.type,
                             .AreaID = stored.areaID,
                             .QuestID = stored.questID,
                             .RandomSeed = stored.randomSeed,
                             .Problem = checkProblem});
}

Routine ReplayBatch::Report() {
  LogInfo("驗證完畢!");
  // The first number counts failures, not battles: three differing skills in one battle add three.
  LogInfo(Format("{0} / {1} Data have CheckProblem", static_cast<int>(CheckFailedList.size()),
                 TotalBattleLogsCount));
  for (const ReplayCheckFailed& failure : CheckFailedList) LogInfo(WriteJson(failure));
  for (RetryPause pause;; co_await pause.Next()) {
    const auto saved =
        co_await AskFor<APIData::Response>(kQuietly, ServerAPI::SaveProblemReplay, CheckFailedList,
                                           TotalBattleLogsCount, GetSpendTime());
    // The program quits only once the server has accepted the list, so a failed request does not
    // lose it.
    if (saved) co_return ToolStart::Quit();
    WarnOfRetry("SaveProblemReplay", saved);
  }
}

std::string ReplayBatch::GetSpendTime() const {
  const TimeSpan spent = Clock::Now() - StartTime;
  // Hours are not cut at a day: 1 day and 2 hours are written as 26.
  return Format("{0}小時{1}分{2}秒", static_cast<int>(spent.TotalHours()), spent.Minutes(),
                spent.Seconds());
}
