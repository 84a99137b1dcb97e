// How much of a storage is taken: "Gear 43 / 200". Any of its labels may be missing.
// Source: BoundMarks.cpp
#pragma once

#include <string_view>

#include "engine/objects/ComponentType.h"

class Label;

class HoldingNumber : public Component {
 public:
  enum class Type {
    none = 0,
    equipment = 1,
    isntEquipment = 2,
    gift = 10,
    friend_now = 20,
    friend_apply = 21,
    friend_invitation = 22,
  };

  void Setup(Type type, int size);
  void RefreshUI();
  // How many there is room for; -1 where nothing says so.
  static int MaxOf(Type type);

  Ref<Label> title, sizeLabel, maxLabel;
  Type holdingType = Type::none;
  int size = -1, max = -1;

 private:
  FIELDS(HoldingNumber, Component, title, sizeLabel, maxLabel, holdingType)
};
