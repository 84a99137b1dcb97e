// The sign and the name of a kind of equipment.
#pragma once

#include "engine/objects/ComponentType.h"
#include "masterdata/Table.h"

class Label;
class Sprite;
struct EquipTypeInformation;

class UIEquipType : public Component {
 public:
  void Setup(int id, bool active);
  void Setup(RecordPtr<EquipTypeInformation> info, bool active);
  void RefreshUI();

  void enabled() override;

 private:
  Ref<Sprite> icon;
  Ref<Label> typeName;
  int id = 0;
  RecordPtr<EquipTypeInformation> info;

  FIELDS(UIEquipType, Component, icon, typeName, id)
};
