/*
 * Turns the records of banners, limits and prizes into sort keys, prices, request parameters and
 * texts. Both sort orders are built alike: the criteria are written as digits into one string, and
 * the strings are compared in descending order. Price is the one source of what a draw costs;
 * Question shows it and OrderOf puts it into the request, so a change there reaches both.
 */
#include "features/gacha_shop/draw/GachaRules.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <utility>

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/values/StableSort.h"
#include "engine/values/TextFormat.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"

namespace GachaRules {
namespace {
// The padding makes the order of the texts agree with that of the numbers, as long as each fits
// its width. A usable banner with order 7 and id 42 gives 02_000007_000042.
constexpr const char* gachaCardUIDFormat = "{0:00}_{1:000000}_{2:000000}";

// Null where none of that size are ever free.
const PlayLogLimit* FreeDraws(const GachaInfo& banner, int combo) {
  const auto& free = combo == 1 ? banner.playForFreeOne : banner.playForFreeCombo;
  return free && free->HasDailyLimit() ? free.get() : nullptr;
}

std::string RestText(const std::string& caption, const PlayLogLimit& limit) {
  return Caption::Get(caption + std::to_string(static_cast<int>(limit.playLogType)),
                      std::to_string(limit.RestDailyTimes()));
}

std::string PriceText(const GachaInfo& banner, int combo) {
  const auto item = ItemData::GetInstance().Find(banner.consumeID);
  return Caption::Get("3_gacha_ask_msg_consume",
                      {ItemData::IsPaidGem(banner.consumeID) ? Caption::Get("3_gacha_paidGem") : "",
                       item ? item->GetName() : "", CountText(Price(banner, combo)),
                       Format("<{0}>", banner.consumeID)});
}

int KindDigit(const SerialDataInfo& record) {
  using enum SerialDataInfo::Type;
  const SerialDataInfo::Type kind = record.GetDataType();
  // This digit leads the key in InListOrder and so keeps the kinds together. Whatever is none of
  // the four gets 0 and goes to the end.
  return kind == CARD ? 9 : kind == EQUIPMENT ? 8 : kind == QUALIFY ? 7 : kind == ITEM ? 6 : 0;
}
}  // namespace

// ---- Banners

std::string GetGachaUID(const GachaInfo& banner) {
  return Format(gachaCardUIDFormat, banner.CanUse() ? 2 : 1, banner.order, banner.id);
}

std::vector<Banner> Sorted(std::vector<Banner> banners) {
  // Empty entries have to go first, because the comparison dereferences both sides.
  std::erase(banners, nullptr);
  StableSort(banners,
             [](const Banner& a, const Banner& b) { return GetGachaUID(*a) > GetGachaUID(*b); });
  return banners;
}

int IndexOf(const std::vector<Banner>& banners, int id, const std::string& stepKey) {
  // The search reads through each pointer, so the list must hold no null; Sorted gives such a
  // list.
  auto found = std::ranges::find(banners, id, &GachaInfo::id);
  if (found == banners.end() && !stepKey.empty()) {
    found = std::ranges::find(banners, stepKey, &GachaInfo::stepKey);
  }
  return found == banners.end() ? -1 : static_cast<int>(found - banners.begin());
}

Banner Find(int id) {
  for (const Banner& banner : ClientData::instance().gachaList) {
    if (banner && banner->id == id) return banner;
  }
  return nullptr;
}

// ---- A draw

int Price(const GachaInfo& banner, int combo) {
  const PlayLogLimit* free = FreeDraws(banner, combo);
  // One free try covers the whole combo: with one left, ten draws cost 0.
  if (free && free->RestDailyTimes() > 0) return 0;
  // The product is formed in 64 bits and then held within int: 300000000 times 10 gives 2147483647
  // instead of overflowing.
  return static_cast<int>(std::clamp<int64_t>(int64_t{banner.consumeAmount} * combo, 0,
                                              std::numeric_limits<int>::max()));
}

int DrawsLeft(const GachaInfo& banner) {
  const auto& limit = banner.playForGachaLimit;
  return limit && limit->HasDailyLimit() ? limit->RestDailyTimes() : -1;
}

std::string Question(const GachaInfo& banner, int combo) {
  std::string text =
      Caption::Get("3_gacha_ask_msg_combo", {banner.GetName(), std::to_string(combo)});
  // Anything but -1 also proves that playForGachaLimit is set, so it can be dereferenced. A limit
  // that is used up gives 0 and is still named.
  if (DrawsLeft(banner) != -1) {
    text += RestText("3_gacha_ask_msg_gachaLimit_", *banner.playForGachaLimit);
  }
  const PlayLogLimit* free = FreeDraws(banner, combo);
  if (free) text += RestText("3_gacha_ask_msg_playForFree_", *free);
  // While a free try is left the question names no price. It comes back when the free ones are
  // used up, or when there never are any for this size.
  if (!free || Price(banner, combo) > 0) text += PriceText(banner, combo);
  return text + Caption::Get("3_gacha_ask_msg_end");
}

RequestParameters Order::Parameters() const {
  RequestParameters gachaParam;
  gachaParam.Add("id", id);
  gachaParam.Add("amount", amount);
  gachaParam.Add("isReplace", false);
  gachaParam.Add("isRetryEnd", isRetryEnd);
  gachaParam.Add("consumeID", consumeID);
  gachaParam.Add("consumeAmount", consumeAmount);
  return gachaParam;
}

Order OrderOf(const GachaInfo& banner, int combo) {
  // The last value is the price of the whole order, not of one draw: 10 draws at 5 each are sent
  // as amount 10 and consumeAmount 50.
  return {banner.id, combo, banner.consumeID, Price(banner, combo)};
}

// ---- Prizes

Stuff StuffOf(const GachaRateInfo& line) {
  return {line.id, line.amount, line.rare, line.limit, line.buildID, line.buildID_suffix};
}

int RarityOf(const GachaRateInfo& line) {
  const auto record = SerialDataInfo::GetDataInfoByID(line.id);
  return record ? record->rare : 0;
}

std::vector<GachaRateInfo> InListOrder(const std::vector<GachaRateInfo>& lines) {
  std::vector<std::pair<std::string, GachaRateInfo>> keyed;
  for (const GachaRateInfo& line : lines) {
    const auto record = SerialDataInfo::GetDataInfoByID(line.id);
    if (!record) continue;
    // Kind outweighs rarity: a card of rarity 1 starts with 91 and stands above equipment of
    // rarity 5 with 85. The falling number from 9999 keeps lines of equal kind and rarity in the
    // order they came. A first card of rarity 3 with order 12 gets 93_9999_0000012.
    keyed.emplace_back(Format("{0}{1}_{2:0000}_{3:0000000}", KindDigit(*record), record->rare,
                              9999 - static_cast<int>(keyed.size()), record->order),
                       line);
  }
  StableSort(keyed, [](const auto& a, const auto& b) { return a.first > b.first; });
  std::vector<GachaRateInfo> sorted;
  for (const auto& [key, line] : keyed) sorted.push_back(line);
  return sorted;
}

// The probability is a share of 1: 0.0123456 becomes 1234 after the cut and is shown as 1.234%.
std::string RateText(double probability) {
  // 0.29 times 100000 falls just short of 29000.
  return Format("{0:0.###}%", std::floor(probability * 100000 + 1e-6) / 1000);
}
}  // namespace GachaRules
