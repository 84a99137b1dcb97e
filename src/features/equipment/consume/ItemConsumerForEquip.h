// The cost dialog of a piece of equipment. Where its layout has a place for it, the player also
// chooses the copy of the piece that is used up.
#pragma once

#include <functional>

#include "features/equipment/consume/ItemConsumer.h"
#include "features/equipment/pieces/Pieces.h"

class UIEquipmentInfo;

class ItemConsumerForEquip : public ItemConsumer {
 public:
  // Called with the chosen copy, or with none.
  using OkCallback = std::function<void(const Pieces::Piece& copy)>;

  void Setup(Consumption cost, OkCallback okCB);
  void Setup(Consumption cost) override;
  void Ok() override;
  void SelectEquip_changeEmptyTarget();

 private:
  void ShowList() override;
  void UpdateResourceEquipUI();
  void SelectEquip_selectorCB(const Pieces::List& select);

  Ref<UIEquipmentInfo> equipUI, selectEquipUI;
  Ref<Object> emptySelectEquip;
  // How far it can be improved, at its rank and at the next.
  std::vector<Ref<Label>> highestLevels;
  OkCallback okCB_select;
  Pieces::Piece equip, copy_;
  bool prediceConsumeEnough = true;

  FIELDS(ItemConsumerForEquip, ItemConsumer, equipUI, selectEquipUI, emptySelectEquip,
         highestLevels)
  OPERATIONS(ItemConsumerForEquip, SelectEquip_changeEmptyTarget)
};
