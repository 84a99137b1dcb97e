// Devices whose screens need more room at the edges than they say themselves.
#pragma once

#include <string>
#include <string_view>

#include "masterdata/Table.h"

struct DeviceInformation {
  // The names by which the device is known.
  std::string deviceModel, deviceGeneration;
  double paddingLeft = 0, paddingRight = 0, paddingTop = 0, paddingBottom = 0;
  FIELDS(DeviceInformation, void, deviceModel, deviceGeneration, paddingLeft, paddingRight,
         paddingTop, paddingBottom)
};

class DeviceInformationData : public Table<DeviceInformation> {
 public:
  static DeviceInformationData& GetInstance() { return Singleton<DeviceInformationData>(); }
  DeviceInformationData() : Table("DeviceInformation") {}

  RecordPtr<Information> GetDeviceModelInfo(std::string_view model) const;
  RecordPtr<Information> GetDeviceGenerationInfo(std::string_view generation) const;
};
