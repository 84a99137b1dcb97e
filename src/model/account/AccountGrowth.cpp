/*
 * Turns the levels and learned nodes kept in a UserInfo into stat bonuses, and tells whether a
 * next step is open and affordable. Nearly all of it loops over GrowthStats, which ties each
 * AbilityType to its configured name and its place in a stat block. The three bonuses are kept in
 * the UserInfo after their first calculation, so whoever changes the levels or nodes behind them
 * has to ask once with `calculate` set. Prices and gains come from the master data, while owned
 * items are read from the signed-in account.
 */
#include "model/account/AccountGrowth.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "core/settings/ConfigDoubleData.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "engine/values/Contains.h"
#include "engine/values/Rounding.h"
#include "masterdata/account/CurveAbilityData.h"
#include "masterdata/account/CurveData.h"
#include "masterdata/account/YggdrasillData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/items/Item.h"
#include "masterdata/quests/DefPointData.h"
#include "masterdata/quests/ExpeditionAreaData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "masterdata/skills/AttributeKey.h"
#include "masterdata/skills/SkillData.h"
#include "model/ClientData.h"
#include "model/account/GuildSkillCosts.h"
#include "model/account/UserInfo.h"

namespace {
using AbilityStatus::ForInt;

int Config(std::string_view key) { return ConfigIntData::GetInstance().GetConfig(key); }

// Levels of rates are kept as real numbers.
int LevelOf(const AbilityStatus::Stat& stat, const ForInt& levels) {
  return SaturatingCast<int>(stat.Of(levels));
}

// A stat lives either in a whole-number member or in a real one, and `whole` is null for the
// latter. Values for whole members are brought into the range of int.
void SetStat(ForInt& status, const AbilityStatus::Stat& stat, double value) {
  if (stat.whole) {
    status.*stat.whole = SaturatingCast<int>(value);
  } else {
    status.*stat.rate = value;
  }
}

// For a whole stat the sum becomes an int after each addition, so fractions do not carry over from
// one gain to the next.
void AddStat(ForInt& status, const AbilityStatus::Stat& stat, double value) {
  SetStat(status, stat, stat.Of(status) + value);
}

// The enum's number serves as index, which is why the table in GrowthStats has to follow the
// enum's order without gaps.
const GrowthStat& StatOf(AbilityType type) { return GrowthStats()[static_cast<size_t>(type)]; }

// A bonus is worked out when there is none yet, or when the caller knows that it has changed.
template <typename Calculate>
const ForInt& Keep(std::optional<ForInt>& bonus, bool calculate, Calculate calculateInto) {
  if (!bonus || calculate) {
    // A bonus that exists is handed over with its old values, so the calculation must overwrite or
    // clear them. As it is refilled in place, references returned earlier stay good and show the
    // new values.
    if (!bonus) bonus.emplace();
    calculateInto(*bonus);
  }
  return *bonus;
}

// Needed before bonuses that are summed up with AddStat; otherwise a second calculation would add
// to the result of the first.
void ClearGrowth(ForInt& bonus) {
  for (const GrowthStat& growth : GrowthStats()) SetStat(bonus, growth.stat, 0);
}

// A node carries its gain as a real or a whole number and says which; one without an ability key
// adds nothing.
void AddNode(ForInt& bonus, const YggdrasillInformation& node) {
  const std::string_view key = node.GetAbilityKey();
  const double gain = node.ValueIsDouble() ? node.GetDoubleValue() : node.GetIntValue();
  if (!key.empty()) AddStat(bonus, *AbilityStatus::FindStat(key), gain);
}

int CollectionCurve() { return Config("2_lobby_expeditionCollection_curveAbilityType1"); }

// True as soon as one stat is below the highest level and its next step can be paid. The cheap
// exclusions come first: no refine type, an area not yet open, nothing to raise.
bool CanCollect(const ExpeditionInformation& expedition) {
  if (expedition.refineType < 0) return false;
  const ClientData& account = ClientData::instance();
  auto area = ExpeditionAreaData::GetInstance().GetDataInfo(expedition.areaID);
  if (!area || !area->CanOpenArea(&account.myQuestProgress)) return false;
  if (ExpeditionCollection::GetAbilityTypeListByExpedition(expedition).empty()) return false;
  int maxLevel = ExpeditionCollection::GetMaxLevel(expedition.id);
  for (const GrowthStat& growth : GrowthStats()) {
    int level = ExpeditionCollection::GetAbilityLevel(expedition.id, growth.type);
    if (level >= maxLevel) continue;
    // Each expedition takes a run of eight refine types, one per stat: with a base of 100, ATK is
    // 101 and SkillPowerRate 107. The entry for the level now held lists what the step up from it
    // requires.
    int refineType = expedition.refineType + static_cast<int>(growth.type);
    auto step = RefineData::GetInstance().GetDataInfo(refineType, level, false);
    if (step && account.IsConsumeEnough(step->GetAllRequire())) return true;
  }
  return false;
}
}  // namespace

std::span<const GrowthStat> GrowthStats() {
  // Built on the first call and not changed afterwards, so the returned span stays valid for
  // callers that keep it.
  static const std::vector<GrowthStat> stats = [] {
    const std::tuple<AbilityType, const char*, const char*> names[] = {
        {AbilityType::HP, "HP", "hp"},
        {AbilityType::ATK, "ATK", "atk"},
        {AbilityType::DEF, "DEF", "def"},
        {AbilityType::MAG, "MAG", "mag"},
        {AbilityType::MDEF, "MDEF", "mdef"},
        {AbilityType::CriRate, "CriRate", "criRate"},
        {AbilityType::CriDamageRate, "CriDamageRate", "criDamageRate"},
        {AbilityType::SkillPowerRate, "SkillPowerRate", "skillPowerRate"},
    };
    std::vector<GrowthStat> list;
    for (const auto& [type, name, stat] : names) {
      list.push_back({type, name, *AbilityStatus::FindStat(stat)});
    }
    return list;
  }();
  return stats;
}

// Zero without a profile, and also for a stored level below zero, so that prices are not worked
// out from a negative level.
int TeamTraining::GetAbilityLevel(AbilityType type) {
  const auto& profile = ClientData::instance().myProfile;
  if (!profile) return 0;
  return std::max(LevelOf(StatOf(type).stat, profile->teamTrainingAbilityLevel), 0);
}

// With layers of 10, level 23 in layer 2 has taken 23 - 2 * 10 = 3 steps. Without a profile the
// player's layer counts as 0.
int TeamTraining::GetLevelInLayer(int abilityLevel, int currentLayer, int layerInterval) {
  const auto& profile = ClientData::instance().myProfile;
  if (currentLayer == -1) currentLayer = profile ? profile->GetTeamTrainingLayer() : 0;
  if (layerInterval == -1) layerInterval = Config("2_lobby_teamTraining_layerInterval");
  return abilityLevel - currentLayer * layerInterval;
}

int TeamTraining::CalcualteConsumeNeed(int level) {
  auto factor = static_cast<float>(
      ConfigDoubleData::GetInstance().GetConfig("teamTraining_consumeFactor", -1));
  // Single precision matters to the rounding up. With a factor of 0.07, level 99 costs 100 * 0.07
  // = 7; in double the product lies a trace above 7 and would cost 8.
  return SaturatingCast<int>(std::ceil(static_cast<float>(level + 1) * factor));
}

double TeamTraining::GetAbilityValue(int level, std::string_view abilityName) {
  if (level < 1) return 0;
  std::string key = "teamTraining_abilityFactor_" + std::string(abilityName);
  auto factor = static_cast<float>(ConfigDoubleData::GetInstance().GetConfig(key, -1));
  // Rounded down: a factor of 2.5 gives 7 at level 3. A negative factor counts as zero, so
  // training cannot lower a stat.
  return std::floor(std::max(factor, 0.0f) * static_cast<float>(level));
}

std::vector<AbilityType> ExpeditionCollection::GetAbilityTypeListByExpedition(
    const ExpeditionInformation& expedition) {
  std::vector<AbilityType> types;
  for (const GrowthStat& growth : GrowthStats()) {
    int refineType = expedition.refineType + static_cast<int>(growth.type);
    // An entry for level 0 is what marks a stat as one that can be raised here, since every
    // collection starts from there.
    if (RefineData::GetInstance().GetDataInfo(refineType, 0, false)) types.push_back(growth.type);
  }
  return types;
}

// Zero when the curve has no steps for the expedition, which leaves CanCollect nothing to offer.
int ExpeditionCollection::GetMaxLevel(int expeditionID) {
  int highest = 0;
  for (const auto& step :
       CurveAbilityData::GetInstance().GetDataInfos(CollectionCurve(), expeditionID)) {
    highest = std::max(highest, step->ordinal);
  }
  return highest;
}

int ExpeditionCollection::GetAbilityLevel(int expeditionID, AbilityType type) {
  const auto& profile = ClientData::instance().myProfile;
  if (!profile) return 0;
  auto levels = profile->expeditionCollectionLevel.Find(std::to_string(expeditionID));
  // An expedition without stored levels counts as level 0.
  return levels ? LevelOf(StatOf(type).stat, *levels) : 0;
}

int QuickIdleGame::GetConsumeValue(const DefPointInformation& point, int played) {
  // Under the rule "curve" consume_value is the number of a curve and not a price. After two games
  // the third is due, so step 3 is looked up; a missing step makes the game cost 0.
  if (point.consume_rule != "curve") return point.consume_value;
  auto step = CurveData::GetInstance().GetDataInfo(point.consume_value, played + 1);
  return step ? step->param : 0;
}

const ForInt* UserInfo::GetLibraryAbility(int id) const {
  return libraryAbilityDictionary.Find(std::to_string(id));
}

// The stat that lags furthest behind sets the layer: levels 12, 25 and 30 with an interval of 10
// give 12 / 10 = 1.
int UserInfo::GetTeamTrainingLayer() const {
  std::optional<int> lowest;
  for (const GrowthStat& growth : GrowthStats()) {
    // Stats stored at -1 or lower take no part, or they would hold the layer down for the others.
    if (growth.stat.Of(teamTrainingAbilityLevel) <= -1) continue;
    int level = LevelOf(growth.stat, teamTrainingAbilityLevel);
    lowest = std::min(level, lowest.value_or(level));
  }
  int interval = Config("2_lobby_teamTraining_layerInterval");
  int layer = lowest.value_or(0) / (interval < 1 ? 10 : interval);
  int maxLayer = Config("2_lobby_teamTraining_maxLayer");
  // Layers count from 0, so a maximum of 3 ends at layer 2. A maximum below 1 sets no limit.
  return maxLayer < 1 ? layer : std::min(layer, maxLayer - 1);
}

// Each of the eight stats is set and not added to, so nothing has to be cleared first.
const ForInt& UserInfo::GetTeamTrainingAbility(bool calculate) const {
  return Keep(cachedTeamTrainingAbility_, calculate, [this](ForInt& bonus) {
    for (const GrowthStat& growth : GrowthStats()) {
      int level = LevelOf(growth.stat, teamTrainingAbilityLevel);
      SetStat(bonus, growth.stat, TeamTraining::GetAbilityValue(level, growth.stat.name));
    }
  });
}

// The layer comes from this object, but levels and items from the signed-in account, so the answer
// is meaningful for that player's own UserInfo.
bool UserInfo::CanEnhanceTeamTraining() const {
  int layer = GetTeamTrainingLayer();
  int interval = Config("2_lobby_teamTraining_layerInterval");
  int item = Config("2_lobby_teamTraining_consumeItemID");
  std::string active =
      ConfigStringData::GetInstance().GetConfig("2_lobby_teamTraining_active_type");
  auto canEnhance = [&](const GrowthStat& growth) {
    if (!active.empty() && active.find(growth.name) == std::string::npos) return false;
    int level = TeamTraining::GetAbilityLevel(growth.type);
    // A stat that has filled the layer waits until the slowest one lifts it: in layer 1 with an
    // interval of 10, level 20 has taken 10 steps and is full, level 19 has one left.
    if (TeamTraining::GetLevelInLayer(level, layer, interval) >= interval) return false;
    return ClientData::instance().IsConsumeEnough(item, TeamTraining::CalcualteConsumeNeed(level));
  };
  return std::any_of(GrowthStats().begin(), GrowthStats().end(), canEnhance);
}

bool UserInfo::IsLearnedAtYggdrasill(int id) const { return Contains(yggdrasillLearnedIDs, id); }

const ForInt& UserInfo::GetYggdrasillAbility(bool calculate) const {
  return Keep(cachedYggdrasillAbility_, calculate, [this](ForInt& bonus) {
    ClearGrowth(bonus);
    for (int id : yggdrasillLearnedIDs) {
      // Learned nodes that the table does not know are passed over.
      if (auto node = YggdrasillData::GetInstance().GetDataInfo(id)) AddNode(bonus, *node);
    }
  });
}

bool UserInfo::HasYggdrasillCanLearn() const {
  int item = Config("2_lobby_yggdrasill_consumeItemID");
  auto nodes = YggdrasillData::GetInstance().GetTable();
  return std::any_of(nodes->begin(), nodes->end(), [&](const YggdrasillInformation& node) {
    if (IsLearnedAtYggdrasill(node.id)) return false;
    // A negative requireID means that the node needs no other before it.
    if (node.requireID >= 0 && !IsLearnedAtYggdrasill(node.requireID)) return false;
    return node.consumeNeed <= 0 || ClientData::instance().IsConsumeEnough(item, node.consumeNeed);
  });
}

int UserInfo::GetTotalExpeditionCollectionLevel() const {
  int total = 0;
  for (const auto& [expedition, levels] : expeditionCollectionLevel) {
    for (const GrowthStat& growth : GrowthStats()) total += LevelOf(growth.stat, levels);
  }
  return total;
}

const ForInt& UserInfo::GetExpeditionCollectionAbility(bool calculate) const {
  return Keep(cachedExpeditionCollectionAbility_, calculate, [this](ForInt& bonus) {
    ClearGrowth(bonus);
    for (const auto& [expedition, levels] : expeditionCollectionLevel) {
      int64_t expeditionID;
      // The keys are expedition numbers written as text; one that does not parse adds nothing.
      if (!ParseJsonKey(expedition, expeditionID)) continue;
      for (const GrowthStat& growth : GrowthStats()) {
        auto step = CurveAbilityData::GetInstance().GetDataInfo(
            CollectionCurve(), static_cast<int>(expeditionID), LevelOf(growth.stat, levels));
        // The entry for a level holds its whole gain: at level 3 only step 3 is added, not steps 1
        // and 2 as well. Gains of different expeditions add up.
        if (step) AddStat(bonus, growth.stat, growth.stat.Of(*step));
      }
    }
  });
}

bool UserInfo::CanEnhanceExpeditionCollection() const {
  auto expeditions = ExpeditionData::GetInstance().GetTable();
  return std::any_of(expeditions->begin(), expeditions->end(), CanCollect);
}

bool UserInfo::IsLearnedGuildSkill(int id) const { return Contains(guildSkills, id); }

// A negative usedPoint asks for the points to be counted from the learned skills; callers that
// know the sum can pass it and spare the loop.
int UserInfo::GetRestGuildPoint(int usedPoint) const {
  const ClientData& account = ClientData::instance();
  if (Config("guildSkill_Point_isItem") == 1) {
    int item = ItemData::GetInstance().GetIDByUsage(ItemData::UsageType::GUILD_PT);
    auto held = FindFirst(account.myItems, [item](const Item& owned) { return owned.id == item; });
    // Where the points are an item, the amount held is already what is left, so usedPoint plays no
    // part.
    return held ? held->amount : 0;
  }
  if (usedPoint < 0) {
    usedPoint = 0;
    for (const auto& skill : SkillData::GetInstance().GetGuildSkills()) {
      if (IsLearnedGuildSkill(skill->id)) usedPoint += skill->learnPoint;
    }
  }
  // For example, 120 card levels, 10 points from cards and 5 from VIP, less 35 used, leave 100.
  return GetAttribute(AttributeKey::Account::cardLvSum) + account.GetCardProvideGuildPoint() +
         account.GetVIPProvideGuildPoint() - usedPoint;
}

// The remaining points are worked out once, ahead of the loop. A skill then has to fit within them
// and its other costs must be affordable too.
bool UserInfo::HasGuildSkillCanLearn() const {
  int rest = GetRestGuildPoint();
  auto skills = SkillData::GetInstance().GetGuildSkills();
  return std::any_of(skills.begin(), skills.end(), [&](const auto& skill) {
    return !IsLearnedGuildSkill(skill->id) && skill->learnPoint <= rest &&
           ClientData::instance().IsConsumeEnough(GuildSkillCosts::ToLearn(*skill));
  });
}
