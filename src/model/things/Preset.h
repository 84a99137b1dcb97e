// A saved choice of equipment that any card can put on at once.
#pragma once

#include <string>

#include "engine/values/Fields.h"
#include "engine/values/OrderedMap.h"

struct Preset {
  Preset() = default;
  // An empty one with its default name.
  explicit Preset(int id);

  // The first of those that come with the VIP levels; -1 when none was configured.
  static int vipStartID();

  int id = 0;
  std::string name;
  // The pieces by slot, "weaponslot@0".
  OrderedMap<std::string, std::string> reference;
  FIELDS(Preset, void, id, name, reference)
};
