/*
 * Carries a finished battle from its record in BattleDataCache to the next scene. The recorders
 * fill the cache first; Report then starts the Settle routine, which sends it, repeats the request
 * while no answer comes, and opens a result screen whose actions are the ways out. Those ways
 * share isLeaving_, so the first one taken wins, and they clear the cache's settings on leaving.
 * The result screen and the next quest therefore work from map_ and cacheCopy, both set in Report.
 */
#include "battle/session/BattleSettlement.h"

#include <utility>

#include "battle/rules/BattleUnitData.h"
#include "battle/session/ReplayCheck.h"
#include "battle/session/result/UIBattleRes.h"
#include "core/files/FileManager.h"
#include "core/scenes/MySceneManager.h"
#include "core/texts/Caption.h"
#include "engine/loop/Time.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Optional.h"
#include "lobby/BattleRequests.h"
#include "lobby/ScreenName.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/quests/DefPointData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/features/CampaignInfo.h"
#include "model/social/PlayerData.h"
#include "net/ServerAPI.h"

REGISTER_COMPONENT(BattleSettlement);

namespace {
using Cache = BattleDataCache;
using Error = ServerAPI::ERROR;
using Star = BattleMapInformation::StarCondition;

// The server judges the other kinds by the points.
bool IsStarMet(const BattleMapInformation& map, int index, int duration) {
  if (map.starType[index] == Star::Victory) return true;
  const std::vector<int>* limit = map.GetStarCondition(index);
  // The limit itself still counts: with 10, a duration of 10 earns the star and 11 does not. A
  // missing or empty limit earns none.
  return map.starType[index] == Star::PassedInTurns && limit && !limit->empty() &&
         duration <= limit->front();
}

// A win takes the map's own screen only if its name is complete, a defeat as soon as it has a
// bundle. An incomplete name for a defeat is passed on, and OpenResultPanel then uses the panel of
// the scene.
ScreenName ResultScreenOf(const BattleMapInformation& map, bool isWin) {
  if (isWin) {
    const ScreenName own{map.winResultPrefab_bundle, map.winResultPrefab_asset};
    return own.IsComplete() ? own : ScreenName::ByKey("x_btSettle");
  }
  const ScreenName own{map.loseResultPrefab_bundle, map.loseResultPrefab_asset};
  return own.bundle.empty() ? ScreenName::ByKey("x_btSettle_lose") : own;
}

bool IsArena(const std::string& type) { return type == "playercpu" || type == "player3v3"; }

// The name of those points when one more battle cannot be paid with them. The account hears only
// with its next refresh what the last one has cost.
std::string Lacked(std::string_view points, int last, int next) {
  if (points.empty() || next == 0) return {};
  const auto point = DefPointData::GetInstance().GetDataInfo(points);
  // The last cost is added because the account still shows it unpaid. With 15 points shown and two
  // battles of 10 each, 15 < 20 names the points as lacking; with 20 the answer is empty.
  return point && point->GetPointByInfo(nullptr) < last + next ? point->GetName() : "";
}

std::string LackedForQuest(const BattleMapInformation& last, int questID) {
  // An unknown quest lacks nothing here; GoOnTo turns that choice into the way to the lobby.
  const auto next = BattleMapData::GetInstance().GetDataInfo(last.areaID, questID);
  return next ? Lacked(UserInfo::AP_KEY, last.GetCost(), next->GetCost()) : "";
}

// Each bout costs one.
std::string LackedForBout(const std::string& type) {
  const ClientData& account = ClientData::instance();
  const auto event = IsArena(type) ? account.GetPVPInfo(type) : account.GetWBInfo(type);
  return event ? Lacked(event->defPointKey, 1, 1) : "";
}

// A free routine that holds a Ref, so that after the wait it can still ask whether the settlement
// exists.
Routine SwitchToLobby(Ref<BattleSettlement> battle) {
  if (const auto& returnToTool = ReplayCheckPort::Current().returnToTool) co_return returnToTool();
  if (battle->beforeLobby) co_await battle->beforeLobby();
  // Meanwhile the player may have left for the title.
  if (!battle) co_return;
  MySceneManager::SwitchScene(MySceneManager::Type::LOBBY);
}
}  // namespace

// ---- The record

void BattleSettlement::AddPoint(const BattleUnitData& unit) {
  // The place in this list is how RecordPoints finds the unit again: it asks for 0, 1, 2 and so on
  // in the order of these calls.
  Cache::restPoint.push_back({.id = unit.id,
                              .team = unit.Team,
                              .hp = unit.hp,
                              .maxHP = unit.maxHp,
                              .assetID = unit.assetID,
                              .wave = unit.wave_id,
                              .battle = unit.battle_id});
}

bool BattleSettlement::LeaveUnreported() {
  if (Cache::battleMode != BATTLE_MODE::PRACTICE && Cache::battleMode != BATTLE_MODE::MEMORY) {
    return false;
  }
  // Taken before BackToLobby, because that calls ClearSetting on the same cache.
  Cache::lastType = Cache::type();
  Cache::lastAreaID = Cache::areaID;
  Cache::lastQuestID = Cache::questID;
  Cache::lastBattleMode = Cache::battleMode;
  BackToLobby();
  return true;
}

void BattleSettlement::RecordOutcome(BATTLE_RESULT result, const BattleMapInformation& map,
                                     int duration) {
  Cache::result = result;
  if (result != BATTLE_RESULT::WIN) return;
  for (int i = 0; i < static_cast<int>(map.starType.size()); ++i) {
    // Stars are appended and the list is not emptied here, so a second call for the same win would
    // enter them twice.
    if (IsStarMet(map, i, duration)) Cache::starType.push_back(static_cast<int>(map.starType[i]));
  }
}

void BattleSettlement::RecordPoints(const std::function<const BattleUnitData*(size_t)>& unitOf) {
  for (size_t i = 0; i < Cache::restPoint.size(); ++i) {
    Cache::PointData& point = Cache::restPoint[i];
    const BattleUnitData* unit = unitOf(i);
    // A point without a unit is reported with no hp, in wave 0 and battle 0; its id, team, maxHP
    // and assetID stay as AddPoint wrote them.
    point.hp = unit ? int{unit->hp} : 0;
    point.wave = unit ? unit->wave_id : 0;
    point.battle = unit ? unit->battle_id : 0;
  }
}

// ---- The report

void BattleSettlement::Report(Map map, std::shared_ptr<const PlayerData> supporter) {
  map_ = std::move(map);
  supporterUID_ = supporter && supporter->profile ? supporter->profile->UID : "";
  cacheCopy = {};
  StartRoutine(Settle());
}

// Five times in a row, and not after the connection has failed.
bool BattleSettlement::MayResendAtOnce() {
  // Both counters start at -1. The first call passes and leaves 0 and 3, the next four find 0 to
  // 3, and the sixth finds 4 > 3 and refuses. An unanswered report makes the limit -1 with the
  // count at 0 or more, which refuses from then on.
  if (apiRetryTimes > apiRetryTimeMax) return false;
  ++apiRetryTimes;
  apiRetryTimeMax = 3;
  return true;
}

Routine BattleSettlement::Settle() {
  BattleRequests::Exit exit;
  for (;;) {
    exit = co_await BattleRequests::Report();
    Time::SetScale(1);
    if (exit.IsUnanswered()) {
      ++apiRetryTimes;
      apiRetryTimeMax = -1;
      // An unanswered report is sent again as soon as this returns, with no limit on the rounds.
      co_await ShowFailure(BattleRequests::kExit, exit);
    } else if (exit.errorCode != Error::WARNING || !MayResendAtOnce()) {
      break;
    }
  }
  // A dropped exit ends the routine at once, with no message, no result and no way to the lobby
  // from here.
  if (exit.isDropped) co_return;
  if (exit.errorCode < Error::BACK_LOBBY) co_await ShowFailure(BattleRequests::kExit, exit);
  if (!exit) co_return BackToLobby();

  isEndingWhenBackLobby = true;
  for (const std::string& collection : exit->updateList) {
    ServerAPI::UserDataAdditionUpdateList().push_back(collection);
  }
  const bool isWin = Cache::result == BATTLE_RESULT::WIN;
  Object* panel = OpenResultPanel(isWin);
  onSettled();
  // Only a win needs its rewards; a defeat may go on without them. The listeners of onSettled have
  // been called by now even if the way leads straight to the lobby.
  if (!panel || (isWin && !exit->finalRewards)) co_return BackToLobby();
  if (auto* screen = panel->Get<UIBattleRes>()) {
    // The lambda holds its own copy of the Ref and so does not depend on the settlement.
    screen->onCrewShown = [fighters = fighters] { SetShown(fighters, false); };
    ShowResult(*screen, exit->finalRewards);
  } else {
    panel->SetActive(true);
  }
}

Object* BattleSettlement::OpenResultPanel(bool isWin) const {
  const ScreenName name = ResultScreenOf(*map_, isWin);
  Object* opened = name.IsComplete() ? FileManager::OpenUI(name.bundle, name.asset,
                                                           resultPanelParent.Get(), false)
                                     : nullptr;
  // This may still be null, and Settle then goes to the lobby.
  return opened ? opened : (isWin ? winPanelObject : losePanelObject).Get();
}

void BattleSettlement::ShowResult(UIBattleRes& screen, std::shared_ptr<BattleResult> rewards) {
  auto action = [self = Ref(this)](void (BattleSettlement::*step)()) -> UIBattleRes::Action {
    return [self, step] { (*self.*step)(); };
  };
  const std::string title = "x_btSettle_winTitle_normal", teamType = map_->teamType();
  const auto members = ClientData::instance().GetTeam(cacheCopy.type, cacheCopy.teamID)->member;
  const auto back = action(&BattleSettlement::BackToLobby);
  const auto loop = action(&BattleSettlement::SettleAutoLoopCB);
  std::string lacked;
  // The order of the cases decides: a map with canAutoNext offers the following quest even if it
  // would fit a later case too.
  if (map_->canAutoNext) {
    screen.Initialize(title, rewards, members, action(&BattleSettlement::BackToLobbyNoMoreAutoNext),
                      action(&BattleSettlement::SettleAutoNextCB), false);
    lacked = LackedForQuest(*map_, map_->questID + 1);
  } else if (IsArena(cacheCopy.type)) {
    screen.Initialize(title, rewards, members, back, loop, false);
    lacked = LackedForBout(cacheCopy.type);
  } else if (teamType == "worldboss" || teamType == "raidboss") {
    screen.Initialize_PVE(title, rewards, members, back, loop);
    lacked = LackedForBout(teamType);
  } else if (map_->mapSpeedBattleType == BattleMapData::MapSpeedBattleType::AutoContinuous &&
             Cache::autoContinuousCounter >= 2) {
    // Counts down the series at each result. From 3, the first result leaves 2 and the second
    // leaves 1, both offering the same quest again; the third falls below 2 and offers only the
    // way back.
    --Cache::autoContinuousCounter;
    screen.Initialize(title, rewards, members, back, action(&BattleSettlement::SettleAutoAgainCB),
                      true);
    lacked = LackedForQuest(*map_, map_->questID);
  } else {
    screen.Initialize(title, rewards, members, back, false);
  }
  if (!lacked.empty()) screen.WithholdNext(Caption::Get("result_lacked", lacked));
}

// ---- The ways out

void BattleSettlement::BackToLobby() {
  // Reading and setting the flag in one step makes a second call end here, so the lobby is not
  // entered twice.
  if (std::exchange(isLeaving_, true)) return;
  Cache::ClearSetting();
  Time::SetScale(1);
  Cache::autoContinuousCounter = 0;
  ::StartRoutine(SwitchToLobby(this));
}

void BattleSettlement::BackToLobbyNoMoreAutoNext() {
  Cache::noMoreAutoNext = true;
  BackToLobby();
}

void BattleSettlement::SettleAutoNextCB() { GoOnTo(cacheCopy.questID + 1); }
void BattleSettlement::SettleAutoAgainCB() { GoOnTo(cacheCopy.questID); }

void BattleSettlement::GoOnTo(int questID) {
  // Stories are the lobby's to play.
  const auto quest = BattleMapData::GetInstance().GetDataInfo(cacheCopy.areaID, questID);
  // The id after the last quest finds nothing and ends in the lobby as well.
  if (!quest || quest->isPureStory) return BackToLobby();
  // Copied whole, so that type, area and team stay those of the finished battle and only the quest
  // changes.
  BattleDataCacheCopy next = cacheCopy;
  next.questID = questID;
  StartRoutine(GoOn(NextBattle::EnterQuest(next)));
}

void BattleSettlement::SettleAutoLoopCB() {
  const std::string& type = Cache::lastType;
  StartRoutine(GoOn(IsArena(type) ? NextBattle::EnterArena(type)
                                  : NextBattle::EnterCampaign(type, map_, supporterUID_)));
}

Routine BattleSettlement::GoOn(RoutineOf<NextBattle::Way> entry) {
  if (std::exchange(isLeaving_, true)) co_return;
  Cache::ClearSetting();
  SetBlackMaskActive(true);
  const NextBattle::Way way = co_await std::move(entry);
  if (way == NextBattle::Way::Battle) {
    MySceneManager::SwitchScene(MySceneManager::Type::BATTLE);
  } else if (way == NextBattle::Way::Lobby) {
    // The flag was set above, and BackToLobby would return at its own check if it were not lowered
    // first. A way that is neither battle nor lobby switches no scene here.
    isLeaving_ = false;
    BackToLobby();
  }
}

void BattleSettlement::SetBlackMaskActive(bool active) {
  if (blackMaskObject) blackMaskObject->SetActive(active);
}
