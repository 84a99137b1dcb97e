// What a tap and a long press on a card cell do.
#include "core/scenes/CoRoutineHub.h"
#include "core/settings/ConfigStringData.h"
#include "engine/objects/Object.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"
#include "ui/framework/Ports.h"
#include "ui/framework/cells/CardFace.h"
#include "ui/framework/cells/RankingRow.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

namespace {
// "card", "memoryCard", "equip" or "isntequip"; null when there is no such screen.
Object* OpenProfile(const std::string& kind) {
  // The kind completes both keys: "equip" reads 2_lobby_profile_uiBundle_equip and
  // 2_lobby_profile_uiAsset_equip, so a new kind needs both entries in the config.
  auto& config = ConfigStringData::GetInstance();
  return UIPorts::Current().openUI(config.GetConfig("2_lobby_profile_uiBundle_" + kind),
                                   config.GetConfig("2_lobby_profile_uiAsset_" + kind), false,
                                   false);
}

// Takes its arguments by value, because the routine goes on after the caller has returned. The
// cells are tested after the wait, since any of them may be gone by then.
Routine ShowFiguresAfter(Ref<Object> profile, std::vector<Ref<UITemplateCard>> cells) {
  co_await Until([&] { return !profile || !profile->IsActive(); });
  for (const Ref<UITemplateCard>& cell : cells) {
    if (cell && cell->cardFace) cell->cardFace->ShowBattlePlace(true);
  }
}
}  // namespace

void UITemplateCard::ClickThis() {
  // Calls a copy, so that the handler may replace clickCB while it runs without destroying the
  // function being executed.
  if (const Callback callback = clickCB) return callback(*this, thisAsset);
  // What has neither a name nor anything to do says at least what it is.
  if (info && !stuffName) UIPopUpNoReply::Quick(info->GetName());
}

// The first match decides: the screen's own callback, then card, equipment, skin and any other
// item. A cell with none of these does nothing.
void UITemplateCard::LongPressThis() {
  if (const Callback callback = longPressCB) return callback(*this, thisAsset);
  const UIPorts& ports = UIPorts::Current();
  if (const auto& card = info_card ? info_card : origin_card_info) {
    Object* screen = OpenProfile(card->cardType != 0 ? "memoryCard" : "card");
    const Card* shown = thisCard ? thisCard.get() : fake_card_.get();
    // Holds a Ref and a copy of updateSkinCB instead of `this`, because the profile may report a
    // new skin after the cell is gone.
    const auto updated = [self = Ref<UITemplateCard>(this), then = updateSkinCB] {
      if (self) self->UpdateSkin();
      if (then) then();
    };
    if (screen && ports.fillCardProfile(*screen, shown ? shown->id : card->id, updated)) {
      screen->SetActive(true);
    }
  } else if (info_equip) {
    // Equipment whose type is not found opens the "equip" screen.
    const auto type = info_equip->equipType();
    Object* screen = OpenProfile(type && type->isntEquipment ? "isntequip" : "equip");
    if (screen && ports.fillEquipmentInfo(*screen, thisAsset ? thisAsset : fake_asset_)) {
      screen->SetActive(true);
    }
  } else if (info_item && info_item->usage == ItemData::UsageType::Skin) {
    // A skin is previewed through its param1, which is why it is tested before the general item
    // branch.
    ports.previewSkin(info_item->param1, id, refreshPanelCB);
  } else if (info_item) {
    ports.speedAccess(id, -1);
  }
}

void UITemplateCard::LongPressThis_ShowRankDetail() {
  if (!thisCard || !rankPlayerObject) return;
  ClientData& account = ClientData::instance();
  // Both lists are in the account before the profile is opened, and the ids below are gathered
  // from that copy.
  account.targetTempPlayerCards = rankPlayerObject->CardsList();
  account.targetTempAsset = rankPlayerObject->AssetsList();
  std::vector<std::string> assetIDs;
  for (const auto& card : account.targetTempPlayerCards) {
    // Cards without an assetID are left out of the ids handed to the profile.
    if (!card->assetID.empty()) assetIDs.push_back(card->assetID);
  }
  Object* profile = UIPorts::Current().openOthersCard(thisCard->assetID, assetIDs, [] {
    UIPorts::Current().switchLobbyUI(false);
    UIPorts::Current().showCardArtwork(false);
  });
  if (!profile) return;
  // The row gives plain pointers; they become Refs because the routine uses them only after the
  // profile has closed.
  std::vector<Ref<UITemplateCard>> cells;
  for (UITemplateCard* cell : rankPlayerObject->represents()) cells.emplace_back(cell);
  CoRoutineHub::GetInstance().StartRoutine(ShowFiguresAfter(profile, std::move(cells)));
}
