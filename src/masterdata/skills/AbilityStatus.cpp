/*
 * Adds, converts, weighs and prints blocks of stats by walking one table, kStats, whose rows pair
 * a stat's name with pointers to its member in both forms of block. A row without a whole-number
 * member marks a rate. Rates stay fractions while blocks are merged and converted; ParseForView
 * and the ability lists each turn them into percentages by themselves, so the result of one must
 * not go through the other.
 */
#include "masterdata/skills/AbilityStatus.h"

#include <algorithm>
#include <array>

#include "core/settings/ConfigDoubleData.h"
#include "core/texts/Caption.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"

namespace AbilityStatus {
namespace {

// The member's own name becomes the text in the table, so renaming a member also changes the keys
// of lists, captions and configuration values.
#define BASE_STAT(stat) {#stat, &ForDouble::stat, &ForInt::stat, nullptr}
#define RATE_STAT(stat) {#stat, &ForDouble::stat, nullptr, &ForInt::stat}

// kShownOrder refers to these rows by position, so a row that is added or moved here needs its
// numbers changed there.
constexpr Stat kStats[] = {
    BASE_STAT(hp),
    BASE_STAT(mp),
    BASE_STAT(atk),
    BASE_STAT(def),
    BASE_STAT(agi),
    BASE_STAT(mag),
    BASE_STAT(mdef),
    RATE_STAT(criRate),
    RATE_STAT(criRateReduce),
    RATE_STAT(criDamageRate),
    RATE_STAT(criDamageRateReduce),
    RATE_STAT(skillPowerRate),
    RATE_STAT(skillPowerRateReduce),
    RATE_STAT(damageReduceRate),
    RATE_STAT(damageReduceRateReduce),
    RATE_STAT(penetrationReduce),
};

// Players read agility after the magic defence.
constexpr int kShownOrder[] = {0, 1, 2, 3, 5, 6, 4, 7, 8, 9, 10, 11, 12, 13, 14, 15};

// Added up in exactly this order, so that every client gets the same last digit.
constexpr struct {
  // There is no row for mp, so it adds nothing to the power. The form of a rate matters: criRate
  // counts 0.05 * 400 = 20 as a fraction, but 5 * 400 = 2000 as a percentage.
  double ForDouble::* stat;
  double weight;
} kPowerWeights[] = {
    {&ForDouble::hp, 0.03},
    {&ForDouble::atk, 8.5},
    {&ForDouble::mag, 8.5},
    {&ForDouble::def, 8},
    {&ForDouble::mdef, 8},
    {&ForDouble::agi, 20},
    {&ForDouble::penetrationReduce, 400},
    {&ForDouble::criRate, 400},
    {&ForDouble::criRateReduce, 400},
    {&ForDouble::criDamageRate, 200},
    {&ForDouble::criDamageRateReduce, 200},
    {&ForDouble::skillPowerRate, 400},
    {&ForDouble::skillPowerRateReduce, 400},
    {&ForDouble::damageReduceRate, 400},
    {&ForDouble::damageReduceRateReduce, 400},
};

double ToPercent(double rate, int decimals) { return RoundHalfEven(rate * 100, decimals); }

// A rate is rounded to two decimals first and then to a whole number: 0.05496 reaches the second
// rounding as 5.5, not as 5.496.
int ToWhole(const Stat& stat, const ForInt& status) {
  return stat.IsRate() ? RoundToInt(ToPercent(status.*stat.rate, 2)) : status.*stat.whole;
}

// Joins the stats above 0, each written by `write`.
template <typename List, typename Write>
std::string TextOf(const List& list, Write write) {
  std::string text;
  for (const auto& [name, value] : list) {
    // A list can still hold a 0 here: a rate of 0.001 is above 0, but as a whole percentage it is
    // 0.
    if (value <= 0) continue;
    if (!text.empty()) text += Caption::Get("ability_link_symbol");
    text += Caption::GetAbility(name) + write(name, value);
  }
  return text;
}

// Sums wrap around as they do on every other client.
int AddWhole(double a, double b) {
  // Unsigned sums wrap by definition, where signed overflow would be undefined: 2147483647 + 1
  // gives -2147483648.
  return static_cast<int>(static_cast<unsigned>(RoundToInt(a)) +
                          static_cast<unsigned>(RoundToInt(b)));
}

}  // namespace

std::span<const Stat> Stats() { return kStats; }

const Stat* FindStat(std::string_view name) {
  auto upper = [](char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; };
  for (const Stat& stat : kStats) {
    // Lengths must match too, so the start of a name finds nothing. The pointer leads into the
    // constant table and stays valid.
    if (std::ranges::equal(stat.name, name, {}, upper, upper)) return &stat;
  }
  return nullptr;
}

// A rate comes back as the stored fraction, 0.05, where GetAbilityList gives 5. hitRate and
// fleeRate have no row in the table and answer 0.
double ForDouble::GetAbility(std::string_view key) const {
  const Stat* stat = FindStat(key);
  return stat ? this->*stat->real : 0;
}

OrderedMap<std::string, double> ForDouble::GetAbilityList() const {
  OrderedMap<std::string, double> list;
  for (int index : kShownOrder) {
    const Stat& stat = kStats[index];
    double value = this->*stat.real;
    if (value > 0) list[stat.name] = stat.IsRate() ? ToPercent(value, 2) : value;
  }
  return list;
}

std::string ForDouble::GetAbilityString() const {
  return TextOf(GetAbilityList(), GetEnhanceString);
}

int ForInt::GetAbility(std::string_view key) const {
  const Stat* stat = FindStat(key);
  return stat ? ToWhole(*stat, *this) : 0;
}

OrderedMap<std::string, int> ForInt::GetAbilityList() const {
  OrderedMap<std::string, int> list;
  for (int index : kShownOrder) {
    const Stat& stat = kStats[index];
    if (stat.Of(*this) > 0) list[stat.name] = ToWhole(stat, *this);
  }
  return list;
}

std::string ForInt::GetAbilityString() const {
  return TextOf(GetAbilityList(),
                [](const std::string&, int value) { return Caption::GetAbilityEnhance(value); });
}

// hitRate and fleeRate, which this form does not have, stay 0 in the result.
ForInt::operator ForDouble() const {
  ForDouble status;
  for (const Stat& stat : kStats) status.*stat.real = stat.Of(*this);
  return status;
}

// Rates are copied unrounded; hitRate and fleeRate are lost.
ForInt ParseToInt(const ForDouble& status) {
  ForInt whole;
  for (const Stat& stat : kStats) {
    if (stat.IsRate()) {
      whole.*stat.rate = status.*stat.real;
    } else {
      whole.*stat.whole = RoundToInt(status.*stat.real);
    }
  }
  return whole;
}

OrderedMap<std::string, double> ParseToDictionary(const ForDouble& status) {
  OrderedMap<std::string, double> dictionary;
  for (const Stat& stat : kStats) dictionary[stat.name] = status.*stat.real;
  return dictionary;
}

// Works on its own copy, so the caller's block keeps its fractions. Apply it once: a second pass
// would turn 5 into 500.
ForDouble ParseForView(ForDouble status) {
  for (const Stat& stat : kStats) {
    if (stat.IsRate()) status.*stat.real = ToPercent(status.*stat.real, 3);
  }
  return status;
}

ForInt ParseForView(ForInt status) {
  for (const Stat& stat : kStats) {
    if (stat.IsRate()) status.*stat.rate = ToPercent(status.*stat.rate, 3);
  }
  return status;
}

ForDouble& MergeAbility(ForDouble& res, const ForDouble& b, bool needClampToOne) {
  for (const Stat& stat : kStats) {
    double& sum = res.*stat.real;
    double added = b.*stat.real;
    // Rounding each side first makes 10.4 + 10.4 come to 20, not 21.
    sum = stat.IsRate() ? sum + added : AddWhole(sum, added);
  }
  if (needClampToOne) {
    // agi is left out and may fall to 0 or below; mp may reach 0 but not less.
    for (double* stat : {&res.hp, &res.atk, &res.def, &res.mag, &res.mdef}) {
      *stat = std::max(*stat, 1.0);
    }
    res.mp = std::max(res.mp, 0.0);
  }
  return res;
}

ForDouble& MergeAbility(ForDouble& res, const ForInt& b, bool needClampToOne) {
  // The explicit conversion picks the other overload; passing `b` itself would call this one again
  // without end. The clamp is not handed on, because the loop below covers every base stat, mp and
  // agi included.
  MergeAbility(res, ForDouble(b));
  if (needClampToOne) {
    for (const Stat& stat : kStats) {
      if (!stat.IsRate()) res.*stat.real = std::max(res.*stat.real, 1.0);
    }
  }
  return res;
}

// The argument converts itself to ForDouble, so both forms share one formula.
int GetBP_Int(const ForInt& status) { return GetBP_Double(status); }

// With 1000 hp and 100 atk alone the power is 1000 * 0.03 + 100 * 8.5 = 880. Only the final sum is
// rounded.
int GetBP_Double(const ForDouble& status) {
  double power = 0;
  for (const auto& [stat, weight] : kPowerWeights) {
    double value = status.*stat;
    // Neither a negative stat nor one that is no number takes anything away.
    power += (value > 0 ? value : 0) * weight;
  }
  return RoundToInt(power);
}

ForDouble GetConfig(std::string_view key, const CheckFunc& check, const ValueFunc& yes,
                    const ValueFunc& no) {
  ForDouble status;
  // Calling an empty std::function would throw, so a missing one yields a block of zeros.
  if (!check || !yes || !no) return status;
  for (const Stat& stat : kStats) {
    std::string statKey = std::string(key) + "_" + std::string(stat.name);
    double value = ConfigDoubleData::GetInstance().GetConfig(statKey, -1);
    status.*stat.real = check(stat.name, value) ? yes(stat.name, value) : no(stat.name, value);
  }
  return status;
}

std::string ValueChangeProcess(bool invisibleZero, double value, double change1, double change2) {
  // The sum is tested, not each change: +5 and -5 on 100 cancel out and also give an empty text.
  if (invisibleZero && value + change1 + change2 == value) return {};
  auto textOf = [](double change) {
    if (change == 0) return std::string();
    // A negative number brings its own minus sign; only a positive one needs the plus.
    return Format(change > 0 ? "+{0:#,##0.####}" : "{0:#,##0.####}", change);
  };
  return Format("{0:#,##0.####}[92A8F3]{1}[-][FFD95F]{2}[-]", value, textOf(change1),
                textOf(change2));
}

// Goes by parts of the name and minds the case, unlike FindStat: "crirate" is not recognised.
// penetrationReduce needs the second test, being the one rate in the table without "Rate" in its
// name.
bool IsTargetAbilityDouble(std::string_view abilityName) {
  return abilityName.find("Rate") != std::string_view::npos ||
         abilityName.find("penetration") != std::string_view::npos;
}

std::string GetEnhanceString(std::string_view abilityName, double value) {
  return IsTargetAbilityDouble(abilityName) ? Caption::GetAbilityEnhance(value)
                                            : Caption::GetAbilityEnhance(RoundToInt(value));
}

}  // namespace AbilityStatus
