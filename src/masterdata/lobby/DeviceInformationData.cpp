/*
 * Finds a device's extra screen padding by the exact name of its model or generation; a miss gives
 * null and is not logged.
 */
#include "masterdata/lobby/DeviceInformationData.h"

REGISTER_TABLE(DeviceInformationData, "DeviceInformation.json");

RecordPtr<DeviceInformation> DeviceInformationData::GetDeviceModelInfo(
    std::string_view model) const {
  return FindFirst([model](const DeviceInformation& info) { return info.deviceModel == model; });
}

RecordPtr<DeviceInformation> DeviceInformationData::GetDeviceGenerationInfo(
    std::string_view generation) const {
  // Where several records share a generation, the first in the table answers.
  return FindFirst(
      [generation](const DeviceInformation& info) { return info.deviceGeneration == generation; });
}
