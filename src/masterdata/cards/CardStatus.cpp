// What cards are worth: how they grow with level, rarity and limit breaks, what equipment and the
// account add, and how far they can grow.
#include <algorithm>

#include "core/settings/ConfigDoubleData.h"
#include "core/settings/ConfigIntData.h"
#include "engine/values/Rounding.h"
#include "masterdata/AccountPort.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/GetStatusInput.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/ItemData.h"

namespace {
// How fast cards grow. Read once, so that a card's stats never change while the game runs.
struct CardGrowth {
  static const CardGrowth& Current() { return Singleton<CardGrowth>(); }

  static double Read(std::string_view key, double fallback) {
    return ConfigDoubleData::GetInstance().GetFactor(key, fallback);
  }

  double rareBoost = Read("btf_rareBoost", 0.25);
  double limitBoost = Read("btf_limitBoost", 6);
  double cardLevelBoost = Read("btf_Card_LevelBoost", 20);
  double memoryCardLimitBoost = Read("btf_MCard_limitBoost", 5);
  double memoryCardLevelBoost = Read("btf_MCard_LevelBoost", 20);
};

// What a card gains on its whole way from the lowest to the highest rarity.
struct RareUpTotalBonus {
  static const RareUpTotalBonus& Current() { return Singleton<RareUpTotalBonus>(); }

  static int Read(std::string_view stat) {
    std::string key = "ability_add_from_rareUp_";
    // Negative settings count as 0, so a rise in rarity cannot lower a stat through this bonus.
    return std::max(ConfigIntData::GetInstance().GetConfig(key.append(stat), 0), 0);
  }

  // Agility is missing because it does not grow: GetStatus_base takes it from GetAGI() without
  // level, rarity or limit.
  int hp = Read("hp"), mp = Read("mp"), atk = Read("atk");
  int def = Read("def"), mag = Read("mag"), mdef = Read("mdef");
};

// Filled by position in the stat getters. The first three are all int, so a swapped order would
// compile and give wrong stats.
struct Growth {
  int level, rare, limit;
  bool isUnit;
};

// With boosts of 20 for level, 0.25 for rarity and 6 for limit, a unit of base 100 at level 20,
// rarity 2 and limit 3 gets 100 + 100 + 50 + 50 = 300. If it started at rarity 1 of 5 and the
// total bonus is 40, each of its 4 steps is worth 10, which makes 310.
double Grow(const CardInformation& info, int64_t base, int rareUpTotalBonus, const Growth& at) {
  const CardGrowth& growth = CardGrowth::Current();
  // Rarity plays no part for memory cards. With boosts of 20 and 5, base 100 at level 10 and limit
  // 2 gives 50 + 100 + 40 = 190.
  if (!at.isUnit) {
    return base * at.level / growth.memoryCardLevelBoost + base +
           base * at.limit / growth.memoryCardLimitBoost;
  }
  int rareSteps = info.RareMax() - info.rare;
  // A card that starts at its highest rarity has no steps to share the bonus among, and dividing
  // by 0 must be avoided. The cast keeps fractions: 30 over 4 steps is 7.5 each, not 7.
  double bonus = rareSteps == 0
                     ? 0
                     : static_cast<double>(rareUpTotalBonus) / rareSteps * (at.rare - info.rare);
  return bonus + (base * at.level / growth.cardLevelBoost + base +
                  growth.rareBoost * (base * at.rare) + at.limit / growth.limitBoost * base);
}

int Config(std::string_view key) { return ConfigIntData::GetInstance().GetConfig(key); }

// The two ways in which a card's highest level can grow: with its rarity, or with its limit breaks.
bool LevelGrowsWithRare() { return Config("cardLvMax_rules") != 0; }

// Adds up the levels for every rarity from 1 to the given one, whatever rarity the card started
// with. If the settings for 1 to 3 are 0, 5 and 10, rarity 3 gives 15. Negative settings add
// nothing.
int ExtraLevels(int rare) {
  auto& config = ConfigIntData::GetInstance();
  int extra = 0;
  for (int i = 1; i <= rare; ++i) {
    const std::string key = "2_rareUp_cardLevelMaxExtra_toRare" + std::to_string(i);
    extra += std::max(config.GetConfig(key, 0), 0);
  }
  return extra;
}

// Breaks beyond the configured maximum add no levels, and -1 stands for that maximum. With 50
// levels at the start, 10 for each break and a maximum of 4, limit 2 gives 70, while 6 and -1 both
// give 90.
int LevelMaxByLimit(int limit) {
  int limitMax = Config("cardLvMax_limitBreak_limitMax");
  int counted = limit == -1 ? limitMax : std::min(limit, limitMax);
  return Config("cardLvMax_limitBreak_defaultLevelMax") +
         Config("cardLvMax_limitBreak_levelAddPerLimit") * counted;
}
}  // namespace

// Holds pointers, not copies, so the card, the profile and the account's items must outlive the
// input. Without withOwnTitles no items are set here, and GetStatus_other then leaves out titles
// and ability items.
GetStatusInput::GetStatusInput(const Card& card, bool withOwnTitles, const UserInfo* profile)
    : card(&card), profile(profile) {
  if (withOwnTitles) items = &AccountPort::Current().items();
}

// The six growing stats share Grow and differ only in their base value and rarity bonus, so a
// change of the formula belongs there.
double CardInformation::GetHP(int level, int _rare, int _limit, bool isUnit) const {
  return Grow(*this, hp, RareUpTotalBonus::Current().hp, {level, _rare, _limit, isUnit});
}
double CardInformation::GetMP(int level, int _rare, int _limit, bool isUnit) const {
  return Grow(*this, mp, RareUpTotalBonus::Current().mp, {level, _rare, _limit, isUnit});
}
double CardInformation::GetATK(int level, int _rare, int _limit, bool isUnit) const {
  return Grow(*this, atk, RareUpTotalBonus::Current().atk, {level, _rare, _limit, isUnit});
}
double CardInformation::GetDEF(int level, int _rare, int _limit, bool isUnit) const {
  return Grow(*this, def, RareUpTotalBonus::Current().def, {level, _rare, _limit, isUnit});
}
double CardInformation::GetMAG(int level, int _rare, int _limit, bool isUnit) const {
  return Grow(*this, mag, RareUpTotalBonus::Current().mag, {level, _rare, _limit, isUnit});
}
double CardInformation::GetMDEF(int level, int _rare, int _limit, bool isUnit) const {
  return Grow(*this, mdef, RareUpTotalBonus::Current().mdef, {level, _rare, _limit, isUnit});
}

double CardInformation::GetSkillPowerRate(int limit, bool isUnit) {
  // Limit breaks of memory cards raise stats through Grow but not the power of skills.
  if (!isUnit) return 0;
  return ConfigDoubleData::GetInstance().GetConfig("card_limitbreak_skillPowerRate", -1) * limit;
}

AbilityStatus::ForDouble CardInformation::GetStatus_base(const GetStatusInput& input) const {
  const Card& card = *input.card;
  int level = card.GetLevel(this);
  bool isUnit = card.cardType == static_cast<int>(CardType::Unit);
  AbilityStatus::ForDouble status;
  status.hp = GetHP(level, card.rare, card.limit, isUnit);
  status.mp = GetMP(level, card.rare, card.limit, isUnit);
  status.atk = GetATK(level, card.rare, card.limit, isUnit);
  status.def = GetDEF(level, card.rare, card.limit, isUnit);
  status.agi = GetAGI();
  status.mag = GetMAG(level, card.rare, card.limit, isUnit);
  status.mdef = GetMDEF(level, card.rare, card.limit, isUnit);
  status.skillPowerRate = GetSkillPowerRate(card.limit, isUnit);
  return status;
}

AbilityStatus::ForDouble CardInformation::GetStatus_equips(const GetStatusInput& input) const {
  // Without a given set the equipment is found through the card. A set that is given replaces it
  // entirely, even an empty one.
  if (!input.equips) return EquipmentData::GetAbilityByCard(*input.card, input.isShowIsntEquip);
  return EquipmentData::GetAbility(*input.equips, input.equips_info, input.isShowIsntEquip);
}

// Gathers what comes neither from growth nor from equipment: the card's extra attributes, then
// titles and ability items, then the account's bonuses for originIDBind. The last group needs a
// profile; without one the sum so far is returned.
AbilityStatus::ForDouble CardInformation::GetStatus_other(const GetStatusInput& input) const {
  AbilityStatus::ForDouble status;
  MergeAbility(status, input.card->GetAllAttributeExtraAbility());
  if (input.items) {
    for (ItemUsageType usage : {ItemUsageType::Title, ItemUsageType::AbilityItem}) {
      MergeAbility(status, ItemData::GetAbilityFromItemType(*input.items, usage));
    }
  }
  if (!input.profile) {
    // No error: the opponents of a map belong to nobody.
    LogWarning("Check!!");
    return status;
  }
  for (const auto& bonus : AccountPort::Current().cardBonuses(*input.profile, originIDBind)) {
    MergeAbility(status, bonus);
  }
  return status;
}

AbilityStatus::ForDouble CardInformation::GetStatus_all(const GetStatusInput& input) const {
  AbilityStatus::ForDouble status;
  MergeAbility(status, GetStatus_base(input));
  MergeAbility(status, GetStatus_equips(input));
  bool isMemoryCard = input.card->cardType == static_cast<int>(CardType::MemoryCard);
  // Only this merge depends on the kind of card: its last argument is false for memory cards and
  // true for the others.
  return MergeAbility(status, GetStatus_other(input), !isMemoryCard);
}

// Measures the card at its full growth, with the highest limit and rarity from its record, where
// GetMaxLevel takes those the card has now.
int CardData::GetMaxLevelPossible(const CardInformation& info) {
  if (!LevelGrowsWithRare()) return LevelMaxByLimit(info.limit);
  return AccountPort::Current().levelMax() + ExtraLevels(info.RareMax());
}

// Memory cards have one fixed maximum under either rule. The flag matters only where levels grow
// with rarity: with account level 30, an account maximum of 80 and 10 extra levels, false gives 40
// and true 90.
int CardData::GetMaxLevel(const Card& card, bool accountMaxCheckSystemMax) {
  if (card.cardType == static_cast<int>(Type::MemoryCard)) return Config("memoryCardLvMax");
  if (!LevelGrowsWithRare()) return LevelMaxByLimit(card.limit);
  AccountPort& account = AccountPort::Current();
  return (accountMaxCheckSystemMax ? account.levelMax() : account.level()) + ExtraLevels(card.rare);
}

// Turns LevelMaxByLimit round: with 50 levels at the start and 10 for each break, level 70 needs
// limit 2, and levels up to 50 need 0. Where levels grow with rarity, a level tells nothing about
// breaks, hence 0. The levels for each break must not be configured as 0, since they divide here.
int CardData::GetLimitFromLevel(int level) {
  if (LevelGrowsWithRare()) return 0;
  float above = std::max(0, level - Config("cardLvMax_limitBreak_defaultLevelMax"));
  return RoundToInt(above / static_cast<float>(Config("cardLvMax_limitBreak_levelAddPerLimit")));
}
