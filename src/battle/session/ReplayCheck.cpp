/*
 * Judges a replay in two ways that do not depend on each other. PrintUltimates parses the stored
 * records, collects the same from the simulation's log and prints both as tables. CompareBattleLog
 * holds the two written logs against each other as whole texts, and it alone reports a problem to
 * the port. Both read BattleDataCache, so the stored battle has to be there, and the replay's log
 * written, before they are called.
 */
#include "battle/session/ReplayCheck.h"

#include <algorithm>
#include <array>
#include <vector>

#include "battle/rules/BattleReplayLog.h"
#include "battle/rules/lane/IBattleSystem.h"
#include "battle/session/ObservableBattleState.h"
#include "battle/session/UltimateLog.h"
#include "core/Port.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "masterdata/quests/BattleMapInformation.h"

ReplayCheckPort& ReplayCheckPort::Current() { return FillPort<ReplayCheckPort>::Current(); }

namespace {
using RBattleSystem::Data::BattleState;
using Commands = std::vector<RBattleReplayLogCommand>;

// Records travel as texts.
template <typename Record>
void ReadTexts(std::vector<Record>& records, const std::vector<std::string>& texts) {
  // Parses once: records that are already there are kept, so a second call does not double them.
  if (!records.empty()) return;
  for (const std::string& text : texts) records.emplace_back().FromDBString(text);
}

std::string CardOf(const BattleState& state, int actor) {
  const auto* unit = state.GetUnit(actor);
  return unit ? unit->ID() : "-1";
}

int SkillOf(const BattleState& state, const RBattleReplayLogCommand& command) {
  const auto* unit = state.GetUnit(command.param);
  if (!unit || !unit->data) return -1;
  // Below 10000 the actor is an ordinary unit with one ultimate skill; from there on skillIndex
  // says which of the heroine's skills was used.
  const BattleSkillData* skill = command.param < RBattleSystem::Client::kHeroineIndex
                                     ? unit->data->ultimateSkill.get()
                                     : unit->GetSkill(command.skillIndex);
  return skill ? skill->ID : -1;
}

std::string CommandSide(const BattleState& state, const Commands& commands, size_t row) {
  // The widths fit the heading in PrintCommands: 9 and 5 and two brackets make the 16 signs of
  // ActorIdx(CardID).
  constexpr char kSide[] = "{0,7}|{1,9}({2,5})|{3,3}({4,7})|{5,5}|{6,10}";
  // The shorter list is filled up with such rows, so that both sides stay in step.
  if (row >= commands.size()) return Format(kSide, -1, -1, -1, -1, -1, -1, "");
  const RBattleReplayLogCommand& command = commands[row];
  return Format(kSide, command.logIndex, command.param, CardOf(state, command.param),
                command.skillIndex, SkillOf(state, command), command.time, command.value);
}

void PrintCommands(const BattleState& state, const Commands& stored, const Commands& replayed) {
  std::string table =
      "|Error| Index |ActorIdx(CardID)|SkillIdx(ID)| Time|   DBLog  |"
      "| Index |ActorIdx(CardID)|SkillIdx(ID)| Time|  Replay  |\n"
      "|-----|-------|----------------|------------|-----|----------|"
      "|-------|----------------|------------|-----|----------|\n";
  bool areAllSame = true;
  for (size_t row = 0; row < std::max(stored.size(), replayed.size()); ++row) {
    // Lists of different length never agree: with three stored and two replayed, row 2 is marked
    // X. The length test stands first because it guards the access to both lists. Actor and skill
    // are printed but do not count.
    const bool isSame = row < std::min(stored.size(), replayed.size()) &&
                        stored[row].value == replayed[row].value &&
                        stored[row].time == replayed[row].time;
    areAllSame &= isSame;
    table += Format("|  {0}  |{1}||{2}|\n", isSame ? " " : "X", CommandSide(state, stored, row),
                    CommandSide(state, replayed, row));
  }
  LogInfo(areAllSame ? "[Tollen]大招數值一致" : "[Tollen]大招數值\"不\"一致");
  LogInfo(table);
}

void PrintEffects(const BattleState& state, const std::string& title,
                  const std::vector<RBattleReplayLogEffect>& effects) {
  constexpr std::array kTypes{"Damage", "Healing", "Buff", "Knockback", "Shield"};
  std::string table = title +
                      "\n| UltLogIndex |  Type  | IsMiss | IsCritical | Value | TargetIdx(CardID) |"
                      "\n|-------------|--------|--------|------------|-------|-------------------|"
                      "\n";
  for (const RBattleReplayLogEffect& effect : effects) {
    // The type is the index into the names above, so their order matters. A negative one becomes a
    // huge number here and, like others without a name, is printed as a number.
    const size_t type = static_cast<size_t>(effect.type);
    table +=
        Format("|{0,13}|{1,8}|{2,8}|{3,12}|{4,7}|{5,12}({6,5})|\n", effect.ultLogIndex,
               type < kTypes.size() ? kTypes[type] : std::to_string(effect.type), effect.isMiss,
               effect.isCritical, effect.value, effect.targetIdx, CardOf(state, effect.targetIdx));
  }
  LogInfo(table);
}
}  // namespace

void ReplayCheck::PrintUltimates(const RBattleSystem::IBattleSystem* replay,
                                 const BattleMapInformation* map) {
  BattleReplayLog& stored = *BattleDataCache::battleReplayLog;
  ReadTexts(stored.rbattleUltEffects, stored.rbattleUltEffectStrings);
  ReadTexts(stored.rbattleUltLogs, stored.rbattleUltLogStrings);
  // The choice changes more than the table of effects: launched effects also enter the value of
  // each command, which PrintCommands compares.
  const bool wantsAll = map && map->saveDetailBattleLogWithAllEffect;
  UltimateLog replayed;
  BattleState state;
  if (replay) {
    replayed =
        UltimateLog::Collect(replay->GetBattleLog(), wantsAll ? UltimateLog::Effects::All
                                                              : UltimateLog::Effects::Immediate);
    state = replay->GetCurrentBattleState();
  }
  PrintCommands(state, stored.rbattleUltLogs, replayed.commands);
  PrintEffects(state, "DBLog", stored.rbattleUltEffects);
  PrintEffects(state, "Replay", replayed.effects);
  LogWarning("[Tollen]The results below this line are not to be trusted.");
}

void ReplayCheck::CompareBattleLog(const std::string& storedLog) {
  const BattleLog& stored = *BattleDataCache::replayRawData;
  const std::string& replayed = BattleDataCache::battleLog;
  if (storedLog.empty() || replayed == storedLog) return LogInfo("驗證成功!");
  // Here the stored log only has to occur within the replayed one: "AB" passes against "ABCD".
  if (stored.result == BATTLE_RESULT::RETREAT) {
    // The replay has gone on where the player left.
    if (replayed.find(storedLog) != std::string::npos) LogInfo("驗證成功!");
    return;
  }
  constexpr char kProblem[] = "驗證失敗-battleLog不符合";
  LogInfo(kProblem);
  // The problem is set first, because the save notes the battle with it.
  ReplayCheckPort::Current().setCheckProblem(kProblem);
  ReplayCheckPort::Current().SaveFailedReplay();
}
