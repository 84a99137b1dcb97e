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
  for (const auto& gift : {gift1, gift2, gift3}) {
    if (gift) rewards.emplace_back(*gift, Caption::Get("2_lobby_questInfo_gifts"));
  }
  for (const Stuff& loot : loots) rewards.emplace_back(loot);
  return rewards;
}

bool BattleResult::HasAnyExp() const {
  return experience_player > 0 ||
         std::accumulate(experience_card.begin(), experience_card.end(), int64_t{0}) > 0;
}
