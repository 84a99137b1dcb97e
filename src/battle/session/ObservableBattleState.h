// The lane battle as the player sees it. The simulation is a little ahead; BattlePlayer brings this
// copy up to date entry by entry, and bars, plates and figures listen to it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/session/Observable.h"
#include "engine/values/Vector.h"

namespace RBattleSystem::Data {
class BattleUnit;
}

namespace RBattleSystem::Client {

inline constexpr int kHeroineIndex = 10000;
// Heroines have numbers of their own, far above those of the list, and no hit points to show.
constexpr bool IsHeroineIndex(int index) { return index > 9998; }

struct ObservableBattleUnitData {
  // The id of the heroine's figure, and of a unit without a card.
  static constexpr char kHeroineID[] = "0000";

  explicit ObservableBattleUnitData(std::shared_ptr<const Data::BattleUnit> unit);

  // The card's id.
  std::string id;
  // Its actor index in the simulation.
  int idx = 0;
  int maxHP = 0;
  // 0 is the player's side.
  int faction = 0;
  int wave = 0;
  bool isBoss = false, isShadow = false;
  int laneIndex = -1;
  Vec3 offset;
  Observable<int> hp, mp, shield;
  // She will use her ultimate skill as soon as she can.
  Observable<bool> autoImmediately;
  // The buffs that were seen to be laid on it and have not ended.
  std::vector<int> buffIDs;
  // As it went into the battle; the simulation fights with a copy.
  std::shared_ptr<const Data::BattleUnit> battleUnit;
};
using ShownUnit = std::shared_ptr<ObservableBattleUnitData>;

struct ObservableBattleState {
  // Also the heroine; null for a number that nobody has.
  ShownUnit GetUnit(int actorIndex) const;

  int wave = 0;
  // The player's side first, then the enemies of each wave that has begun.
  std::vector<ShownUnit> units;
  ShownUnit heroine;
};

}  // namespace RBattleSystem::Client
