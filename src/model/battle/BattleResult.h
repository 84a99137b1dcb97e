// What a battle has brought: experience, rewards and drops.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/values/OrderedMap.h"
#include "masterdata/items/Stuff.h"

// A reward line of the result screens.
struct BattleReward : Stuff {
  BattleReward() = default;
  explicit BattleReward(const Stuff& stuff, std::string hint = {});

  // Why it was given, shown beside it.
  std::string hint;
};

struct BattleResult {
  bool HasReward() const;
  // The quest's fixed rewards with a hint, then the drops.
  std::vector<BattleReward> GetRewardStuffs() const;
  bool HasAnyExp() const;

  int experience = 0;
  // What each card of the team gained, and of which attribute, such as the bond.
  int cardExperience = 0;
  OrderedMap<std::string, int> cardAttribute;
  int experience_player = 0;
  // The same for each member of the team by itself.
  std::vector<int> experience_card;
  OrderedMap<std::string, std::vector<int>> attribute_card;
  // Which of the quest's stars were earned.
  std::vector<bool> starCondition;
  // One for each star, in the first battle that earned it.
  std::shared_ptr<Stuff> gift1, gift2, gift3;
  std::vector<Stuff> loots;
  // The ranking that it counted for.
  std::string ranking_type;
  int ranking_id = 0;
  std::string ranking_rewardPointType;
  // Done to a boss.
  int damage = 0;
  int point = 0;

 private:
  const std::vector<Stuff>& Loots() const { return loots; }
  void SetLoots(std::vector<Stuff> lines) {
    loots = std::move(lines);
    // What was null has no id.
    std::erase_if(loots, [](const Stuff& line) { return line.id == 0; });
  }

  FIELDS(BattleResult, void, experience, cardExperience, cardAttribute, experience_player,
         experience_card, attribute_card, starCondition, gift1, gift2, gift3,
         (loots, Loots, SetLoots), ranking_type, ranking_id, ranking_rewardPointType, damage, point)
};
