/*
 * Fills NextSkillID and NextTarget of the units and the field's guildCommand for one turn. In a
 * live battle the player's side is asked first, whoever still has no skill then gets one
 * automatically, and Record files the result under the turn and each unit's key. In a replay
 * Restore reads the same tables back, and a gap in them ends the battle.
 */
#include "battle/classic/TurnCommands.h"

#include <algorithm>

#include "battle/rules/BattleReplayLog.h"
#include "battle/session/ReplayCheck.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "masterdata/skills/SkillData.h"

using Cache = BattleDataCache;

// ---- Live

Routine TurnCommands::ChooseLive() {
  co_await field_.host.TeachGuildSkill();
  field_.ui.SetActiveLogs(false);
  co_await AskPlayer();
  field_.ui.SetActiveLogs(true);
  co_await field_.WaitForSecondsGame(0.5f);
  for (TurnUnit* unit : field_.ListUnitData) {
    // Reaches the enemies, and also the player's units when nobody is asked.
    if (unit->IsFighting() && unit->NextSkillID == FixedSkill::kNone) ChooseAutomatically(*unit);
  }
  // Comes last, so that the log also holds the automatic choices.
  Record();
}

void TurnCommands::ChooseAutomatically(TurnUnit& unit) {
  // A sealed unit falls back to its normal attack even with full MP. No target is set here.
  const bool isReady = unit.canCastUltimateSkill && !unit.IsSealed();
  unit.NextSkillID = isReady ? unit.UltimateID() : unit.NormalAttackID();
}

Routine TurnCommands::AskPlayer() {
  TurnBaseBattleUIBase& ui = field_.ui;
  const TurnField::Units members = field_.Fighters(true);
  // The step is made inside the loop, because the player may also go back.
  for (int i = 0; i < std::ssize(members);) {
    TurnUnit& member = *members[i];
    ui.ShowBattleCommand(member.shared_from_this());
    // Looks again once per frame. In an automatic battle IsChoosing is false from the start, so
    // nobody is waited for.
    while (IsChoosing(member)) {
      // As after the target of a guild skill was picked.
      if (!ui.BattleCommandIsShow() && !ui.TargetSelectPanelIsShow()) {
        ui.ShowBattleCommand(member.shared_from_this());
      }
      co_await NextFrame();
    }
    if (const int steps = TakeStepsBack(); steps > 0) {
      // For the member at 2, one step back asks 2 again, two steps ask 1, and both flags together
      // ask 0. The first member cannot go back further.
      i = std::max(0, i + 1 - steps);
      // With its old skill still set, IsChoosing would take the member as done.
      members[i]->ClearCommand();
    } else {
      ui.CloseBattleCommand();
      ui.CloseTargetSelectPanel();
      ++i;
    }
  }
}

bool TurnCommands::IsChoosing(const TurnUnit& unit) const {
  if (field_.host.IsAuto()) return false;
  // A unit is done once it has a skill and the target panel is closed; before it has a skill, only
  // going back ends the wait.
  return unit.NextSkillID == FixedSkill::kNone ? !field_.ui.BattleCommandIsBack()
                                               : field_.ui.TargetSelectPanelIsShow();
}

// Counted from the next member: back from the target asks this one again, back from the commands
// the one before.
int TurnCommands::TakeStepsBack() {
  TurnBaseBattleUIBase& ui = field_.ui;
  const int steps = (ui.BattleCommandIsBack() ? 2 : 0) + (ui.TargetSelectPanelIsBack() ? 1 : 0);
  // Both flags are cleared once read, or the next member would step back too.
  ui.SetBattleCommandIsBack(false);
  ui.SetTargetSelectPanelIsBack(false);
  return steps;
}

// ---- The replay log

// Sub-battles count their turns anew, and so share each turn's table.
std::string TurnCommands::GuildKey() const {
  const int battle = field_.CurrentGVGIndex;
  // Index 0, or -1 without sub-battles, gives the plain key, and index 1 adds "#1".
  return BattleReplayLog::kGuildSkill + (battle > 0 ? "#" + std::to_string(battle) : "");
}

int TurnCommands::PlaceOf(const BattleUnitData* unit) const {
  const TurnField::Units& units = field_.ListUnitData;
  const auto found = std::find(units.begin(), units.end(), unit);
  // A null target is not in the list and so becomes -1, which TargetOf turns back into null.
  return found == units.end() ? -1 : static_cast<int>(found - units.begin());
}

void TurnCommands::Record() {
  auto& turns = Cache::battleReplayLog->commands;
  // Turn 3 lies at index 2, so TurnCount must be at least 1. The table only grows, which keeps
  // what earlier sub-battles wrote for the same turn.
  if (std::ssize(turns) < field_.TurnCount) turns.resize(field_.TurnCount);
  BattleReplayLog::TurnCommands& commands = turns[field_.TurnCount - 1];
  for (const TurnUnit* unit : field_.ListUnitData) {
    if (unit->isOnField)
      commands[unit->commandKey] = {unit->NextSkillID, PlaceOf(unit->NextTarget)};
  }
  const auto& [skill, target] = field_.guildCommand;
  // Written even when no guild skill is used, since Restore takes a missing entry as a failure.
  commands[GuildKey()] = {skill ? skill->id : FixedSkill::kNone, skill ? PlaceOf(target) : -1};
}

bool TurnCommands::IsUsable(const BattleReplayLogCommand* command) const {
  return command && command->NextTarget < std::ssize(field_.ListUnitData);
}

TurnUnit* TurnCommands::TargetOf(const BattleReplayLogCommand& command) const {
  // A place means the same unit only while ListUnitData is in the order it had when the command
  // was recorded.
  return command.NextTarget < 0 ? nullptr : field_.ListUnitData[command.NextTarget];
}

// Stops at the first gap and returns its message; units before it have already received their
// commands.
std::optional<std::string> TurnCommands::Restore() {
  const int turn = field_.TurnCount;
  const auto& turns = Cache::battleReplayLog->commands;
  if (std::ssize(turns) < turn) return Format("驗證失敗-沒有第{0}回合資料", turn);
  const BattleReplayLog::TurnCommands& commands = turns[turn - 1];
  constexpr char kMissing[] = "驗證失敗-第{0}回合-{1}沒有資料";

  for (TurnUnit* unit : field_.ListUnitData) {
    if (!unit->isOnField) continue;
    const BattleReplayLogCommand* command = commands.Find(unit->commandKey);
    if (!IsUsable(command)) return Format(kMissing, turn, unit->commandKey);
    unit->NextSkillID = command->NextSkillID;
    unit->NextTarget = TargetOf(*command);
  }
  const BattleReplayLogCommand* guild = commands.Find(GuildKey());
  if (!IsUsable(guild)) return Format(kMissing, turn, GuildKey());
  // Emptied first, so that the guild skill of the turn before is not cast again.
  field_.guildCommand = {};
  if (guild->NextSkillID != FixedSkill::kNone) {
    field_.guildCommand = {SkillData::GetInstance().GetDataInfo(guild->NextSkillID),
                           TargetOf(*guild)};
  }
  return std::nullopt;
}

Routine TurnCommands::ReadReplay(const std::string* storedLog) {
  const std::optional<std::string> problem = Restore();
  if (!problem) co_return;
  // Whoever retreats gives no more commands.
  const bool isRetreat = Cache::replayRawData &&
                         Cache::replayRawData->result == BATTLE_RESULT::RETREAT &&
                         Cache::battleLog.find(*storedLog) != std::string::npos;
  if (isRetreat) {
    LogInfo("驗證成功! (資料不完全)");
  } else {
    LogError(*problem);
  }
  // Has to be set before FinishReplay, from which this routine never comes back.
  ReplayCheckPort::Current().setCheckProblem(isRetreat ? "" : *problem);
  co_await field_.FinishReplay(isRetreat);
}
