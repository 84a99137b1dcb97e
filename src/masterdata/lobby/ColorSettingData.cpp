/*
 * Finds flag colours by id and converts their channels for the engine.
 */
#include "masterdata/lobby/ColorSettingData.h"

REGISTER_TABLE(ColorSettingData, "ColorSetting.json");

Color ColorSettingInformation::color() const {
  // A channel of 51 becomes 0.2. Alpha is 1, which sets a found black apart from the transparent
  // colour of a miss.
  return {red / 255.0f, green / 255.0f, blue / 255.0f, 1};
}

RecordPtr<ColorSettingInformation> ColorSettingData::GetDataInfo(int id) const {
  auto found = Find(id);
  if (!found) {
    LogWarning("Missing ColorSettingData Information, id(" + std::to_string(id) + ")");
  }
  return found;
}

Color ColorSettingData::GetFlagColor(int id) const {
  auto info = GetDataInfo(id);
  return info ? info->color() : Color{0, 0, 0, 0};
}
