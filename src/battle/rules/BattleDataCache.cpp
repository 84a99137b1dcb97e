/*
 * Numbers each filling of the record, so that an older BattleHold cannot empty what a later one
 * has filled. The constructor takes the next number, clears the record and copies the plan into
 * it; the destructor clears it again only while its number is the latest. The team type is kept in
 * BattleContext::Main(), so filling the record changes that context too.
 */
#include "battle/rules/BattleDataCache.h"

#include "battle/rules/BattleContext.h"
#include "battle/rules/BattleReplayLog.h"
#include "core/Port.h"
#include "masterdata/skills/BattlePort.h"
#include "model/ClientData.h"

namespace {
const FillPort<BattlePort> filled([](BattlePort& port) {
  port.overwriteMap = []() -> std::optional<BattlePort::OverwriteMap> {
    if (!BattleDataCache::isOverwriteRes || !BattleDataCache::overwriteRes) return std::nullopt;
    const OverwriteMapResult& map = *BattleDataCache::overwriteRes;
    return BattlePort::OverwriteMap{map.areaID, map.mapData};
  };
});

// Counts the battles for which the record was filled.
int lastNumber = 0;
// The last one is entered or told to the server, and not only for show.
bool isNeeded = false;
}  // namespace

std::shared_ptr<BattleReplayLog> BattleDataCache::battleReplayLog =
    std::make_shared<BattleReplayLog>();

std::string BattleDataCache::type() {
  const std::string& type = BattleContext::Main().type;
  return type.empty() ? "normal" : type;
}
void BattleDataCache::SetType(std::string type) { BattleContext::Main().type = std::move(type); }

// Leaves `cardList`, `isLobbyMode` and `autoContinuousCounter` alone; BattleHold sets these
// itself.
void BattleDataCache::ClearSetting() {
  isEnteringBattle = false;
  areaID = questID = -1;
  SetType({});
  isOverwriteRes = false;
  overwriteRes.reset();
  teamID = 0;
  supporterUID.clear();
  enemyUID.clear();
  starType.clear();
  restPoint.clear();
  // A new log instead of an emptied one: whoever still holds the old pointer keeps the old
  // battle's log.
  battleReplayLog = std::make_shared<BattleReplayLog>();
  battleLog.clear();
  battleTime = 0;
  replayRawData.reset();
  battleMode = BATTLE_MODE::DEFAULT;
}

void BattleDataCache::ClearLastCache() {
  result = BATTLE_RESULT::NONE;
  lastType.clear();
  lastAreaID = lastQuestID = -1;
  lastBattleMode = BATTLE_MODE::DEFAULT;
  alreadyPassedBattleBeforEnter = false;
  cardList.clear();
}

// ---- From the plan to the battle

BattleHold::BattleHold(const BattlePlan& plan) : number_(++lastNumber) {
  using Cache = BattleDataCache;
  Cache::ClearSetting();
  Cache::areaID = plan.areaID;
  Cache::questID = plan.questID;
  Cache::SetType(plan.type);
  // Needs the type set just before, because without a team in the plan the team is looked up by
  // type().
  Cache::teamID = plan.teamID.value_or(ClientData::instance().GetTeamStatus(Cache::type()));
  Cache::supporterUID = plan.supporterUID;
  Cache::enemyUID = plan.enemyUID;
  Cache::isOverwriteRes = plan.sentMap != nullptr;
  Cache::overwriteRes = plan.sentMap;
  Cache::battleMode = plan.mode;
  Cache::autoContinuousCounter = plan.series;
  Cache::cardList = plan.cardList;
  Cache::isLobbyMode = plan.isLobbyMode;
  isNeeded = !plan.isLobbyMode;
}

BattleHold::~BattleHold() {
  if (!IsCurrent()) return;
  isNeeded = false;
  BattleDataCache::ClearSetting();
  BattleDataCache::isLobbyMode = false;
}

bool BattleHold::IsCurrent() const { return number_ == lastNumber; }

void BattleHold::Keep() {
  if (IsCurrent()) isNeeded = false;
  // Numbers begin at 1, so 0 is never current and the destructor will leave the record as it is.
  number_ = 0;
}

bool BattleHold::IsRecordFree() { return !isNeeded; }
