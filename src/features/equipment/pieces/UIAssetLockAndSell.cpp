/*
 * Shows whether one thing is locked and lets the player toggle the lock or sell it. Setup stores
 * the thing and the callback, and the two click handlers start routines that ask the server. After
 * a lock the widget is set up again from the account and an event tells the other screens. After a
 * sale only the callback runs, so redrawing is up to the caller.
 */
#include "features/equipment/pieces/UIAssetLockAndSell.h"

#include "core/scenes/CoRoutineHub.h"
#include "core/scenes/EventNote.h"
#include "engine/objects/Object.h"
#include "engine/values/Json.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/cards/CardAPI.h"
#include "features/equipment/EquipmentAPI.h"
#include "masterdata/items/Asset.h"
#include "model/ClientData.h"
#include "model/things/AssetLocker.h"
#include "ui/framework/screens/Ask.h"

REGISTER_COMPONENT(UIAssetLockAndSell);

namespace {
constexpr Asking kOneThing{.captions = {}, .followsUp = true};
}  // namespace

void UIAssetLockAndSell::Setup(const std::string& assetID, SellCallback sold) {
  Setup(ClientData::instance().GetAsset(assetID), std::move(sold));
}

void UIAssetLockAndSell::Setup(std::shared_ptr<Asset> shown, SellCallback sold) {
  // Without a thing the widget hides, and asset and sellCB stay as they were.
  if (!shown) return SetActive(false);
  asset = std::move(shown);
  sellCB = std::move(sold);
  SetShown(isLocked, asset->isLocked);
  SetShown(unlock, !asset->isLocked);
  RefreshSellButton(true);
}

// Setup passes true, so a caller with a condition of its own has to call this after Setup. The
// button stays visible when selling is not possible, but cannot be pressed.
void UIAssetLockAndSell::RefreshSellButton(bool otherConditionMatch) {
  SetShown(sellBtn, true);
  if (sellBtn) sellBtn->SetInteractable(otherConditionMatch && asset && asset->CanSell());
}

void UIAssetLockAndSell::Clear() {
  // With no asset, both click handlers do nothing.
  asset = nullptr;
  SetShown(isLocked, false);
  SetShown(unlock, false);
}

void UIAssetLockAndSell::ClickLocker() {
  if (asset) CoRoutineHub::GetInstance().StartRoutine(Lock(Ref(this), asset));
}

void UIAssetLockAndSell::SellAsset() {
  if (asset) CoRoutineHub::GetInstance().StartRoutine(Sell(asset, sellCB));
}

Routine UIAssetLockAndSell::Lock(Ref<UIAssetLockAndSell> self, std::shared_ptr<Asset> asset) {
  const std::string collection =
      asset->GetAssetType() == SerialDataInfo::Type::CARD ? "Card" : "Asset";
  // The opposite of the state held now is sent, so one handler both locks and unlocks.
  const std::vector<AssetLocker> lines{{asset->assetID, !asset->isLocked}};
  const Answer answer = co_await Ask(kOneThing, ServerAPI::LockAssets, collection, lines);
  if (!answer) co_return;
  // The widget may be gone or show another thing by the time the answer comes. Setup by id fetches
  // the thing from the account again.
  if (self && self->asset == asset) self->Setup(asset->assetID, self->sellCB);
  // Sent even when the widget is gone, as other screens may still show the thing.
  EventNote::EventNote::TriggerEvent(EventNote::EventName::EquipmentLockChange,
                                     EventNote::EquipmentLockChangeData(asset->assetID));
}

Routine UIAssetLockAndSell::Sell(std::shared_ptr<Asset> asset, SellCallback sold) {
  const SerialDataInfo::Type kind = asset->GetAssetType();
  const std::string type = kind == SerialDataInfo::Type::EQUIPMENT ? "equip"
                           : kind == SerialDataInfo::Type::CARD    ? "card"
                                                                   : "";
  const Answer answer = co_await Ask(kOneThing, ServerAPI::DoAction, type, std::string("sell"),
                                     Json(asset->assetID), Json(""), Json());
  // This is a copy of the callback taken at the click, so a later Setup does not change who is
  // told. After a failure nobody is.
  if (answer && sold) sold();
}
