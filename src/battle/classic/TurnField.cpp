/*
 * Makes the battle's own units, brings them on and off the field by wave or by sub-battle, and
 * answers who lives, who fights and who acts first. The constructor only fills the lists; Begin
 * lets the first group in, and the two BringInNext methods let in the later ones.
 * OriginListUnitData owns the units and keeps their built order, while ListUnitData points to the
 * same units and may be sorted anew. Finish and FinishReplay mark the battle as decided, tell the
 * host and then wait without end.
 */
#include "battle/classic/TurnField.h"

#include <algorithm>
#include <limits>
#include <map>
#include <string>

#include "engine/values/StableSort.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "masterdata/skills/BuffData.h"
#include "ui/display/audio/SystemSFX.h"

namespace {
// A negative wave counts as the first one.
int WaveOf(const TurnUnit& unit) { return std::max(0, unit.wave_id); }
bool IsOf(const TurnUnit& unit, int team) { return unit.IsAlly() == (team == TurnUnit::kAllies); }
// A condition that is never met: a routine that awaits it stays suspended, so its caller does not
// go on.
Until ForEver() {
  return Until([] { return false; });
}
}  // namespace

TurnField::TurnField(Map quest, const std::vector<std::shared_ptr<BattleUnitData>>& units,
                     TurnBaseBattleUIBase& ui, TurnBattleHost& host)
    : map(std::move(quest)),
      ui(ui),
      host(host),
      random(BattleContext::Main().random),
      buffs(BattleContext::Main().buffs),
      log(BattleDataCache::battleLog, ui),
      IsGVG(map->IsGvGBattle()) {
  buffs.CountInTurns();
  for (const auto& data : units) {
    // Copied to the heap, so the plain pointers in ListUnitData hold while the owning vector
    // grows.
    TurnUnit& unit = *OriginListUnitData.emplace_back(std::make_shared<TurnUnit>(*data));
    ListUnitData.push_back(&unit);
    int& lastWave = unit.IsAlly() ? MaxAllyWave : MaxEnemyWave;
    // With sub-battles both last waves stay 0, and so IsNextWaveDue is false for either side.
    if (!IsGVG) lastWave = std::max(lastWave, unit.wave_id);
  }
  NameCommands();
  if (IsGVG) {
    CurrentGVGIndex = 0;
    GVGResultState.resize(map->BattleCount());
  }
}

// A card may stand on several points, and each of them has commands of its own.
void TurnField::NameCommands() {
  std::map<std::string, int> uses;
  for (TurnUnit* unit : ListUnitData) {
    const int use = ++uses[unit->assetID];
    // Three units with the asset id a7 become "a7", "a7#2" and "a7#3". The numbers follow the
    // built order, so a replay must build its units in the same order to find their commands.
    unit->commandKey = use == 1 ? unit->assetID : unit->assetID + "#" + std::to_string(use);
  }
}

// ---- Who is there

void TurnField::Begin() {
  if (IsGVG) {
    EnterGVGBattle();
  } else {
    for (const auto& unit : OriginListUnitData) {
      if (WaveOf(*unit) == 0) Enter(unit);
    }
  }
  // Only units on the field are linked, so this has to follow their entry. Units of later waves
  // are not linked.
  LinkHosts();
}

void TurnField::LinkHosts() {
  const auto findEnemy = [this](auto test) -> TurnUnit* {
    for (TurnUnit* unit : ListUnitData) {
      if (unit->isOnField && !unit->IsAlly() && test(*unit)) return unit;
    }
    return nullptr;
  };
  for (const BattleMapPoint& point : map->pointObject) {
    if (point.type != BattleMapPoint::PointType::Enemy) continue;
    // The same card may stand on several points, so the summoned unit is matched by its place too.
    // Its summoner is known by id alone, and the first match in the list is taken.
    TurnUnit* summon = findEnemy([&](const TurnUnit& unit) {
      return unit.id == point.id && unit.x == point.x && unit.y == point.y;
    });
    TurnUnit* summoner = findEnemy([&](const TurnUnit& unit) { return unit.id == point.host; });
    if (summon && summoner) summon->HostTarget = summoner;
  }
}

void TurnField::Enter(const std::shared_ptr<TurnUnit>& unit) {
  unit->isOnField = true;
  host.OnUnitEntered(*unit);
  ui.AddUnit(unit);
}

void TurnField::Leave(TurnUnit& unit) {
  // The flag is cleared and tested in one step, so the screen is told just once however often a
  // unit is sent away.
  if (std::exchange(unit.isOnField, false)) ui.RemoveUnit(unit);
}

bool TurnField::IsNextWaveDue(int team) const {
  const bool allies = team == TurnUnit::kAllies;
  const int wave = allies ? CurrentAllyWave : CurrentEnemyWave;
  // The last wave has no successor. A wave without units counts as beaten: with units in waves 0
  // and 2 only, wave 1 is passed as soon as it is asked about.
  return wave < (allies ? MaxAllyWave : MaxEnemyWave) &&
         std::ranges::none_of(ListUnitData, [&](const TurnUnit* unit) {
           return IsOf(*unit, team) && WaveOf(*unit) == wave && unit->IsLiving();
         });
}

void TurnField::BringInNextWave(int team) {
  const bool allies = team == TurnUnit::kAllies;
  const int wave = ++(allies ? CurrentAllyWave : CurrentEnemyWave);
  for (TurnUnit* unit : ListUnitData) {
    // Fallen allies make room for the new wave, while fallen enemies are not removed here.
    if (allies && unit->IsAlly() && !unit->IsLiving()) Leave(*unit);
  }
  for (const auto& unit : OriginListUnitData) {
    if (IsOf(*unit, team) && WaveOf(*unit) == wave) Enter(unit);
  }
}

bool TurnField::HasNextGVGBattle() const {
  return std::ranges::any_of(ListUnitData, [this](const TurnUnit* unit) {
    // One unit of either side is enough for another sub-battle.
    return unit->battle_id == CurrentGVGIndex + 1;
  });
}

void TurnField::BringInNextGVGBattle() {
  // Survivors go as well, for each sub-battle is fought by the units that carry its number.
  for (TurnUnit* unit : ListUnitData) Leave(*unit);
  ++CurrentGVGIndex;
  // Units may name a sub-battle beyond the map's count; its result then starts at 0, not decided.
  if (std::ssize(GVGResultState) <= CurrentGVGIndex) GVGResultState.resize(CurrentGVGIndex + 1);
  // The next turn is 1 again, which is why the replay log shares its tables between sub-battles.
  TurnCount = 0;
  EnterGVGBattle();
}

void TurnField::EnterGVGBattle() {
  for (const auto& unit : OriginListUnitData) {
    if (unit->battle_id == CurrentGVGIndex) Enter(unit);
  }
}

TurnUnit* TurnField::FindOnField(UnitKey key) const {
  const auto found = std::ranges::find(ListUnitData, key, &TurnUnit::Key);
  // The key is looked up among all units first, so one that waits for its wave or has left also
  // gives null.
  return found != ListUnitData.end() && (*found)->isOnField ? *found : nullptr;
}

TurnField::Units TurnField::Fighters(bool allies) const {
  Units fighters;
  fighters.reserve(ListUnitData.size());
  for (TurnUnit* unit : ListUnitData) {
    if (unit->IsFighting() && unit->IsAlly() == allies) fighters.push_back(unit);
  }
  return fighters;
}

bool TurnField::HasLivingInGVGBattle(int team, int battle) const {
  return std::ranges::any_of(ListUnitData, [&](const TurnUnit* unit) {
    return IsOf(*unit, team) && unit->battle_id == battle && unit->IsLiving();
  });
}

bool TurnField::IsAllDead(int team) const {
  if (IsGVG) {
    return !HasLivingInGVGBattle(team, CurrentGVGIndex) &&
           !HasLivingInGVGBattle(team, CurrentGVGIndex + 1);
  }
  return std::ranges::none_of(
      ListUnitData, [&](const TurnUnit* unit) { return IsOf(*unit, team) && unit->IsLiving(); });
}

void TurnField::SortAGI(Units& units) const {
  const auto isEarlier = [this](const TurnUnit* a, const TurnUnit* b) {
    // Strict in both directions, so equals never swap. Agilities 5, 9, 5 become 9, 5, 5, or 5, 5,
    // 9 when reversed, with the two fives in their old order.
    return isActionReverse ? a->final_agi() < b->final_agi() : a->final_agi() > b->final_agi();
  };
  if (!std::ranges::is_sorted(units, isEarlier)) StableSort(units, isEarlier);
}

// ---- Buffs

void TurnField::LayBuff(TurnUnit& owner, int buffID, const TurnUnit& giver, const Laying& how) {
  constexpr int kNoLimit = std::numeric_limits<int>::max();
  const BuffInformation* record = buffs.Record(buffID);
  if (!record) return;
  // If the departing buff has 3 turns and the new one 5, the new one is laid for 3 turns and the
  // log names the departing one.
  const BuffInformation& terms = how.departing ? *how.departing : *record;
  const int maxStack = how.isForEver ? kNoLimit : terms.maxStack;
  const int turns = how.isForEver ? kNoLimit : terms.turn;
  if (how.stacks) {
    buffs.AddBuff(owner.Key(), buffID, giver.Key(), maxStack, turns, *how.stacks);
  } else {
    buffs.AddBuff(owner.Key(), buffID, giver.Key(), maxStack, turns);
    View(owner).RefreshBuff();
  }
  if (how.event) log.LogBattle({.type = *how.event, .unit = &owner, .buff = &terms});
}

// ---- The show, and the end

void TurnField::PlaySound(const char* name) const {
  if (ui.IsWatched()) SystemSFX::GetInstance().Play(name);
}

Routine TurnField::Finish(BATTLE_RESULT result) {
  // Set before the wait, so that IsDecided already holds while the result music plays.
  isDecided_ = true;
  host.PlayResultMusic(result);
  co_await WaitForSecondsGame(1.25f);
  host.ExitBattle(result);
  // ExitBattle may return, and without this wait the turn would go on after the end.
  co_await ForEver();
}

Routine TurnField::FinishReplay(bool isCheckSucceed) {
  isDecided_ = true;
  host.ExitReplay(isCheckSucceed);
  co_await ForEver();
}
