/*
 * Looks up a card in the client's lists, pairs it with its master record and works out its gear
 * and status according to whose it is. The lookups end in `Of`, so a miss gives an empty view that
 * tests false. `Worn`, `StatusInput` and `Status` follow `card` or `cardInfo` without a test, so
 * check the view first.
 */
#include "features/cards/profile/CardView.h"

#include <algorithm>

#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"

namespace {
template <typename List, typename Condition>
typename List::value_type FirstOf(const List& list, Condition holds) {
  // Null entries are passed over before the condition sees them; of several matches the first
  // wins.
  const auto found =
      std::ranges::find_if(list, [&](const auto& entry) { return entry && holds(*entry); });
  return found == list.end() ? nullptr : *found;
}

template <typename List>
typename List::value_type ByAssetID(const List& list, const std::string& assetID) {
  return FirstOf(list, [&](const Asset& asset) { return asset.assetID == assetID; });
}
}  // namespace

CardView CardView::Of(std::shared_ptr<Card> card) {
  if (!card) return {};
  return {card, CardData::GetInstance().GetDataInfo(card->id)};
}

CardView CardView::Mine(const std::string& assetID) {
  return Of(ByAssetID(ClientData::instance().myCards, assetID));
}

CardView CardView::Mine(int cardID) {
  return Of(FirstOf(ClientData::instance().myCards,
                    [cardID](const Card& card) { return card.id == cardID; }));
}

CardView CardView::Others(const std::string& assetID) {
  CardView view = Of(ByAssetID(ClientData::instance().targetTempPlayerCards, assetID));
  // Set on a miss too, which still tests false.
  view.isOtherPlayerData = true;
  return view;
}

std::shared_ptr<Asset> CardView::Worn(int slot) const {
  const std::string assetID =
      card->reference.Get(AttributeKey::Card::weaponSlot + std::to_string(slot));
  if (assetID.empty()) return nullptr;
  const ClientData& account = ClientData::instance();
  return isOtherPlayerData ? ByAssetID(account.targetTempAsset, assetID)
                           : account.myAssets.Get(assetID);
}

GetStatusInput CardView::StatusInput() const {
  if (!isOtherPlayerData) return {*card, true, ClientData::instance().myProfile.get()};
  GetStatusInput input(*card);
  // Makes the list present even when nothing is worn.
  input.equips.emplace();
  for (int slot = 0; slot < std::ssize(cardInfo->equipmentType); ++slot) {
    const auto piece = Worn(slot);
    const auto info = piece ? EquipmentData::GetInstance().GetDataInfo(piece->id) : nullptr;
    if (!info) continue;
    // Both lists grow together, so one index fits both, but it is not the slot: with slots 0 and 2
    // filled, the entries are 0 and 1.
    input.equips->push_back(piece);
    input.equips_info.push_back(info);
  }
  return input;
}

AbilityStatus::ForInt CardView::Status() const {
  return AbilityStatus::ParseToInt(cardInfo->GetStatus_all(StatusInput()));
}
