/*
 * Answers what a finished battle gave and lists its rewards for display, star gifts before drops.
 */
#include "model/battle/BattleResult.h"

#include <numeric>

#include "core/texts/Caption.h"

BattleReward::BattleReward(const Stuff& stuff, std::string hint)
    : Stuff(stuff), hint(std::move(hint)) {
  display_gift = false;
}

bool BattleResult::HasReward() const { return gift1 || gift2 || gift3 || !loots.empty(); }

std::vector<BattleReward> BattleResult::GetRewardStuffs() const {
  std::vector<BattleReward> rewards;
  for (int star = 1; const auto& gift : {gift1, gift2, gift3}) {
    // The number advances even for a missing gift, so a lone `gift2` is still labelled with star
    // 2.
    const std::string number = std::to_string(star++);
    // A quest that is only a story has no stars.
    if (gift) {
      rewards.emplace_back(*gift, starCondition.empty()
                                      ? Caption::Get("2_lobby_questInfo_gifts")
                                      : Caption::Get("2_lobby_questInfo_starGift", number));
    }
  }
  // Drops carry an empty hint.
  for (const Stuff& loot : loots) rewards.emplace_back(loot);
  return rewards;
}

bool BattleResult::HasAnyExp() const {
  return experience_player > 0 ||
         std::accumulate(experience_card.begin(), experience_card.end(), int64_t{0}) > 0;
}
