/*
 * Turns a Preparation into the input of a battle, runs it to its end inside the constructor, and
 * keeps the log both raw and as readable events, which the queries then search. Prepared orders
 * are handed out one by one through a player object; without orders no such object is made. The
 * log, the settings, the random generator and the buffs are shared by all battles, so the
 * constructor resets them before it builds anything. TurnTest has to fill the tables first,
 * because cards and skills are looked up there, and it clears the shared state after each test.
 */
#include "battle/classic/PreparedBattle.h"

#include <algorithm>
#include <cstdio>
#include <deque>
#include <filesystem>
#include <map>
#include <sstream>

#include "battle/OwnSettings.h"
#include "battle/rules/BattleReplayLog.h"
#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/objects/Object.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/skills/SkillData.h"
#include "model/account/UserInfo.h"

namespace {
using Cache = BattleDataCache;

// Grudge grows with the turn: in turn 7 a damage of 100 becomes 200, plus the random part.
constexpr char kSkillFunctions[] = R"(
  function Hundred() return 100 end
  function Nothing() return 0 end
  function Grudge(turn, caster, target, damage) return damage * (1 + turn / 7) + math.random(9) end
)";

// Stands in for the command panel and the target prompt.
class OrderGiver : public TurnBaseBattleUIBase {
 public:
  // Is called while the constructor of PreparedBattle is still in Run, so it may use only what was
  // set up before that.
  void ShowBattleCommand(std::shared_ptr<TurnUnit> unit) override {
    // Names are joined without a separator, which stays readable because tests name their units
    // with single letters.
    battle->asked += unit->assetID;
    const Order order = orders.empty() ? Order() : orders.front();
    if (!orders.empty()) orders.pop_front();
    // Both flags are written anew for each order, so that no step back is left over from the order
    // before.
    isBack_ = order.skill == Order::kBack;
    isBackFromTarget_ = order.skill == Order::kBackFromTarget;
    // A step back leaves the unit untouched. A step back from the target goes on and still fills
    // in a command.
    if (isBack_) return;
    // Zero and the negative kBackFromTarget both end in the normal attack.
    unit->NextSkillID = order.skill > 0 ? order.skill : unit->NormalAttackID();
    if (!order.target.empty()) unit->NextTarget = &battle->Unit(order.target);
    if (order.guildSkill == 0) return;
    battle->field().guildCommand = {
        SkillData::GetInstance().GetDataInfo(order.guildSkill),
        order.guildTarget.empty() ? nullptr : &battle->Unit(order.guildTarget)};
  }
  bool BattleCommandIsBack() const override { return isBack_; }
  void SetBattleCommandIsBack(bool value) override { isBack_ = value; }
  bool TargetSelectPanelIsBack() const override { return isBackFromTarget_; }
  void SetTargetSelectPanelIsBack(bool value) override { isBackFromTarget_ = value; }

  // Must be set before the battle runs, since targets are looked up by name through it.
  PreparedBattle* battle = nullptr;
  std::deque<Order> orders;

 private:
  bool isBack_ = false, isBackFromTarget_ = false;

  FIELDS(OrderGiver, TurnBaseBattleUIBase)
};
REGISTER_COMPONENT(OrderGiver);

std::shared_ptr<BattleSkillData> Learn(int id) { return std::make_shared<BattleSkillData>(id, 0); }

std::shared_ptr<BattleUnitData> Build(const PreparedUnit& prepared, const BattleMapPoint& point) {
  auto unit = std::make_shared<BattleUnitData>();
  unit->id = prepared.card;
  unit->infoRef = CardData::GetInstance().GetDataInfo(prepared.card);
  unit->Name = unit->assetID = prepared.name;
  unit->Team = static_cast<int>(point.type);
  unit->x = point.x;
  unit->wave_id = prepared.wave;
  unit->battle_id = prepared.battle;
  unit->elem = prepared.elem;
  unit->hp = prepared.hp;
  // Without a maxHp the unit starts unhurt: 1000 and 0 give 1000, while 50 and 99 give a wounded
  // unit.
  unit->maxHp = std::max(prepared.hp, prepared.maxHp);
  unit->mp = prepared.mp;
  unit->agi = prepared.agi;
  // The same values for everyone, so that differences in damage come from skills, elements and
  // buffs.
  unit->atk = unit->mag = 30;
  unit->def = unit->mdef = 20;
  for (int id : prepared.skills) unit->SkillList.push_back(Learn(id));
  // Team 0 is the allies' side. They get the skill that hits, enemies the one that idles.
  if (prepared.skills.empty()) unit->SkillList.push_back(Learn(unit->Team == 0 ? 1 : 2));
  if (prepared.ultimate != 0) unit->ultimateSkill = Learn(prepared.ultimate);
  for (int id : prepared.passives) unit->passiveSkillList.push_back(Learn(id));
  for (int id : prepared.memories) unit->memorySkillList[id] = Learn(id);
  return unit;
}

TurnBattleInput InputOf(const Preparation& preparation) {
  auto profile = std::make_shared<UserInfo>();
  profile->UID = "GM";
  profile->guildSkills = {64001, 64002, 64020};
  auto map = std::make_shared<BattleMapInformation>();
  TurnBattleInput input{
      .map = map,
      .profile = profile,
      .allyKnightSkills = preparation.knightSkills,
      .script = {preparation.script, "InitRandomSeed = math.randomseed", kSkillFunctions},
      .isReplay = preparation.isReplay};
  // Allies come first, then enemies. The constructor walks the units in this same order to lay
  // their buffs, so both loops must change together.
  for (const auto* side : {&preparation.allies, &preparation.enemies}) {
    for (const PreparedUnit& unit : *side) {
      BattleMapPoint& point = map->pointObject.emplace_back();
      // The comparison gives 0 for allies and 1 for enemies, and Build takes the team from it.
      point.type = static_cast<BattleMapPoint::PointType>(side == &preparation.enemies);
      // Places are numbered through both sides: after two allies the first enemy stands at 3.
      point.x = static_cast<float>(map->pointObject.size());
      point.id = unit.card;
      point.host = unit.host;
      point.battle = unit.battle;
      input.units.push_back(Build(unit, point));
    }
  }
  map->maxTurn = preparation.maxTurn;
  if (!preparation.script.empty()) map->script = "prepared";
  // Any value but 0 asks for holding out, also -1. With 0 the map keeps its own conditions.
  if (preparation.surviveTurns != 0) {
    map->winType = {BattleMapInformation::WinCondition::SurviveTurns};
    map->winParam1 = {preparation.surviveTurns};
  }
  map->AutoSetup();
  return input;
}

// "t102c1#Xd100" becomes "damage X d100".
std::string Spell(const std::string& entry) {
  static const std::map<int, std::string> kNames = {
      {0, "turn"},     {1, "passive"}, {2, "reverse"},  {3, "memory"},   {10, "gainHP"},
      {11, "gainMP"},  {12, "loseHP"}, {13, "loseMP"},  {14, "blocked"}, {15, "selfBuff"},
      {16, "taunt"},   {100, "skill"}, {101, "heal"},   {102, "damage"}, {103, "buff"},
      {104, "unbuff"}, {105, "kill"},  {106, "revive"}, {107, "miss"}};
  constexpr char kLetters[] = "csbdp";
  // stoi stops at the first letter, so "102c1#Xd100" gives 102. A number without a name makes at()
  // throw.
  std::string text = kNames.at(std::stoi(entry.substr(1)));
  // Cuts the rest before each key letter. "c1#X" keeps what follows "#"; "d100" has no "#", and
  // since npos + 1 is 0 it is kept whole. A name with one of these small letters would be cut
  // apart, hence the capitals.
  for (size_t at = entry.find_first_of(kLetters); at != entry.npos;) {
    const size_t next = entry.find_first_of(kLetters, at + 1);
    const std::string part = entry.substr(at, next - at);
    text += " " + part.substr(part.find('#') + 1);
    at = next;
  }
  return text;
}
}  // namespace

PreparedBattle::PreparedBattle(const Preparation& preparation) {
  Cache::battleLog.clear();
  // A replay reads its commands from the cache, so there the settings have to stay.
  if (!preparation.isReplay) Cache::ClearSetting();
  BattleContext& context = BattleContext::Main();
  // Seeded before the battle is built, so that equal preparations draw equal numbers.
  context.random.Seed(preparation.seed);
  context.buffs.Reset();
  context.buffs.SetGlobalBuff(preparation.globalBuffs);

  if (preparation.orders.empty()) {
    battle_ = std::make_unique<UnwatchedBattle>(InputOf(preparation));
  } else {
    player_ = &Object::Create("Player");
    OrderGiver& giver = player_->Add<OrderGiver>();
    giver.battle = this;
    giver.orders.assign(preparation.orders.begin(), preparation.orders.end());
    battle_ = std::make_unique<UnwatchedBattle>(InputOf(preparation), giver);
  }
  // Relies on the field listing its units as InputOf gave them, including those that wait for a
  // later wave.
  auto unit = field().OriginListUnitData.begin();
  for (const auto* side : {&preparation.allies, &preparation.enemies}) {
    for (const PreparedUnit& prepared : *side) {
      for (int id : prepared.buffs) field().LayBuff(**unit, id, **unit, {});
      ++unit;
    }
  }

  result = battle_->Run();
  // A copy, because the next battle clears the shared log.
  log = Cache::battleLog;
  draws = context.random.GetCursor();
  std::istringstream entries(log);
  // The ";" that ends the last entry yields no empty event after it.
  for (std::string entry; std::getline(entries, entry, ';');) events_.push_back(Spell(entry));
}

PreparedBattle::~PreparedBattle() {
  if (player_) player_->Destroy();
}

std::string PreparedBattle::Text() const {
  std::string text;
  for (const std::string& event : events_) text += event + "\n";
  return text;
}

void PreparedBattle::Print() const { std::fputs(Text().c_str(), stdout); }

// Turn(0) gives what comes before the first start, such as the first ticks. A turn that was not
// played gives an empty text.
std::string PreparedBattle::Turn(int n) const {
  std::string text;
  int turn = 0;
  for (const std::string& event : events_) {
    if (event.starts_with("turn")) {
      ++turn;
    } else if (turn == n) {
      text += (text.empty() ? "" : ", ") + event;
    }
  }
  return text;
}

int PreparedBattle::TurnsPlayed() const { return Count("turn"); }

// The added spaces make whole words match: "skill A s1" does not count "skill A s16", yet "turn"
// counts "turn p1".
int PreparedBattle::Count(const std::string& event) const {
  return static_cast<int>(std::ranges::count_if(
      events_, [&](const std::string& told) { return (told + " ").starts_with(event + " "); }));
}

// Searches by command key, so the second of two units named X is "X#2". The fallen and the waiting
// are found too.
TurnUnit& PreparedBattle::Unit(const std::string& name) {
  for (const auto& unit : field().OriginListUnitData) {
    if (unit->commandKey == name) return *unit;
  }
  throw std::invalid_argument("There is no unit " + name);
}

void TurnTest::SetUp() {
  UseOwnSettings();
  // The sink holds this fixture, so TearDown has to remove it before the fixture goes.
  SetLogSink([this](LogLevel level, std::string_view line) {
    // Only the settings that battles need are there.
    const bool isSetting = line.find("Cannot find config") != line.npos;
    if (level == LogLevel::Error && !isSetting) errors_.append(line).push_back('\n');
    if (level == LogLevel::Info) printed.append(line).push_back(';');
  });
  for (const auto& file : std::filesystem::directory_iterator("tests/battle/classic/data/tables")) {
    EXPECT_TRUE(TableFile::Fill(file.path().filename().string(), ReadFile(file.path()).value()));
  }
  // Drops what loading has printed. Errors from loading are kept and fail the test.
  printed.clear();
}

void TurnTest::TearDown() {
  // Errors that a test expects must have been taken with TakeErrors before this.
  EXPECT_EQ(errors_, "");
  SetLogSink({});
  Cache::ClearSetting();
  BuffManager::GetInstance().Reset();
  ResetSingletons();
}
