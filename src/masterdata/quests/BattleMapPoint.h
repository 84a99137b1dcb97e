// Where a character stands on a quest's map, or a place that the player's team fills.
#pragma once

#include <string>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "masterdata/skills/AbilityStatus.h"

// The stats, skills, level, rarity and limit break take the place of the card's own where they are
// not -1.
struct BattleMapPoint : AbilityStatus::ForInt {
  enum class PointType {
    Empty = -1,
    Teammate = 0,
    Enemy = 1,
    Neutral = 2,
    TeammateMemory = 10,
    EnemyMemory = 11,
  };
  // An order of skills for a while, or while few hit points are left; -1 for no such limit.
  struct AIByCondition {
    double hpRatioThreshold = -1;
    int hpThreshold = -1;
    int startTime = -1, endTime = -1;
    std::vector<int> aiOrder;
    FIELDS(AIByCondition, void, hpRatioThreshold, hpThreshold, startTime, endTime, aiOrder)
  };

  BattleMapPoint();
  BattleMapPoint(float x, float y, int id, PointType type, std::string assetID);

  std::string GetName() const;
  bool HasOverwirteName() const { return !name.IsEmpty(); }
  bool IsOpenSlot() const { return type == PointType::Teammate && id == -1; }

  float x = 0, y = 0, z = 0;
  // The card; -1 for one that the player chooses.
  int id = 0;
  int level = -1, rare = -1, limit = -1;
  bool isHero = false;
  std::string assetID;
  // Takes the place of the card's name.
  LanguageTable name;
  PointType type = PointType::Teammate;
  // The card of the unit that this one belongs to.
  int host = 0;
  // The same number ties memory cards to the unit that holds them.
  int memoryHolder = -1;
  bool isInvisible = false;
  // When it enters the battle, and which of several battles in one quest that is; -1: the only one.
  int wave = 0;
  int battle = -1;
  bool isAbsolutePos = false;
  int absoluteInitPos = 0;
  bool isCannotBeMoved = false;
  bool isBoss = false;
  int laneIndex = -1;
  bool isShadow = false;
  double hpMultiple = -1;
  int maxHp = -1;
  int actionTimes = -1;
  std::vector<int> skills, skillsLevel;
  std::vector<int> aiOrder;
  std::vector<AIByCondition> aiOrderByCondition;

 private:
  PointType GetType() const { return type; }
  void SetType(PointType value) { type = value; }

  FIELDS(BattleMapPoint, void, x, y, z, id, level, rare, limit, isHero, assetID, name,
         (_type, GetType, SetType), host, memoryHolder, isInvisible, wave, battle, isAbsolutePos,
         absoluteInitPos, isCannotBeMoved, isBoss, laneIndex, isShadow, hpMultiple, maxHp,
         ABILITY_STATS, actionTimes, skills, skillsLevel, aiOrder, aiOrderByCondition)
};
