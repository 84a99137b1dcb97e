// The battle power of all cards of the player, by which accounts are compared. It is worked out
// anew after each refresh of the account, and the server is told when it has changed.
#include "core/scenes/EventNote.h"
#include "engine/loop/Routine.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/cards/GetStatusInput.h"
#include "masterdata/items/Item.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/skills/Strength.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"

namespace {
// Collections of thousands would hold the game up noticeably.
constexpr size_t kCardsPerFrame = 100;

// Those whose mere possession adds to every card: most items do not.
ItemList GetAbilityItems(ItemList items) {
  std::erase_if(items, [](const auto& item) {
    auto info = ItemData::GetInstance().Find(item->id);
    return !info || (info->usage != ItemData::UsageType::Title &&
                     info->usage != ItemData::UsageType::AbilityItem);
  });
  return items;
}

int GetBp(const Card& card, const ItemList& items) {
  auto info = CardData::GetInstance().Find(card.id);
  // The list of cards does not show the characters themselves either.
  if (!info || CharBaseData::GetInstance().IsBaseChar(card.id)) return 0;
  GetStatusInput input(card, false, ClientData::instance().myProfile.get());
  input.items = &items;
  input.isShowIsntEquip = true;
  return StrengthOf(info->GetStatus_all(input));
}

Routine SumCardBp(CardList cards, ItemList items) {
  int newBp = 0;
  for (size_t i = 0; i < cards.size(); ++i) {
    if (i > 0 && i % kCardsPerFrame == 0) co_await NextFrame();
    newBp += GetBp(*cards[i], items);
  }
  ClientData& account = ClientData::instance();
  // Another player may have signed in meanwhile.
  if (account.myCards != cards) co_return;
  int originBp = std::exchange(account.localTotalCardBp, newBp);
  if (newBp <= 0 || newBp == originBp) co_return;
  EventNote::EventNote::TriggerEvent(EventNote::EventName::UpdateLocalTotalCardBp,
                                     EventNote::UpdateLocalTotalCardBpEventData(originBp, newBp));
}
}  // namespace

void ClientData::CalculateTotalCardBp() {
  constexpr char kName[] = "ClientData.CalculateTotalCardBp";
  StopRoutine(kName);
  StartRoutine(SumCardBp(myCards, GetAbilityItems(myItems)), kName);
}
