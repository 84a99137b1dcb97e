// What the screens of the draw work out without widgets: the order of banners and of prizes, what a
// draw costs, and how the player is asked.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "masterdata/items/Stuff.h"
#include "model/shop/GachaInfo.h"
#include "net/RequestParameters.h"

namespace GachaRules {
using Banner = std::shared_ptr<GachaInfo>;

inline constexpr int gachaComboCount = 10;

// ---- Banners.
std::string GetGachaUID(const GachaInfo& banner);
// Those that can be used first, then by their order and their id, the highest first.
std::vector<Banner> Sorted(std::vector<Banner> banners);
// The place of that banner, or else of the next step of its series; -1 when there is neither.
int IndexOf(const std::vector<Banner>& banners, int id, const std::string& stepKey = {});
// The account's; null when it has none of that id.
Banner Find(int id);

// ---- A draw of `combo` at once.
// 0 while it is free.
int Price(const GachaInfo& banner, int combo);
// -1 without a limit.
int DrawsLeft(const GachaInfo& banner);
std::string Question(const GachaInfo& banner, int combo);

struct Order {
  RequestParameters Parameters() const;

  int id = 0, amount = 0, consumeID = 0, consumeAmount = 0;
  // The player keeps what the last try has brought.
  bool isRetryEnd = false;
};
Order OrderOf(const GachaInfo& banner, int combo);

// ---- Prizes.
Stuff StuffOf(const GachaRateInfo& line);
// 0 for a line without a record.
int RarityOf(const GachaRateInfo& line);
// Cards, equipment, passes, items; the rarest first. Lines without a record are left out.
std::vector<GachaRateInfo> InListOrder(const std::vector<GachaRateInfo>& lines);
// Cut off after three decimals, so that it never promises too much.
std::string RateText(double probability);
}  // namespace GachaRules
