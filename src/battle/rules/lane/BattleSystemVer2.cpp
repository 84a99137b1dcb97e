/*
 * Runs a lane battle as a chain of queued actions: Advance takes the first one, its handler
 * changes the units and may queue more, and what is accepted goes into the log. Once an action
 * decides the wave, EndWave writes a closing entry and BeginWave brings the next enemies or stops
 * the run. Initialize must come before GenerateBattleLog, which fights with copies of the units it
 * was given. Entries live in memory_ until the next Initialize, so queue and log hold bare
 * pointers to them.
 */
#include "battle/rules/lane/BattleSystemVer2.h"

#include <algorithm>
#include <array>

#include "battle/rules/lane/LaneSort.h"
#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/values/Fields.h"

namespace RBattleSystem {
namespace {
// Lies above kHeroine, so IsHeroine holds for these numbers too, and clear of the player's
// heroine, who has 10000 itself.
constexpr int kFirstEnemyHeroine = 19999;
}  // namespace

BattleSystemVer2::BattleSystemVer2(BattleContext& context) : context_(context) {}
// The routine works on this object and must not be resumed once it is gone.
BattleSystemVer2::~BattleSystemVer2() { run_.Stop(); }

void BattleSystemVer2::Initialize(std::shared_ptr<const Data::BattleData> battleData) {
  run_.Stop();
  isGeneratingBattleLog = false;
  initBattleData = std::move(battleData);
  settings = initBattleData ? initBattleData->settings : Data::BattleSettings();
  // Steps that take no time or lead nowhere would never end.
  for (int* step :
       {&settings.MoveTime, &settings.HeroineCheckFollowAllyCooldown, &settings.KnockbackSpeed}) {
    *step = std::max(1, *step);
  }
  battleLog.Clear();
  battleActions.Clear();
  // Queue and log point into this memory, so both are emptied before it is given out anew.
  memory_.Reset();
  simulateTillTime = -1;
  simulateTillUniqueID = -1;
}

void BattleSystemVer2::GenerateBattleLog() {
  run_.Stop();
  Begin();
  // Without a simulation limit the first Advance plays the whole battle within this call. The
  // routine is started just for a run that stopped at the limit, and tries again each frame.
  if (Advance()) run_ = StartRoutine(GoOn());
}

Routine BattleSystemVer2::GoOn() {
  do {
    co_await NextFrame();
  } while (Advance());
}

bool BattleSystemVer2::Advance() {
  while (isGeneratingBattleLog) {
    // A queue that runs dry with no decision leads to the next wave, without a closing entry for
    // the one left.
    if (battleActions.IsEmpty()) {
      BeginWave(battleStatus.wave + 1);
      continue;
    }
    if (MayWalkOn(*battleActions.First())) WalkOn();
    // Read only after WalkOn, which may have changed what comes first. With simulateTillTime at
    // 600 an action at 599 is still handled, and one at 600 waits.
    nextSimulateTillTime = battleActions.First()->time;
    if (IsWaitingSimulate(battleStatus.wave)) break;
    HandleFirst();
  }
  battleLog.Sweep();
  return isGeneratingBattleLog;
}

// ---- Waves

void BattleSystemVer2::Begin() {
  battleResult.reset();
  battleStatus = {};
  // One tick before the start, so that the limit of the first wave comes out exact: with a
  // timeLimit of 5400, BeginWave gets -1 + 5400 + 1 = 5400.
  battleStatus.timeMS = -1;
  timeLimit = 0;
  handled_ = 0;
  hasRunAway_ = false;
  if (!initBattleData) return;

  for (const auto& unit : initBattleData->units) Enlist(*unit, 0);
  battleStatus.heroineSkillIndex = initBattleData->heroineSkillIndex;
  if (initBattleData->heroineUnit) {
    battleStatus.heroineUnit = Copy(*initBattleData->heroineUnit, kHeroine);
  }
  winType = initBattleData->winType;
  isGeneratingBattleLog = true;
  BeginWave(0);
}

std::shared_ptr<BattleSystemVer2::Unit> BattleSystemVer2::Copy(const Unit& unit, int actorIndex) {
  auto copy = std::make_shared<Unit>(unit);
  copy->actorIndex = actorIndex;
  // The data must exist before the context is set through it; CheckIsStun and SetHeroineSkillIndex
  // also rely on it without a test.
  if (!copy->data) copy->WrapOwnFields();
  copy->data->context = &context_;
  return copy;
}

// The place in the list doubles as actorIndex, by which units are looked up, so units may only be
// appended. With five player units and waves of three and four, the second wave gets 8 to 11.
void BattleSystemVer2::Enlist(const Unit& unit, int faction) {
  battleStatus.units.push_back(Copy(unit, static_cast<int>(battleStatus.units.size())));
  battleStatus.units.back()->SetFaction(faction);
}

void BattleSystemVer2::BeginWave(int wave) {
  const auto& groups = initBattleData->enemyGroups;
  // EndWave comes here after a lost wave too; the result it has just set ends the run even when
  // more groups are left.
  if (battleResult || wave >= static_cast<int>(groups.size())) {
    isGeneratingBattleLog = false;
    return;
  }
  battleActions.Clear();
  battleStatus.wave = wave;
  for (const auto& enemy : groups[wave]) Enlist(*enemy, 1);
  BringEnemyHeroine(wave);
  lane_.HasChanged();
  PlaceUnits();

  timeLimit = kNoTimeLimit;
  if (initBattleData->timeLimit >= 0) {
    timeLimit = Later(Later(battleStatus.timeMS, initBattleData->timeLimit), 1);
    AddAction(0, -1, timeLimit, Type::TimeUp);
  }
  // This sets everybody going. Units that fell in earlier waves get an entry as well, which
  // HandleBattleAction rejects because of their hit points.
  for (const auto& unit : battleStatus.units) AddAction(0, unit->actorIndex, 0, Type::EndWaiting);
  for (const auto& heroine : {battleStatus.heroineUnit, battleStatus.enemyHeroineUnit}) {
    if (heroine) AddAction(0, heroine->actorIndex, 0, Type::EndWaiting);
  }
}

void BattleSystemVer2::BringEnemyHeroine(int wave) {
  const Data::BattleUnitList& heroines = initBattleData->enemyHeroineUnits;
  if (heroines.empty()) return;
  auto& brought = battleStatus.enemyHeroineUnits;
  battleStatus.enemyHeroineUnit.reset();
  if (wave < static_cast<int>(heroines.size()) && heroines[wave]) {
    int actorIndex = kFirstEnemyHeroine + static_cast<int>(brought.size());
    battleStatus.enemyHeroineUnit = Copy(*heroines[wave], actorIndex);
  }
  // A wave without a heroine leaves an empty slot, so slot and wave number stay equal and the
  // heroine of wave 2 gets 20001.
  brought.push_back(battleStatus.enemyHeroineUnit);
}

// Each side lines up behind its first unit; units with a place of their own come last.
void BattleSystemVer2::PlaceUnits() {
  // Survivors of the last wave are placed afresh together with the newcomers.
  for (int side : {0, 1}) {
    UnitList line = lane_.GetLiving(side);
    LaneSort(std::span(line), [](const Unit* a, const Unit* b) {
      if (a->IsAbsolutePos() != b->IsAbsolutePos()) return a->IsAbsolutePos();
      return a->InitPos() > b->InitPos();
    });
    // She joins after the sort and so takes the last place number: 3 behind three units.
    if (Unit* heroine = battleStatus.GetHeroineUnitByFaction(side)) line.push_back(heroine);
    for (size_t i = 0; i < line.size(); ++i) SetUnitToInitPos(static_cast<int>(i), *line[i]);
  }
}

void BattleSystemVer2::SetUnitToInitPos(int place, Unit& unit) {
  // With the default settings place 2 gives 1000 + 2 * 200 = 1400, which is -1400 for the player's
  // side. A unit with an absolute position of 50 stands at 1050, whatever its place.
  int distance = settings.UnitSpawnPos +
                 (unit.IsAbsolutePos() ? unit.InitPos() : place * settings.UnitSpawnOffset);
  bool isPlayers = unit.Faction() == 0;
  unit.SetPos(isPlayers ? -distance : distance);
  unit.forward = isPlayers ? 1 : -1;
}

void BattleSystemVer2::EndWave(int time) {
  // With both sides still standing, the player wins only if surviving was the goal. If both sides
  // are dead, side 0 is empty and the battle is lost.
  bool isAllyWin =
      lane_.HasBothSides() ? winType == Data::BattleData::kSurvive : !lane_.GetLiving(0).empty();
  isAllyWin &= !hasRunAway_;

  bool hasNextWave = battleStatus.wave + 1 < static_cast<int>(initBattleData->enemyGroups.size());
  // Made directly in the memory, because it never passes through the queue and takes no action
  // number.
  Entry& closing = *memory_.New<Entry>();
  closing.time = time;
  closing.isAllyWin = isAllyWin;
  closing.actType = isAllyWin && hasNextWave ? Type::NextWave : Type::BattleResult;
  battleLog.Add(closing);
  if (closing.actType == Type::BattleResult) {
    battleResult = std::make_unique<Data::BattleState>();
    battleResult->timeMS = time;
    battleResult->units = battleStatus.units;
  }
  BeginWave(battleStatus.wave + 1);
}

// ---- Actions

BattleSystemVer2::Entry* BattleSystemVer2::AddAction(uint32_t sourceActionID, int actorIdx,
                                                     int time, Type type) {
  Entry* entry = MakeAction(sourceActionID, actorIdx, time, type);
  battleActions.Add(entry);
  return entry;
}

BattleSystemVer2::Entry* BattleSystemVer2::MakeAction(uint32_t sourceActionID, int actorIdx,
                                                      int time, Type type) {
  // The entry is made all the same, so callers always get one; the flag takes effect when
  // HandleFirst asks IsDecided.
  if (++addedInTick_ > kMostActionsOfATick) hasRunAway_ = true;
  Entry* entry = memory_.New<Entry>();
  entry->uniqueActionID = uniqueActionID++;
  entry->sourceActionID = sourceActionID;
  entry->actorIdx = actorIdx;
  entry->time = time;
  entry->actType = type;
  // Heroines have numbers beyond this list; their position is filled in when the action is
  // accepted.
  if (actorIdx >= 0 && actorIdx < static_cast<int>(battleStatus.units.size())) {
    const Unit& actor = *battleStatus.units[actorIdx];
    entry->actorPos = actor.Pos();
    entry->forward = actor.forward;
  }
  return entry;
}

void BattleSystemVer2::HandleFirst() {
  Entry& entry = *battleActions.First();
  // The count covers what is added while actions of one tick are handled, whatever time the added
  // ones are set for.
  if (entry.time != tick_) {
    tick_ = entry.time;
    addedInTick_ = 0;
  }
  if (HandleBattleAction(entry)) {
    // The length before adding is the index that the entry is about to take.
    entry.logIndex = battleLog.GetLength();
    battleLog.Add(entry);
    if (!onAddLogCB.IsEmpty()) {
      battleLog.Sweep();
      onAddLogCB(battleLog.GetLength());
    }
    if (simulateTillTime < 0) battleLog.JoinStep(entry);
  }
  // Rejected actions count too, since a circle of them would leave no trace in the log.
  if (++handled_ > kMostEntries) hasRunAway_ = true;
  if (hasRunAway_) LogError("The battle never ends: its data make it run in circles");

  // A decided wave needs no Remove: either BeginWave empties the queue or the run is over.
  if (IsDecided(entry.time)) {
    EndWave(entry.time);
  } else {
    battleActions.Remove(&entry);
  }
}

bool BattleSystemVer2::HandleBattleAction(Entry& entry) {
  using Handler = bool (BattleSystemVer2::*)(Entry&, Unit&);
  static constexpr auto handlers = [] {
    // Types without a handler stay null. The table is built at compile time, so a type set beyond
    // its 26 places would not compile.
    std::array<Handler, 26> table{};
    auto set = [&](Type type, Handler handler) { table[static_cast<size_t>(type)] = handler; };
    set(Type::StartMoving, &BattleSystemVer2::HandleStartMoving);
    set(Type::EndMoving, &BattleSystemVer2::HandleEndMoving);
    set(Type::StartAttacking, &BattleSystemVer2::HandleStartAttacking);
    set(Type::SkillEffectLaunch, &BattleSystemVer2::HandleSkillEffectLaunch);
    set(Type::EndAttacking, &BattleSystemVer2::HandleEndAttacking);
    set(Type::EndWaiting, &BattleSystemVer2::HandleEndWaiting);
    set(Type::UltimateSkill, &BattleSystemVer2::HandleUltimateSkill);
    set(Type::DealAtkDamage, &BattleSystemVer2::HandleDealAtkDamage);
    set(Type::Healing, &BattleSystemVer2::HandleHealing);
    set(Type::AddBuff, &BattleSystemVer2::HandleAddBuff);
    set(Type::BuffTick, &BattleSystemVer2::HandleBuffTick);
    set(Type::BuffEnd, &BattleSystemVer2::HandleBuffEnd);
    set(Type::StartKnockback, &BattleSystemVer2::HandleStartKnockback);
    set(Type::Knockbacking, &BattleSystemVer2::HandleKnockbacking);
    set(Type::UnitTeleport, &BattleSystemVer2::HandleUnitTeleport);
    set(Type::UnitStartSkillMove, &BattleSystemVer2::HandleSkillMove);
    set(Type::UnitSkillMoving, &BattleSystemVer2::HandleSkillMove);
    set(Type::UnitEndSkillMove, &BattleSystemVer2::HandleUnitEndSkillMove);
    set(Type::AOEStart, &BattleSystemVer2::HandleAOEStart);
    set(Type::AOETick, &BattleSystemVer2::HandleAOETick);
    set(Type::AOEEnd, &BattleSystemVer2::HandleAOEEnd);
    set(Type::AddShield, &BattleSystemVer2::HandleAddShield);
    return table;
  }();

  // The limit itself is already too late: with 5400 a hit at 5399 counts, and at 5400 only TimeUp
  // gets through.
  if (IsTimeUp(entry.time) && entry.actType != Type::TimeUp) {
    if (context_.isTraced) LogInfo("Action rejected: Pass time limit.");
    return false;
  }
  Unit* actor = battleStatus.GetUnit(entry.actorIdx);
  // Heroines act regardless of their hit points.
  if (actor && !IsHeroine(*actor) && actor->HP() < 1) {
    if (context_.isTraced) LogInfo("Action rejected: actor " + actor->id + " is dead.");
    return false;
  }

  size_t type = static_cast<size_t>(entry.actType);
  if (type < handlers.size() && handlers[type]) {
    if (!actor || !(this->*handlers[type])(entry, *actor)) return false;
  } else if (entry.actType != Type::TimeUp && entry.actType != Type::BattleResult) {
    LogError("Invalid BattleAction type:" + std::string(Data::NameOf(entry.actType)));
    return false;
  }
  if (actor) {
    // Taken after the handler has run, so the log shows where the action left its actor.
    entry.actorPos = actor->Pos();
    entry.actorHP = actor->HP();
  }
  battleStatus.timeMS = entry.time;
  return true;
}

// ---- Limits and switches

bool BattleSystemVer2::SetAutoUseUltimateSkill(bool isAuto) {
  return isAutoUseUltimateSkill = isAuto;
}
bool BattleSystemVer2::SetEnemyAutoUseUltimateSkill(bool isAuto) {
  return isEnemyAutoUseUltimateSkill = isAuto;
}
bool BattleSystemVer2::SwitchAutoUseUltimateSkill() {
  return isAutoUseUltimateSkill = !isAutoUseUltimateSkill;
}

bool BattleSystemVer2::GetAutoImmediatelyUltimateSkill(int actorIdx) const {
  auto found = autoImmediatelyUltimateSkillDic.find(actorIdx);
  return found != autoImmediatelyUltimateSkillDic.end() && found->second;
}
bool BattleSystemVer2::SwitchAutoImmediatelyUltimateSkill(int actorIdx) {
  // An actor not seen before starts as off, so the first switch turns it on.
  bool& isOn = autoImmediatelyUltimateSkillDic[actorIdx];
  return isOn = !isOn;
}

// The choice lasts for the current run; Begin takes the index from initBattleData again.
bool BattleSystemVer2::SetHeroineSkillIndex(int index) {
  const Unit* heroine = battleStatus.heroineUnit.get();
  if (!heroine || index >= static_cast<int>(heroine->data->SkillList.size())) return false;
  battleStatus.heroineSkillIndex = index;
  return true;
}

int BattleSystemVer2::AddOnAddLogCB(std::function<void(int)> callback) {
  return onAddLogCB.Add(std::move(callback));
}

void BattleSystemVer2::LogToFile(const std::string& name) const {
  std::string json = "[";
  for (const Entry* entry : GetBattleLog()) {
    if (json.size() > 1) json += ",\n";
    json += WriteJson(*entry);
  }
  WriteFile(name, json + "]\n");
}

// ---- Look-ups

BattleSystemVer2::Unit* BattleSystemVer2::GetLivingUnit(int unitIndex) const {
  // Heroines are not in this list, so their numbers give null.
  if (unitIndex < 0 || unitIndex >= static_cast<int>(battleStatus.units.size())) return nullptr;
  Unit* unit = battleStatus.units[unitIndex].get();
  return unit->HP() >= 1 ? unit : nullptr;
}

const BattleSystemVer2::Effect* BattleSystemVer2::GetSkillEffect(int effectID) {
  // A miss is stored as well, so the warning comes once for each ID. Callers have to expect null.
  auto [found, isNew] = skillEffectDic.try_emplace(effectID);
  if (isNew) {
    // Unlike the table's look-up this one gives no stand-in: what nobody knows does nothing.
    found->second = SkillEffectData::GetInstance().Find(effectID);
    if (!found->second) LogWarning("Missing SkillEffect Information: " + std::to_string(effectID));
  }
  return found->second.get();
}

bool BattleSystemVer2::CheckIsMoving(const Unit& unit) const {
  return unit.isKnockbacking || battleActions.Has(unit.actorIndex, Type::EndMoving);
}

bool BattleSystemVer2::CheckIsStun(const Unit& unit) const {
  return !IsHeroine(unit) && context_.buffs.IsStunned(unit.data->Key());
}

// Walking does not keep a unit from acting, but being pushed does. A pushed heroine counts as
// moving and may still act.
bool BattleSystemVer2::CheckIsCannotAct(const Unit& unit) const {
  bool isPushed = unit.isKnockbacking && !IsHeroine(unit);
  return isPushed || CheckIsStun(unit);
}

}  // namespace RBattleSystem
