/*
 * Turns a scenario into battle data, runs the lane battle on it and prints the log as text. Tables
 * have to be loaded before a LaneBattle is constructed, since construction looks up cards in them.
 * Both ways of running begin with Start, which seeds the random numbers and initializes the system
 * with time held at 0, and then raise that limit. Files, cards or quests that cannot be found are
 * reported as test failures.
 */
#include "battle/rules/LaneBattle.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <limits>

#include "battle/OwnSettings.h"
#include "engine/files/Files.h"
#include "engine/values/TextFormat.h"
#include "masterdata/Table.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/skills/AbilityStatus.h"
#include "model/social/PlayerData.h"

using namespace RBattleSystem::Data;

namespace {
constexpr char kData[] = "tests/battle/rules/data/";

std::string ReadData(const std::string& path) {
  auto text = ReadFile(path);
  if (!text) ADD_FAILURE() << "There is no " << path;
  return text.value_or("");
}

// Those that an entry has, each with its name.
std::string Details(const BattleLogEntry& entry) {
  std::string text;
  // Leaves out a value equal to `usual` to keep lines short. For a buff ID that is -1, so buff 0
  // is still shown, while a walk to position 0 shows no `to`.
  auto add = [&](const char* name, int value, int usual = 0) {
    if (value != usual) text += Format(" {0} {1}", name, value);
  };
  add("forward", entry.forward);
  add("to", entry.movingGoalPos);
  add("by", entry.movingReachTime);
  // Signed by the direction: a value of 200 with direction -1 reads `push -200`.
  add("push", entry.knockbackValue * entry.knockbackDir);
  add("skill", entry.skillIndex);
  add("effect", entry.skillEffectID);
  add("level", entry.skillEnhance);
  add("caster", entry.casterIdx);
  add("target", entry.defaultTargetIndex);
  add("lands", entry.skillEffectPos);
  add("faces", entry.skillEffectForward);
  add("buff", entry.buffID, -1);
  if (entry.isIdle) text += " idle";
  if (entry.isAutoUlt) text += " auto";
  if (entry.isAllyWin) text += " won";
  return text;
}

std::string Result(const EffectResult& result) {
  // Indexed by the numeric value of the result's type, so the order has to follow that enum and a
  // new type needs a name here.
  static constexpr const char* names[] = {"damage", "heal", "buff", "push", "shield"};
  std::string text =
      Format("; {0} {1} {2}", result.targetIdx, names[static_cast<int>(result.type)], result.value);
  for (int buff : result.buffIDs) text += Format(" +{0}", buff);
  if (result.isMiss) text += " miss";
  if (result.isCritical) text += " critical";
  if (result.isFromBuff) text += " from buff";
  return text;
}
}  // namespace

LaneScenario LaneScenario::Load(const std::string& name) {
  LaneScenario scenario;
  std::string problems;
  // The inner parentheses make a string first, as two character arrays cannot be joined with `+`.
  EXPECT_TRUE(ReadJson(ReadData(kData + ("battles/" + name) + ".json"), scenario, &problems))
      << problems;
  return scenario;
}

void LoadBattleTables(const std::string& folder) {
  UseOwnSettings();
  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    // Subfolders are passed over, such as Map/ in the game's tables, whose quests TakeQuest reads
    // by itself.
    if (!file.is_regular_file()) continue;
    EXPECT_TRUE(TableFile::Fill(file.path().filename().string(), ReadData(file.path())))
        << file.path();
  }
}

LaneBattle::LaneBattle(const LaneScenario& scenario)
    : data(std::make_shared<BattleData>()), scenario_(scenario) {
  // These come before TakeQuest, which replaces win type, time limit and settings with those of
  // the quest and the game. The seed stays the scenario's.
  data->winType = scenario.winType;
  data->timeLimit = scenario.timeLimit;
  data->randomSeed = scenario.seed;
  data->settings = scenario.settings;
  data->heroineSkillIndex = scenario.heroineSkill;
  // A list so that there can be none; of several, the last one stays.
  for (const LaneUnit& unit : scenario.heroine) data->heroineUnit = Build(unit, 0);
  if (!scenario.map.empty()) TakeQuest();

  for (const LaneUnit& unit : scenario.units) data->units.push_back(Build(unit, 0));
  for (const auto& group : scenario.enemyGroups) {
    // An empty group still gets its place, so the groups after it keep their wave numbers.
    auto& enemies = data->enemyGroups.emplace_back();
    for (const LaneUnit& unit : group) enemies.push_back(Build(unit, 1));
  }
  for (const LaneUnit& unit : scenario.enemyHeroines) {
    data->enemyHeroineUnits.push_back(Build(unit, 1));
  }
}

void LaneBattle::TakeQuest() {
  BattleMapData& maps = BattleMapData::GetInstance();
  // Read from the game's own content, whichever folder the other tables came from.
  EXPECT_TRUE(maps.SetDataInfo(ReadData("content/tables/Map/" + scenario_.map + ".json")));
  auto quests = maps.GetTable();
  auto found = std::find_if(quests->begin(), quests->end(),
                            [&](const auto& quest) { return quest.questID == scenario_.quest; });
  if (found == quests->end()) {
    ADD_FAILURE() << "There is no quest " << scenario_.quest;
    return;
  }
  data->timeLimit = found->maxTurn;
  // Only the first win condition of a quest is used; a quest without one gets 0.
  data->winType = found->winType.empty() ? 0 : static_cast<int>(found->winType[0]);
  data->settings = BattleSettings::FromConfig();
  // Kept in the battle's own copy of the scenario, because Start is where the buffs are handed to
  // the context.
  scenario_.globalBuffs = found->globalBuff;

  auto owner = std::make_shared<PlayerData>();
  owner->profile = std::make_shared<UserInfo>();
  size_t next = 0;
  for (const BattleMapPoint& point : found->pointObject) {
    std::shared_ptr<Card> card;
    RecordPtr<CardInformation> info;
    if (point.IsOpenSlot()) {
      // Open slots take the scenario's units in order. With two units and three slots, the third
      // slot stays empty.
      if (next == scenario_.units.size()) continue;
      const LaneUnit& unit = scenario_.units[next++];
      info = CardData::GetInstance().GetDataInfo(unit.card);
      // `next` has already moved on, so the first card is called "C1", and no two share a name.
      card = std::make_shared<Card>("C" + std::to_string(next), unit.card, info->rare, 0, 0, 0);
      card->SetLevel(unit.level, info.get());
    } else if (point.type != BattleMapPoint::PointType::Enemy) {
      continue;
    }
    // For an enemy `info` and `card` are still null here, so the quest and its point have to
    // describe it.
    auto unit = std::make_shared<BattleUnit>(BattleUnitData(&*found, &point, info, owner, card));
    if (unit->Faction() == 0) {
      data->units.push_back(unit);
    } else {
      size_t wave = static_cast<size_t>(point.wave);
      // Points may name waves in any order: a first enemy of wave 2 makes three groups, of which 0
      // and 1 stay empty until a point fills them.
      if (wave >= data->enemyGroups.size()) data->enemyGroups.resize(wave + 1);
      data->enemyGroups[wave].push_back(unit);
    }
  }
}

LaneBattle::UnitPtr LaneBattle::Build(const LaneUnit& unit, int faction) {
  BattleUnitData built(context);
  built.infoRef = CardData::GetInstance().GetDataInfo(unit.card);
  if (!built.infoRef) {
    ADD_FAILURE() << "There is no card " << unit.card;
    return nullptr;
  }
  const CardInformation& card = *built.infoRef;
  // Identity, element, reach and skill order come from the card, the fighting stats from the
  // scenario. The unit's `level` plays no part here.
  built.id = card.id;
  built.Team = faction;
  built.elem = card.elem;
  built.attackRange = card.attackRange;
  built.radius = card.radius;
  built.initPos = card.initPos;
  built.startSkillSequence = card.startSkillSequence;
  built.loopSkillSequence = card.loopSkillSequence;
  built.isCannotBeMoved = unit.isCannotBeMoved;
  built.hp = built.maxHp = unit.hp;
  built.atk = unit.atk;
  built.def = unit.def;
  built.mag = unit.mag;
  built.mdef = unit.mdef;
  built.agi = unit.agi;
  built.mp = unit.mp;
  built.status_all = std::make_shared<AbilityStatus::ForDouble>();
  built.status_all->criRate = unit.criRate;
  // An empty list stands for the card's own skills, so a unit without any has to have its
  // SkillList cleared after construction.
  for (int skill : unit.skills.empty() ? card.skills : unit.skills) {
    built.SkillList.push_back(std::make_shared<BattleSkillData>(skill, 0));
  }
  if (card.ultimate > 0) built.ultimateSkill = std::make_shared<BattleSkillData>(card.ultimate, 2);
  auto laneUnit = std::make_shared<BattleUnit>(built);
  laneUnit->SetFaction(faction);
  return laneUnit;
}

void LaneBattle::Start() {
  // Start can be called again on the same battle, so buffs and random numbers go back to their
  // beginning.
  context.buffs.Reset();
  context.buffs.SetGlobalBuff(scenario_.globalBuffs);
  context.random.Seed(data->randomSeed);
  system.Initialize(data);
  system.SetAutoUseUltimateSkill(scenario_.isAuto);
  system.SetEnemyAutoUseUltimateSkill(scenario_.isEnemyAuto);
  // Set before the log is generated, which would otherwise not stop at time 0 to wait for
  // commands.
  system.SetSimulateTillTime(0);
  system.SetSimulateWave(0);
  system.GenerateBattleLog();
}

std::string LaneBattle::Compute() {
  Start();
  // -1 lifts the time limit, so a single Advance has to reach the end.
  system.SetSimulateTillTime(-1);
  EXPECT_FALSE(system.Advance());
  return Text();
}

void LaneBattle::Run(Detail detail) {
  Start();
  for (const LaneCommand& command : scenario_.commands) {
    // The log is brought just up to the command's wave and time before the command is queued, so
    // commands are played in the order of the list.
    system.SetSimulateWave(command.wave);
    system.SetSimulateTillTime(command.time);
    system.Advance();
    EXPECT_TRUE(system.AddUltimateSkill(command.actor, command.time))
        << "Unit " << command.actor << " cannot fire at " << command.time;
  }
  // A huge limit rather than none: without a limit walks are merged on the way, and kAllSteps
  // could not show each step.
  system.SetSimulateWave(std::numeric_limits<int>::max());
  system.SetSimulateTillTime(std::numeric_limits<int>::max());
  system.Advance();
  if (detail == kMergedWalks) system.MergeAllMovingLog();
}

std::string LaneBattle::Text() const {
  std::string text;
  for (const BattleLogEntry* entry : system.GetBattleLog()) {
    // The number behind `#` is the action's own, the one behind `<` that of its source. Stored
    // logs are compared with this text, so a change of format changes all of them.
    text += Format("{0,5} #{1}<{2} {3} {4} at {5} hp {6}", entry->time, entry->uniqueActionID,
                   entry->sourceActionID, entry->actorIdx, NameOf(entry->actType), entry->actorPos,
                   entry->actorHP);
    text += Details(*entry);
    for (const EffectResult& result : entry->effectResults) text += Result(result);
    text += '\n';
  }
  return text;
}
