// The battle power of all cards of the player, by which accounts are compared. It is worked out
// anew after each refresh of the account, and the server is told when it has changed.
#include "core/EventNote.h"
#include "masterdata/CardData.h"
#include "masterdata/GetStatusInput.h"
#include "masterdata/Item.h"
#include "masterdata/ItemData.h"
#include "model/ClientData.h"
#include "model/UserInfo.h"

namespace {
// Those whose mere possession adds to every card: most items do not.
ItemList GetAbilityItems(const ItemList& items) {
  ItemList list;
  for (const auto& item : items) {
    auto info = ItemData::GetInstance().Find(item->id);
    if (info && (info->usage == ItemData::UsageType::Title ||
                 info->usage == ItemData::UsageType::AbilityItem)) {
      list.push_back(item);
    }
  }
  return list;
}
}  // namespace

void ClientData::CalculateTotalCardBp() {
  int originBp = localTotalCardBp;
  localTotalCardBp = 0;
  ItemList items = GetAbilityItems(myItems);
  for (const auto& card : myCards) {
    auto info = CardData::GetInstance().Find(card->id);
    if (!info) continue;
    GetStatusInput input(*card, false, myProfile.get());
    input.items = &items;
    input.isShowIsntEquip = true;
    localTotalCardBp += AbilityStatus::GetBP_Int(
        AbilityStatus::ParseForView(AbilityStatus::ParseToInt(info->GetStatus_all(input))));
  }
  if (localTotalCardBp <= 0 || localTotalCardBp == originBp) return;
  EventNote::EventNote::TriggerEvent(
      EventNote::EventName::UpdateLocalTotalCardBp,
      EventNote::UpdateLocalTotalCardBpEventData(originBp, localTotalCardBp));
}
