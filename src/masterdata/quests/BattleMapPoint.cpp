/*
 * Sets each listed stat to -1, so that the card's own value stands, before the second constructor
 * fills in place, card, type and asset.
 */
#include "masterdata/quests/BattleMapPoint.h"

#include "core/texts/LanguageLoader.h"

BattleMapPoint::BattleMapPoint() {
  for (const AbilityStatus::Stat& stat : AbilityStatus::Stats()) {
    // A null `whole` means that the stat is kept as a rate.
    if (stat.whole) {
      this->*stat.whole = -1;
    } else {
      this->*stat.rate = -1;
    }
  }
}

BattleMapPoint::BattleMapPoint(float x, float y, int id, PointType type, std::string assetID)
    : BattleMapPoint() {
  this->x = x;
  this->y = y;
  this->id = id;
  this->type = type;
  this->assetID = std::move(assetID);
}

std::string BattleMapPoint::GetName() const {
  return LanguageLoader::GetInstance().GetCaption(name);
}
