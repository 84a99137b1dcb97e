/*
 * Stops at the first setting that is empty, then tries the cipher settings on a sample.
 */
#include "core/settings/BuildSettings.h"

#include <stdexcept>

#include "core/files/DeEncode.h"
#include "core/settings/SystemConfig.h"

void CheckBuildSettings() {
  for (const std::string& text :
       {SystemConfig::pathKey(), SystemConfig::dataKey(), SystemConfig::config_url_root()}) {
    if (text.empty()) throw std::runtime_error("A setting that was supplied to the build is empty");
  }
  // A trial encryption tests key and IV together, so the error names both.
  if (!DeEncode::EncryptString("test", DeEncode::cryptKey(), DeEncode::cryptIV())) {
    throw std::runtime_error("The settings cryptKey and cryptIV have to be 32 and 16 digits long");
  }
}
