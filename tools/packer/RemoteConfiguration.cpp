#include "RemoteConfiguration.h"

#include "ContentProblem.h"
#include "SourceFiles.h"
#include "core/Base64.h"
#include "core/DeEncode.h"
#include "engine/device/Device.h"

namespace {
// Letters that stand for themselves in an address.
std::string ForAddress(std::string base64) {
  while (base64.ends_with('=')) base64.pop_back();
  for (char& letter : base64) {
    if (letter == '+') letter = '-';
    if (letter == '/') letter = '_';
  }
  return base64;
}
}  // namespace

RemoteConfiguration PackConfiguration(const std::filesystem::path& file, const Json& settings) {
  Json configuration = ReadSourceJson(file);
  for (const auto& [name, value] : configuration.Entries()) {
    if (!value.IsText()) throw ContentProblem(file, value.Line(), name + " has to be a text");
  }
  const std::string& version = Device::Current().version;
  std::string token = DeEncode::EncryptFast(version + configuration["product_id"].ToText(),
                                            settings["pathKey"].ToText());
  return {version + ForAddress(ToBase64(token)),
          DeEncode::EncryptFast(configuration.Write(), settings["dataKey"].ToText())};
}
