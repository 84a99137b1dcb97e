/*
 * Gives a new preset its default caption, counting the VIP presets from 1 again.
 */
#include "model/things/Preset.h"

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"

Preset::Preset(int id) : id(id) {
  // With a VIP start of 5, id 4 shows 5 and id 5 shows 1.
  int vip = vipStartID();
  name = id < vip ? Caption::Get("2_lobby_preset_defaultName", std::to_string(id + 1))
                  : Caption::Get("2_lobby_preset_defaultName_vip", std::to_string(id - vip + 1));
}

int Preset::vipStartID() { return ConfigIntData::GetInstance().GetConfig("preset_vipStartID"); }
