/*
 * Draws the icon and name of an equipment type, looking its record up only when the id has
 * changed, and hides itself when there is none.
 */
#include "features/equipment/pieces/UIEquipType.h"

#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/equipment/EquipTypeData.h"

REGISTER_COMPONENT(UIEquipType);

void UIEquipType::Setup(int id, bool active) {
  this->id = id;
  // Comes before RefreshUI, which may hide the object again for an unknown id.
  if (active) SetActive(true);
  RefreshUI();
}

void UIEquipType::Setup(RecordPtr<EquipTypeInformation> info, bool active) {
  if (!info) return;
  this->info = info;
  Setup(info->id, active);
}

void UIEquipType::RefreshUI() {
  if (!info || info->id != id) info = EquipTypeData::GetInstance().Find(id);
  if (!info) return SetActive(false);
  if (icon) info->GetSprite(icon.Get());
  SetText(typeName, info->GetName());
}

void UIEquipType::enabled() { RefreshUI(); }
