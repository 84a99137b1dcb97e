/*
 * Runs the rules of a battle as one endless coroutine. The memory, passive and action phases each
 * fill the shared queue Sorted and draw units from it, and skills are cast through UseSkill, which
 * hands them to SkillActions. ActionPhase reports a due wave or sub-battle, and only when there is
 * none does ResultOfTurn judge the turn. Setup must have succeeded before Logic starts, and the
 * host has to stop Logic from outside.
 */
#include "battle/classic/TurnBattle.h"

#include <algorithm>
#include <utility>

#include "battle/classic/TurnBuffs.h"
#include "battle/rules/GuildSkillManager.h"
#include "battle/session/BattleSetup.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/values/StableSort.h"
#include "engine/values/TextFormat.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "masterdata/skills/SkillData.h"
#include "model/account/UserInfo.h"

namespace {
constexpr int kAllies = TurnUnit::kAllies, kEnemies = TurnUnit::kEnemies;
constexpr int kWon = 1, kLost = 2;

SkillActions::Skill SkillOf(int id) { return SkillData::GetInstance().GetDataInfo(id); }

// Skills of the classes 3, 2 and 1 come before all others.
int PriorityOf(const TurnUnit* unit) {
  // A skill that is not found gets 0, and so does a sequence outside 1 to 3, such as 4.
  const auto skill = SkillData::GetInstance().Find(unit->NextSkillID);
  return skill && skill->actionSequence >= 1 && skill->actionSequence <= 3 ? skill->actionSequence
                                                                           : 0;
}
}  // namespace

// Members are built in the order of their declaration, which matters here: field_ reads input_,
// and the script, actions and commands hold on to field_. The parameter `input` has been moved
// from, so the later members use input_.
TurnBattle::TurnBattle(TurnBattleInput input, TurnBaseBattleUIBase& ui, TurnBattleHost& host)
    : input_(std::move(input)),
      field_(input_.map, input_.units, ui, host),
      script_(&field_),
      actions_(field_, script_),
      commands_(field_),
      passivePhaseSortAgi(
          ConfigIntData::GetInstance().GetConfig("x_passive_phase_sortagi_controller") >= 1) {}

bool TurnBattle::Setup() {
  // The units come in only after both script steps have succeeded. The script gets the field's own
  // seed, so one seed governs both.
  if (!script_.Setup(input_.script) || !script_.InitRandomSeed(field_.random.GetSeed())) {
    return false;
  }
  field_.Begin();
  return true;
}

Routine TurnBattle::Logic() {
  co_await field_.ui.QuickMsg();
  GuildSkillManager::InitAbility(*input_.profile);
  LayKnightSkills();
  if (field_.IsGVG) co_await field_.host.ShowGVGIntro();
  for (;;) {
    co_await BeginTurn();
    co_await MemoryPhase();
    co_await (input_.isReplay ? commands_.ReadReplay(&input_.storedLog) : commands_.ChooseLive());
    co_await GuildPhase();
    co_await PassivePhase();
    // A turn that ends in a new wave or sub-battle is not judged: the next one starts right after
    // the newcomers are in.
    const Change change = co_await ActionPhase();
    if (change == Change::NextWave) {
      co_await BringInNextWaves();
    } else if (change == Change::NextGVGBattle) {
      co_await BringInNextGVGBattle();
    } else if (const BATTLE_RESULT result = ResultOfTurn(); result != BATTLE_RESULT::NONE) {
      co_await field_.Finish(result);
    }
  }
}

void TurnBattle::LayKnightSkills() {
  for (TurnUnit* unit : field_.ListUnitData) {
    for (int id : unit->IsAlly() ? input_.allyKnightSkills : input_.enemyKnightSkills) {
      // Each unit lays its own side's skills on itself. This happens once, before the first turn,
      // for the units listed at that time.
      field_.LayBuff(*unit, id, *unit, {.stacks = 1, .isForEver = true});
    }
  }
}

// ---- Before the actions

Routine TurnBattle::BeginTurn() {
  field_.TurnCount += 1;
  // Without this, GuildPhase would find last turn's command again in a turn that gives none.
  field_.guildCommand = {};
  GuildSkillManager::GetInstance().UpdateTurn();
  ShowTurnLabels();
  co_await field_.WaitForSecondsGame(0.5f);
  field_.ui.StartTurn(field_.TurnCount);
  field_.buffs.UpdateTurn();
  field_.SortAGI(field_.ListUnitData);
  co_await TurnBuffs::Tick(&field_);
  field_.log.LogBattle({.type = BtLogType::turnStart, .turn = field_.TurnCount});
  co_await field_.ui.TurnBegin();
}

void TurnBattle::ShowTurnLabels() {
  TurnBaseBattleUIBase& ui = field_.ui;
  ui.SetTurnPanelLabel(std::to_string(field_.TurnCount));
  // Waves count from 0, so a MaxEnemyWave of 2 with the current wave 0 reads "WAVES 1/3", and a
  // single wave gets no label. The maximum is widened first so that adding 1 cannot overflow an
  // int.
  ui.SetWaveLabel(field_.MaxEnemyWave < 1 ? ""
                                          : Format("WAVES {0}/{1}", field_.CurrentEnemyWave + 1,
                                                   int64_t{field_.MaxEnemyWave} + 1));
  const size_t enemies = field_.Fighters(false).size();
  // Two enemies get 675 and three or more 500; with one or none the width stays as it was.
  if (enemies >= 2) ui.SetEnemyCellWidth(enemies == 2 ? 675 : 500);
  ui.Reposition();
}

void TurnBattle::QueueEveryone() {
  // The field's own list is sorted too. The queue is a copy of its pointers, so taking units out
  // leaves the field untouched.
  field_.SortAGI(field_.ListUnitData);
  Sorted = field_.ListUnitData;
}

// The queue must not be empty. The unit leaves it before it acts, so sorting the rest cannot bring
// it round again in this phase.
TurnUnit& TurnBattle::TakeFromQueue() {
  TurnUnit& first = *Sorted.front();
  Sorted.erase(Sorted.begin());
  return first;
}

Routine TurnBattle::MemoryPhase() {
  QueueEveryone();
  co_await field_.WaitForSecondsGame(0.05f);
  while (!Sorted.empty()) {
    // Sorted anew for each unit, since the skill just used may have changed somebody's agility.
    field_.SortAGI(Sorted);
    TurnUnit& unit = TakeFromQueue();
    if (!unit.IsFighting()) continue;
    ++unit.stayTurn;
    for (const auto& [cardID, memory] : unit.memorySkillList) {
      const Skill& skill = memory->sdo;
      // Asked again for each card, because an earlier one may have taken the unit out of the
      // fight.
      if (!unit.IsFighting() || !skill->IsPassive() || !unit.Fires(*skill)) continue;
      field_.log.LogBattle({.type = BtLogType::mskill, .unit = &unit, .skill = skill.get()});
      co_await UseSkill(skill, &unit);
    }
  }
}

Routine TurnBattle::GuildPhase() {
  const Skill skill = field_.guildCommand.skill;
  if (!skill || !GuildSkillManager::CastSkill(*skill)) co_return;
  const auto card = BattleSetup::MakeGuildMaster(*field_.map, *input_.profile);
  const auto master = std::make_shared<TurnUnit>(card ? *card : BattleUnitData());
  master->NextSkillID = skill->id;
  master->NextTarget = field_.guildCommand.target;
  if (skill->id == FixedSkill::kReverseOrder) {
    // A toggle: casting the skill a second time restores the usual order.
    field_.isActionReverse = !field_.isActionReverse;
    field_.log.LogBattle({.type = BtLogType::reverseAction});
  }
  field_.log.LogBattle({.type = BtLogType::pskill,
                        .unit = master.get(),
                        .skill = skill.get(),
                        .isGuildMaster = true});
  co_await UseSkill(skill, master.get());
}

Routine TurnBattle::PassivePhase() {
  QueueEveryone();
  co_await field_.WaitForSecondsGame(0.05f);
  while (!Sorted.empty()) {
    // When this is off, the order from the start of the phase holds, whatever the skills do to
    // agility.
    if (passivePhaseSortAgi) field_.SortAGI(Sorted);
    TurnUnit& unit = TakeFromQueue();
    const Skill skill = unit.IsFighting() ? unit.DueHabit() : nullptr;
    if (!skill) continue;
    field_.log.LogBattle({.type = BtLogType::pskill, .unit = &unit, .skill = skill.get()});
    co_await UseSkill(skill, &unit);
  }
}

Routine TurnBattle::UseSkill(Skill skill, TurnUnit* unit) {
  if (field_.ui.IsWatched()) field_.ui.ShowSkillNameLabel(skill->GetName());
  co_await actions_.DoAction(skill, unit);
  co_await field_.WaitForSecondsGame(0.5f);
  field_.ui.CloseSkillNameLabel();
}

// ---- The actions

void TurnBattle::QueueActions() {
  QueueEveryone();
  std::erase_if(Sorted, [](const TurnUnit* unit) { return !unit->isOnField; });
  // The sort is stable, so agility still decides between equals. If agility gives A, B, C, D with
  // priorities 0, 1, 3, 1, the queue becomes C, B, D, A.
  StableSort(Sorted,
             [](const TurnUnit* a, const TurnUnit* b) { return PriorityOf(a) > PriorityOf(b); });
}

RoutineOf<TurnBattle::Change> TurnBattle::ActionPhase() {
  QueueActions();
  bool hasAnyoneActed = false;
  while (!Sorted.empty()) {
    TurnUnit& unit = TakeFromQueue();
    // Life is checked when the unit's turn comes, as it may have fallen since it was queued. A
    // unit that is blocked or only gives a hint does not count as having acted.
    if (!unit.IsLiving() || !co_await Act(&unit)) continue;
    hasAnyoneActed = true;
    // The change ends the phase at once, and those still queued lose their action for this turn.
    if (const Change change = CheckAfterAction(); change != Change::None) co_return change;
  }
  // If nobody acted, no check has run yet; without this one, a side that fell before the phase
  // would get no next wave.
  co_return hasAnyoneActed ? Change::None : CheckAfterAction();
}

RoutineOf<bool> TurnBattle::Act(TurnUnit* unit) {
  co_await field_.WaitForSecondsGame(0.1f);
  if (const BuffInformation* block = TurnBuffs::DrawBlock(field_, *unit)) {
    co_await TurnBuffs::ShowBlock(&field_, unit, block);
    co_return false;
  }
  if (!unit->IsAlly() && !field_.map->script.empty()) {
    const int target = AskScript(*unit);
    if (unit->NextSkillID == FixedSkill::kHint) {
      if (field_.ui.IsWatched()) co_await ShowHint(target);
      co_return false;
    }
  }
  if (unit->NextSkillID == FixedSkill::kDoNothing) co_return false;

  Skill skill = SelectSkill(*unit);
  for (;;) {
    // Cleared before each cast, so only a skill set by that very cast is used next. The chain ends
    // when none is set or the unit no longer fights.
    actions_.killReActiveSkill = nullptr;
    co_await UseSkill(skill, unit);
    if (!actions_.killReActiveSkill || !unit->IsFighting()) break;
    skill = actions_.killReActiveSkill;
  }
  // After a skill of a higher class the queue is left alone, as sorting by agility would break the
  // priorities of those still waiting.
  if (skill->actionSequence == 0) field_.SortAGI(Sorted);
  co_return true;
}

int TurnBattle::AskScript(TurnUnit& unit) {
  // The script replaces any command chosen earlier. If it names no skill, the command stays empty
  // and SelectSkill falls back to the unit's own choice.
  unit.ClearCommand();
  const LuaBattleController::Choice choice = script_.Call(field_.TurnCount, unit.Key());
  if (choice.skill != FixedSkill::kNone) {
    unit.NextSkillID = choice.skill;
    unit.NextTarget = field_.FindOnField(choice.target);
  }
  return choice.target;
}

Routine TurnBattle::ShowHint(int number) {
  const std::string hint = Caption::Get("BattleHint_" + std::to_string(number));
  field_.log.PrintHint(hint);
  // No coroutine itself: the text is passed by value, so the local string may go before the hint
  // has finished.
  return field_.ui.ShowHintObject(hint, 3.2f);
}

// The commanded skill where the unit can use it, else its ultimate or its normal attack.
TurnBattle::Skill TurnBattle::SelectSkill(TurnUnit& unit) {
  TurnUnitView& view = field_.View(unit);
  const bool isSealed = unit.IsSealed();
  if (unit.NextSkillID != FixedSkill::kNone) {
    const Skill commanded = SkillOf(unit.NextSkillID);
    const bool isUltimate = unit.NextSkillID == unit.UltimateID();
    // The command is refused when it costs more than the unit has, say 50 with 40 left, or when it
    // is the ultimate of a sealed unit that could otherwise cast it.
    if (commanded->mpCost <= unit.mp && !(isUltimate && isSealed && unit.canCastUltimateSkill)) {
      if (unit.SkillList.size() > 1) isUltimate ? view.PlayCVSkill() : view.PlayCVAttack();
      return commanded;
    }
  }
  // As a fallback the ultimate needs full MP, whatever its own cost.
  const bool isReady = unit.canCastUltimateSkill && unit.mp >= TurnUnit::kFullMP && !isSealed;
  isReady ? view.PlayCVSkill() : view.PlayCVAttack();
  const Skill fallback = SkillOf(isReady ? unit.UltimateID() : unit.NormalAttackID());
  const bool isForOwnSide = fallback->target < 1;
  // The target was meant for the commanded skill. If a healing command on an ally falls back to an
  // attack on enemies, the ally is dropped as target.
  if (unit.NextTarget && (unit.NextTarget->Team == unit.Team) != isForOwnSide) {
    unit.NextTarget = nullptr;
  }
  return fallback;
}

// ---- Waves, sub-battles and the end

TurnBattle::Change TurnBattle::CheckAfterAction() {
  if (!field_.IsGVG) {
    const bool isDue = field_.IsNextWaveDue(kEnemies) || field_.IsNextWaveDue(kAllies);
    return isDue ? Change::NextWave : Change::None;
  }
  const int battle = field_.CurrentGVGIndex;
  // The allies are checked first, so a sub-battle in which both sides have fallen is lost, as is
  // one that reaches the turn limit.
  if (!field_.HasLivingInGVGBattle(kAllies, battle) || IsTurnLimitReached()) {
    field_.GVGResultState[battle] = kLost;
  } else if (!field_.HasLivingInGVGBattle(kEnemies, battle)) {
    field_.GVGResultState[battle] = kWon;
  } else {
    return Change::None;
  }
  return field_.HasNextGVGBattle() ? Change::NextGVGBattle : Change::None;
}

Routine TurnBattle::BringInNextWaves() {
  if (field_.IsNextWaveDue(kEnemies)) {
    co_await field_.ui.EnemyNextWaveTransition();
    field_.BringInNextWave(kEnemies);
  }
  // Tested separately, so both sides can get their next wave in the same turn.
  if (field_.IsNextWaveDue(kAllies)) {
    co_await field_.ui.AllyNextWaveTransition();
    field_.BringInNextWave(kAllies);
    co_await NextFrame();
    field_.ui.Reposition();
  }
}

Routine TurnBattle::BringInNextGVGBattle() {
  co_await field_.ui.GVGNextBattleTransition();
  field_.BringInNextGVGBattle();
  co_await NextFrame();
  field_.ui.Reposition();
  // The intro reads the current sub-battle from the field, so it has to follow the change.
  co_await field_.host.ShowGVGIntro();
}

// A negative limit is none.
bool TurnBattle::IsTurnLimitReached() const {
  // With a limit of 10, the tenth turn is the last: the limit counts as reached within it.
  return field_.map->maxTurn >= 0 && field_.TurnCount >= field_.map->maxTurn;
}

bool TurnBattle::AreWinConditionsMet() const {
  using Condition = BattleMapInformation::WinCondition;
  const BattleMapInformation& map = *field_.map;
  // With 5 turns, wiping out the enemy counts up to and including turn 5, and survival from turn 5
  // on. A negative number lifts the limit for the first but makes the second impossible.
  const auto isMet = [&](Condition condition, int turns) {
    if (condition == Condition::WipeEnemyInTurns) {
      return field_.IsAllDead(kEnemies) && (turns < 0 || field_.TurnCount <= turns);
    }
    return condition == Condition::SurviveTurns && !field_.IsAllDead(kAllies) && turns >= 0 &&
           field_.TurnCount >= turns;
  };
  for (size_t i = 0; i < map.winType.size(); ++i) {
    // Every condition has to hold. One without a parameter is never met, and only the first
    // parameter is read.
    if (map._winParam[i].empty() || !isMet(map.winType[i], map._winParam[i].front())) return false;
  }
  return true;
}

BATTLE_RESULT TurnBattle::ResultOfTurn() const {
  // Winning is tested before the limit, so an enemy wiped out in the very last turn still gives a
  // win.
  if (AreWinConditionsMet()) return BATTLE_RESULT::WIN;
  if (IsTurnLimitReached() || field_.IsAllDead(kAllies)) return BATTLE_RESULT::LOSE;
  // With nobody to fight and no limit, nothing else would end it.
  if (field_.map->maxTurn < 0 && field_.IsAllDead(kEnemies)) return BATTLE_RESULT::WIN;
  return BATTLE_RESULT::NONE;
}
