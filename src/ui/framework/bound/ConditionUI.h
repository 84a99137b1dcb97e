// Lines that name a condition: any at all with a tick, and those of a quest's stars and its
// victory.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class Label;
class Sprite;
class StarAnimation;
struct BattleMapInformation;

// Any of its widgets may be missing.
class ConditionUIReach : public Component {
 public:
  void Setup(bool reach, const std::string& info);
  void ChangeStatus();
  void UpdateSprite();

  Ref<Sprite> reachSprite, notReachSprite;
  Ref<Label> conditionLabel;
  bool isReach = false;

  void enabled() override { UpdateSprite(); }

 private:
  FIELDS(ConditionUIReach, Component, reachSprite, notReachSprite, conditionLabel, isReach)
  OPERATIONS(ConditionUIReach, ChangeStatus)
};

class ConditionUIStar : public Component {
 public:
  void Setup(int index, const BattleMapInformation& map, bool isReach);

  Ref<StarAnimation> starReacher;
  Ref<Label> condition;

 private:
  FIELDS(ConditionUIStar, Component, starReacher, condition)
};

class ConditionUIWin : public Component {
 public:
  void Setup(int index, const BattleMapInformation& map);

  Ref<Label> condition;

 private:
  FIELDS(ConditionUIWin, Component, condition)
};
