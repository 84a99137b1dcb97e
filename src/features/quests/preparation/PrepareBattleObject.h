// What stands in the lists of a preparation: an opponent, or something to be won.
#pragma once

#include <memory>

#include "engine/objects/Object.h"
#include "engine/widgets/Arrangement.h"

class Label;
class Sprite;
class UICard;
class UITemplateCard;
struct BattleMapInformation;
struct BattleMapPoint;
struct CardInformation;
struct PlayerData;
struct Stuff;

class PrepareBattleObject : public Component {
 public:
  // With `targetData` it shows that player's card. Without a record nothing changes.
  void Setup(const BattleMapInformation& mapInfo, const BattleMapPoint& pointData,
             const CardInformation* cardInfo, const PlayerData* targetData);
  // `star` is the one of the quest's that brings it, from 1; 0 for none.
  void Setup(const Stuff& stuff, bool isComplete, int star = 0);

 private:
  // ---- An opponent. All but the cell may be missing.
  Ref<UICard> enemyCard;
  Ref<Sprite> Elem;
  Ref<Label> Name, Num;
  Ref<Object> bossMark;
  // ---- A reward.
  Ref<UITemplateCard> reward;
  Ref<Sprite> isCompletedSprite;
  Ref<Label> starNumber;

  FIELDS(PrepareBattleObject, Component, enemyCard, Elem, Name, Num, bossMark, reward,
         isCompletedSprite, starNumber)
};

// Lines its children up from the left. A label among them heads those that follow, from above.
class HeadedRow : public Arrangement {
 protected:
  void Arrange(const std::vector<Object*>& children) override;

 private:
  float cellWidth = 112;
  // Before each group but the first, and from the cells' middle up to their heading.
  float groupGap = 32, headingHeight = 80;

  FIELDS(HeadedRow, Arrangement, cellWidth, groupGap, headingHeight)
};
