/*
 * Fills one cell of a preparation list, with an opponent's card or a reward, and lays such cells
 * out in a row with headings. An opponent's card is built anew on each Setup: as a copy of the
 * given player's own card, or, where there is no such player or card, as an NPC card from the
 * map's point and the card's record.
 */
#include "features/quests/preparation/PrepareBattleObject.h"

#include <algorithm>

#include "engine/values/TextFormat.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "model/social/PlayerData.h"
#include "ui/framework/cells/UICard.h"

REGISTER_COMPONENT(PrepareBattleObject);
REGISTER_COMPONENT(HeadedRow);

namespace {
int Or(int value, int otherwise) { return value == -1 ? otherwise : value; }

// A copy, as the point changes it; null when the player has no such card.
std::shared_ptr<Card> CardOfPlayer(const PlayerData& player, const BattleMapPoint& point) {
  const auto owned =
      std::ranges::find_if(player.cards, [&](const auto& card) { return card->id == point.id; });
  if (owned == player.cards.end()) return nullptr;
  auto card = std::make_shared<Card>(**owned);
  if (point.level != -1) card->SetLevel(point.level);
  card->rare = Or(point.rare, card->rare);
  card->limit = Or(point.limit, card->limit);
  return card;
}

// The key joins the point's type and its index in pointObject, so two points with the same card
// still differ. The index comes from pointer arithmetic, so the point must belong to this map.
std::shared_ptr<Card> CardOfMap(const BattleMapInformation& map, const BattleMapPoint& point,
                                const CardInformation& info) {
  const auto place = static_cast<int>(map.GetPoint(point.x, point.y) - map.pointObject.data());
  auto card =
      std::make_shared<Card>(Format("NPC_{0}_{1:0000}", static_cast<int>(point.type), place),
                             info.id, Or(point.rare, info.rare), point.limit, 0, 0);
  card->SetLevel(Or(point.level, map.level), &info);
  return card;
}
}  // namespace

void PrepareBattleObject::Setup(const BattleMapInformation& mapInfo,
                                const BattleMapPoint& pointData, const CardInformation* cardInfo,
                                const PlayerData* targetData) {
  if (!cardInfo) return;
  auto card = targetData ? CardOfPlayer(*targetData, pointData) : nullptr;
  if (!card) card = CardOfMap(mapInfo, pointData, *cardInfo);
  // Still used for the name and the cell when the card itself fell back to the map's.
  const auto profile = targetData ? targetData->profile : nullptr;
  if (Elem) Elem->SetSpriteName(std::to_string(cardInfo->elem));
  SetText(Num, std::to_string(card->GetLevel(cardInfo)));
  SetText(Name, cardInfo->GetTitle() + " " + cardInfo->GetName(profile.get()));
  SetShown(bossMark, pointData.isBoss);
  enemyCard->Setup(0, card, {}, profile);
  enemyCard->SetEnabled(true);
}

void PrepareBattleObject::Setup(const Stuff& stuff, bool isComplete, int star) {
  reward->Setup(0, stuff);
  SetText(starNumber, std::to_string(star));
  SetShown(starNumber, star > 0);
  SetShown(isCompletedSprite, isComplete);
}

// A label does not move `left`, so its first cell starts at the same edge. With cells 100 wide at
// scale 1, label, cell, cell, label, cell puts the cells at x 50, 162 and 306: the second label
// raises `left` from 224 to 256.
void HeadedRow::Arrange(const std::vector<Object*>& children) {
  float left = 0;
  for (Object* child : children) {
    const float halfWidth = child->Size().x * child->Scale().x / 2;
    if (child->Get<Label>()) {
      if (left > 0) left += groupGap;
      child->SetPosition({left + halfWidth, headingHeight});
    } else {
      child->SetPosition({left + halfWidth, 0});
      left += cellWidth;
    }
  }
}
