// The colours that guilds can give their flag.
#pragma once

#include "engine/values/Color.h"
#include "masterdata/Table.h"

struct ColorSettingInformation {
  Color color() const;

  int id = 0;
  // 0 to 255.
  int red = 0, green = 0, blue = 0;
  FIELDS(ColorSettingInformation, void, id, red, green, blue)
};

class ColorSettingData : public Table<ColorSettingInformation> {
 public:
  static ColorSettingData& GetInstance() { return Singleton<ColorSettingData>(); }
  ColorSettingData() : Table("ColorSettingData") {}

  RecordPtr<ColorSettingInformation> GetDataInfo(int id) const;
  // Nothing to be seen for a missing record.
  Color GetFlagColor(int id) const;
};
