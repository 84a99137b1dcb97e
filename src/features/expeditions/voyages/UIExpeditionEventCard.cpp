/*
 * Fills a card's cell with its two scenes and passes the name of a scene to the callback, but only
 * if that scene may be watched.
 */
#include "features/expeditions/voyages/UIExpeditionEventCard.h"

#include <utility>

#include "engine/objects/Object.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/skills/AttributeKey.h"
#include "ui/framework/cells/UITemplateCard.h"

REGISTER_COMPONENT(UIExpeditionEventCard);

void UIExpeditionEventCard::Setup(std::shared_ptr<Card> card, const CardInformation& cardInfo,
                                  ClickCallback cb) {
  this->cb = std::move(cb);
  eventName_start = cardInfo.expeditionEventStart;
  eventName_end = cardInfo.expeditionEventEnd;
  // An attribute above 0 marks the scene as seen. Without a card both scenes stay locked.
  canWatch_start = card && card->GetAttribute(AttributeKey::Card::expeditionEventStart) > 0;
  canWatch_end = card && card->GetAttribute(AttributeKey::Card::expeditionEventEnd) > 0;
  validHint_start->SetActive(canWatch_start);
  invalidHint_start->SetActive(!canWatch_start);
  validHint_end->SetActive(canWatch_end);
  invalidHint_end->SetActive(!canWatch_end);
  // Comes last because it moves `card` away, which the tests above still need.
  targetCard->Setup(0, std::move(card));
}

void UIExpeditionEventCard::Watch(bool canWatch, const std::string& eventName) const {
  if (canWatch && cb) cb(eventName);
}
