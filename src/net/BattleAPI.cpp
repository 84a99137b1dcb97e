#include "net/BattleAPI.h"

#include <optional>

#include "battle/rules/BattleReplayLog.h"
#include "core/files/GZip.h"
#include "engine/Singleton.h"
#include "engine/loop/Time.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "net/ServerAPI.h"
#include "net/ServerUtil.h"

namespace ServerAPI {
namespace {
using Cache = BattleDataCache;

RecordPtr<BattleMapInformation> FindQuest() {
  auto area = BattleAreaData::GetInstance().GetDataInfo(Cache::areaID);
  return BattleMapData::GetInstance().GetDataInfo(Cache::areaID, Cache::questID, area.get());
}

// ---- The report of a battle. Packing it uses up the lists that it is made of, so it is packed
// once, however often it is sent.

struct Report {
  // Which battle it tells of; held, so that no other one can have the same address.
  std::shared_ptr<BattleReplayLog> battle;
  std::optional<RequestParameters> parameters;
  // By which the server knows the report again when it comes once more, because the answer was lost
  // on the way. 0 after an answer: whatever is sent then is meant anew.
  int token = 0;
};
Report& LastReport() { return Singleton<Report>(); }

template <typename Record>
void MoveToTexts(std::vector<Record>& records, std::vector<std::string>& texts, bool isWanted) {
  if (isWanted) {
    for (const Record& record : records) texts.push_back(record.ToDBString());
  }
  records.clear();
}

std::string PackReplay(BattleReplayLog& log) {
  auto quest = FindQuest();
  bool isDetailed = quest && quest->saveDetailBattleLog;
  log.rbattleUltLogStrings.clear();
  MoveToTexts(log.rbattleUltEffects, log.rbattleUltEffectStrings, isDetailed);
  MoveToTexts(log.rbattleUltLogs, log.rbattleUltLogStrings, isDetailed);
  log.rbattleCommands.clear();
  Cache::battleLog.clear();
  return log.Pack();
}

RequestParameters PackReport() {
  RequestParameters report;
  report.Add("areaID", Cache::areaID);
  report.Add("questID", Cache::questID);
  report.Add("type", Cache::type());
  report.Add("result", Cache::result);
  report.Add("starCondition", Cache::starType);
  report.Add("battleReplayLog", Cache::battleReplayLog ? PackReplay(*Cache::battleReplayLog)
                                                       : GZip::CompressString("null"));
  report.Add("battleLog", GZip::CompressString(Cache::battleLog));
  report.Add("battleTime", Cache::battleTime);
  report.Add("battleTurn", Cache::battleTurn);
  report.Add("restPoint", Cache::restPoint);
  return report;
}

RequestParameters TakeReport() {
  Report& last = LastReport();
  bool isSame = last.parameters && last.battle == Cache::battleReplayLog;
  if (!isSame) last = {Cache::battleReplayLog, PackReport()};
  if (last.token == 0) last.token = ServerUtil::GenToken();
  RequestParameters report = *last.parameters;
  report.Add("token", last.token);
  return report;
}
}  // namespace

bool EnterBattle(callback_sro cb) {
  constexpr Request<int, int, std::string, int, std::string> kRequest{
      "EnterBattle", {"areaID", "questID", "type", "teamID", "supporterUID"}, kBusy};
  if (IsDoingAPI()) return false;
  LastReport() = {};
  if (auto quest = FindQuest()) Cache::alreadyPassedBattleBeforEnter = quest->IsPassedThisQuest();
  return kRequest(Cache::areaID, Cache::questID, Cache::type(), Cache::teamID, Cache::supporterUID,
                  std::move(cb));
}

bool ExitBattle(callback_sro cb) {
  constexpr RequestKind kKind{
      .endpoint = "ExitBattle", .lock = kBusy, .tell = Tell::Always, .leavesDoubt = false};
  if (IsDoingAPI()) return false;
  RequestParameters report = TakeReport();
  Cache::lastType = Cache::type();
  Cache::lastAreaID = Cache::areaID;
  Cache::lastQuestID = Cache::questID;
  return Send(kKind, std::move(report), [cb = std::move(cb)](ServerResponseObject& response) {
    if (response.IsDuplicateLogin || response.IsPassDay) {
      Time::SetScale(1);
      Cache::ClearSetting();
      return;
    }
    bool isAnswered = !response.HasNoReply() && !response.Result.empty();
    if (isAnswered) LastReport().token = 0;
    if (cb) cb(response);
  });
}

}  // namespace ServerAPI
