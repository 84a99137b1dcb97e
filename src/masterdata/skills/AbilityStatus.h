// The stats of cards, equipment, titles and battle units. Tables and replies hold them with whole
// base stats (ForInt); contributions are summed as real numbers (ForDouble). Rates are fractions:
// 0.05 is 5 %.
#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>

#include "engine/values/Fields.h"
#include "engine/values/OrderedMap.h"

// The stats that both forms have, for the FIELDS of records that derive from one of them.
#define ABILITY_STATS                                                                           \
  hp, mp, atk, def, agi, mag, mdef, criRate, criRateReduce, criDamageRate, criDamageRateReduce, \
      skillPowerRate, skillPowerRateReduce, damageReduceRate, damageReduceRateReduce,           \
      penetrationReduce

namespace AbilityStatus {

struct ForDouble {
  // By the stat's name in any case, "HP" or "criRate"; 0 for any other text.
  double GetAbility(std::string_view key) const;
  // The stats above 0 in the order in which they are shown, rates as percentages.
  OrderedMap<std::string, double> GetAbilityList() const;
  // The same as one text for the player.
  std::string GetAbilityString() const;

  double hp = 0;
  double mp = 0;
  double atk = 0;
  double def = 0;
  double agi = 0;
  double mag = 0;
  double mdef = 0;
  double criRate = 0;
  double criRateReduce = 0;
  double criDamageRate = 0;
  double criDamageRateReduce = 0;
  double skillPowerRate = 0;
  double skillPowerRateReduce = 0;
  double damageReduceRate = 0;
  double damageReduceRateReduce = 0;
  double penetrationReduce = 0;
  // Only ever given by a record: nothing here adds, converts or weighs these two.
  double hitRate = 0;
  double fleeRate = 0;
  FIELDS(ForDouble, void, ABILITY_STATS, hitRate, fleeRate)
};

struct ForInt {
  // Rates as whole percentages.
  int GetAbility(std::string_view key) const;
  OrderedMap<std::string, int> GetAbilityList() const;
  std::string GetAbilityString() const;
  operator ForDouble() const;

  int hp = 0;
  int mp = 0;
  int atk = 0;
  int def = 0;
  int agi = 0;
  int mag = 0;
  int mdef = 0;
  double criRate = 0;
  double criRateReduce = 0;
  double criDamageRate = 0;
  double criDamageRateReduce = 0;
  double skillPowerRate = 0;
  double skillPowerRateReduce = 0;
  double damageReduceRate = 0;
  double damageReduceRateReduce = 0;
  double penetrationReduce = 0;
  FIELDS(ForInt, void, ABILITY_STATS)
};

// One of the stats that both forms have, for rules that treat all of them alike:
//   for (const Stat& stat : Stats()) status.*stat.real = ...
struct Stat {
  std::string_view name;
  double ForDouble::*real;
  // Where ForInt holds it: base stats are whole, rates are not.
  int ForInt::*whole;
  double ForInt::*rate;

  bool IsRate() const { return !whole; }
  double Of(const ForInt& status) const { return whole ? status.*whole : status.*rate; }
};
// In the order of their declaration.
std::span<const Stat> Stats();
// By its name in any case of its letters; null when there is none.
const Stat* FindStat(std::string_view name);

// Base stats to the nearest whole number.
ForInt ParseToInt(const ForDouble& status);
// All sixteen stats by name, zeros too.
OrderedMap<std::string, double> ParseToDictionary(const ForDouble& status);
// The block as screens show it: rates as percentages with up to three decimals.
[[nodiscard]] ForDouble ParseForView(ForDouble status);
[[nodiscard]] ForInt ParseForView(ForInt status);

// Adds `b` to `res` and answers `res`. Each side's base stats are rounded before they are added, so
// a merged block holds whole ones. The clamp leaves no unit without hit points or attack; a whole
// addend also raises `mp` and `agi` to 1.
ForDouble& MergeAbility(ForDouble& res, const ForDouble& b, bool needClampToOne = false);
ForDouble& MergeAbility(ForDouble& res, const ForInt& b, bool needClampToOne = false);

// Battle power, the one number by which cards, equipment and teams are compared. What players see
// is made from ParseForView(ParseToInt(status)), so that rates count as percentages.
int GetBP_Int(const ForInt& status);
int GetBP_Double(const ForDouble& status);

// A block made of the real configuration values KEY_hp, KEY_criRate and so on: each becomes what
// `yes` makes of it where `check` holds, else what `no` does.
using CheckFunc = std::function<bool(std::string_view stat, double value)>;
using ValueFunc = std::function<double(std::string_view stat, double value)>;
ForDouble GetConfig(std::string_view key, const CheckFunc& check, const ValueFunc& yes,
                    const ValueFunc& no);

// A stat with its two changes in colours of their own: "100[92A8F3]+5[-][FFD95F]-3[-]". Empty when
// the changes come to nothing and `invisibleZero` is set.
std::string ValueChangeProcess(bool invisibleZero, double value, double change1, double change2);

// True for the stats that are fractions and are shown as percentages.
bool IsTargetAbilityDouble(std::string_view abilityName);
// A stat's value as players read it, rates given as percentages.
std::string GetEnhanceString(std::string_view abilityName, double value);

}  // namespace AbilityStatus
