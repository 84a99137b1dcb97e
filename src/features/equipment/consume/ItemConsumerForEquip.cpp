/*
 * Shows what improving a piece costs and enables OK once the cost is covered and, where the layout
 * has a place for it, a copy is chosen. Setup finds the piece and ShowList checks the costs;
 * choosing a copy only redraws through UpdateResourceEquipUI, which relies on the result that
 * ShowList stored.
 */
#include "features/equipment/consume/ItemConsumerForEquip.h"

#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/equipment/lists/UIAssetPanel.h"
#include "features/equipment/pieces/UIEquipmentInfo.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/items/Asset.h"
#include "ui/framework/sorting/DisplayTypeData.h"

REGISTER_COMPONENT(ItemConsumerForEquip);

void ItemConsumerForEquip::Setup(Consumption given, OkCallback okCB) {
  okCB_select = std::move(okCB);
  Setup(std::move(given));
}

void ItemConsumerForEquip::Setup(Consumption given) {
  // An empty ID keeps the piece of the previous setup; the chosen copy is forgotten in either
  // case.
  if (!given.assetID.empty()) equip = Pieces::Owned(given.assetID);
  copy_ = nullptr;
  if (!equip || !Pieces::RecordOf(*equip)) {
    okCB_select = nullptr;
    return Refuse();
  }
  if (equipUI) equipUI->Setup(0, equip);
  // The first label stands for the piece's own rank and each further one for a rank more: at rank
  // 2 they ask for 2, then 3.
  for (int rank = equip->rare; const Ref<Label>& label : highestLevels) {
    // Levels count from 1.
    const int highest = Pieces::RecordOf(*equip)->GetEnhanceMax(rank++) + 1;
    SetText(label, Caption::Get("consume_highest", std::to_string(highest)));
  }
  ItemConsumer::Setup(std::move(given));
}

void ItemConsumerForEquip::ShowList() {
  prediceConsumeEnough = equip && ShowCosts(equip->id);
  UpdateResourceEquipUI();
}

void ItemConsumerForEquip::UpdateResourceEquipUI() {
  okBtn->SetInteractable(prediceConsumeEnough && (copy_ || !selectEquipUI));
  if (!selectEquipUI) return;
  SetShown(emptySelectEquip, !copy_);
  if (copy_)
    selectEquipUI->Setup(0, copy_, [this](auto&, auto) { SelectEquip_changeEmptyTarget(); });
  selectEquipUI->SetActive(copy_ != nullptr);
}

void ItemConsumerForEquip::SelectEquip_changeEmptyTarget() {
  UIAssetPanel* selector = equip ? UIAssetPanel::OpenEquipSelector() : nullptr;
  if (!selector) return;
  Pieces::List copies = Pieces::CopiesOf(*equip);
  // Copies that cannot be sold are not offered.
  std::erase_if(copies, [](const auto& copy) { return !copy->CanSell(); });
  const auto type = Pieces::RecordOf(*equip)->equipType();
  selector->Setup(
      std::move(copies),
      type && type->isntEquipment ? DisplayTypeData::EQUIP_ISNT_EQUIP_LIMIT_BREAK
                                  : DisplayTypeData::EQUIP_ISEQUIPMENT_LIMIT_BREAK,
      1, {},
      [self = Ref(this)](const Pieces::List& picks) {
        // The selector may answer after this dialog is gone, so the reference is tested first.
        if (self) self->SelectEquip_selectorCB(picks);
      },
      true);
}

void ItemConsumerForEquip::SelectEquip_selectorCB(const Pieces::List& select) {
  if (select.empty()) return;
  copy_ = select.front();
  UpdateResourceEquipUI();
}

void ItemConsumerForEquip::Ok() {
  AfterQuestion([this] {
    // The callback and the copy are captured by value, so the call does not depend on this
    // dialog's members after closing.
    CloseAnd([ok = okCB_select, copy = copy_] {
      if (ok) ok(copy);
    });
  });
}
