/*
 * Sends a preset's id, name and reference to the server and hands the callback on to the request.
 */
#include "features/equipment/EquipmentAPI.h"

#include "model/things/Preset.h"

bool ServerAPI::SetPreset(const Preset& preset, callback_sro cb) {
  constexpr Request<int, std::string, OrderedMap<std::string, std::string>> kRequest{
      "SetPreset", {"id", {"name", Unless{"\"\""}}, "reference"}, kBusy};
  return kRequest(preset.id, preset.name, preset.reference, std::move(cb));
}
