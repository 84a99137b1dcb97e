/*
 * Reads the settings, insists that each is a text, and enciphers them as one JSON text. The name
 * is derived from this program's version and product ID, the content's key comes from
 * SystemConfig.
 */
#include "RemoteConfiguration.h"

#include "ContentProblem.h"
#include "SourceFiles.h"
#include "core/files/DeEncode.h"
#include "core/settings/SystemConfig.h"
#include "engine/device/Device.h"

RemoteConfiguration PackConfiguration(const std::filesystem::path& file) {
  Json configuration = ReadSourceJson(file);
  for (const auto& [name, value] : configuration.Entries()) {
    if (!value.IsText()) throw ContentProblem(file, value.Line(), name + " has to be a text");
  }
  return {SystemConfig::GetPath(Device::Current().version, SystemConfig::GetProductID(), "", ""),
          DeEncode::EncryptFast(configuration.Write(), SystemConfig::dataKey())};
}
