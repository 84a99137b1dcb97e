// The end of a battle, on the lane or in turns: tells the server how it went, shows the result and
// leads back to the lobby or on into the next battle. The battle's controller calls
//
//   if (settlement->LeaveUnreported()) return;
//   BattleSettlement::RecordOutcome(result, map, turns);
//   BattleSettlement::RecordPoints(...);
//   settlement->Report(map, supporter);
#pragma once

#include <functional>
#include <memory>

#include "battle/rules/BattleDataCache.h"
#include "battle/session/NextBattle.h"
#include "engine/objects/ComponentType.h"
#include "engine/values/Signal.h"

class BattleUnitData;
class UIBattleRes;
struct BattleEnding;
struct BattleResult;
struct PlayerData;

class BattleSettlement : public Component {
 public:
  using Map = std::shared_ptr<const BattleMapInformation>;

  // Adds the unit to the points that will be reported.
  static void AddPoint(const BattleUnitData& unit);
  // Practice and memories are nothing to the server. True when it was one, and is over now.
  bool LeaveUnreported();
  // The result, and after a win the stars. `duration` counts as the map's conditions do, in ticks
  // or in turns.
  static void RecordOutcome(BATTLE_RESULT result, const BattleMapInformation& map, int duration);
  // `unitOf` answers the unit of each point as it is now; null for one that never came to fight.
  static void RecordPoints(const std::function<const BattleUnitData*(size_t point)>& unitOf);
  // Sends the record, and goes on from there. The supporter may be null.
  void Report(Map map, std::shared_ptr<const PlayerData> supporter);

  void BackToLobby();
  // The player has had enough of one quest after the other.
  void BackToLobbyNoMoreAutoNext();
  void SettleAutoNextCB();
  void SettleAutoAgainCB();
  // Another opponent of the arena, or the event's battle once more.
  void SettleAutoLoopCB();
  void SetBlackMaskActive(bool active);

  // The server has taken the report; the result is about to be shown.
  Signal<> onSettled;
  bool isEndingWhenBackLobby = false;
  // What is still to be shown on the way to the lobby. May be empty.
  std::function<Routine()> beforeLobby;
  // Left by a battle in turns; that of the lane is read from its playback.
  std::shared_ptr<const BattleEnding> ending;

  Ref<Object> resultPanelParent;
  // In place of a result screen that cannot be opened. These two and the mask may be missing.
  Ref<Object> winPanelObject, losePanelObject;
  Ref<Object> blackMaskObject;
  // Everyone on the field; hidden when a result lines the crew up itself. May be missing.
  Ref<Object> fighters;

 private:
  Routine Settle();
  bool MayResendAtOnce();
  Object* OpenResultPanel(bool isWin) const;
  void ShowResult(UIBattleRes& screen, std::shared_ptr<BattleResult> rewards);
  void GoOnTo(int questID);
  Routine GoOn(RoutineOf<NextBattle::Way> entry);

  Map map_;
  std::string supporterUID_;
  BattleDataCacheCopy cacheCopy;
  int apiRetryTimes = -1, apiRetryTimeMax = -1;
  // The player has chosen a way out, and later taps change nothing.
  bool isLeaving_ = false;

  FIELDS(BattleSettlement, Component, resultPanelParent, winPanelObject, losePanelObject,
         blackMaskObject, fighters)
  OPERATIONS(BattleSettlement, BackToLobby, BackToLobbyNoMoreAutoNext)
};
