/*
 * Finds out what a Linux desktop can tell about itself and fills a Device with the desktop's
 * services. Model and language are read once, as the device is made; the ID waits for its first
 * caller, since asking for it may write a file.
 */
#include "engine/device/Device.h"

#include <sys/utsname.h>

#include <cstdlib>
#include <stdexcept>
#include <utility>

#include "engine/Log.h"
#include "engine/device/Clipboard.h"
#include "engine/device/DeepLinks.h"
#include "engine/device/LocalNotifications.h"
#include "engine/device/SystemBrowser.h"
#include "engine/device/WebView.h"
#include "engine/files/Files.h"
#include "engine/files/KeyValueStore.h"
#include "engine/values/Random.h"

namespace {
// Raised with every release.
constexpr const char* kVersion = "1.0.0";

std::string MachineModel() {
  std::string name = ReadFile("/sys/devices/virtual/dmi/id/product_name").value_or("");
  // For a name of blanks alone the search gives npos, and adding 1 wraps it to 0, so the name
  // becomes empty and uname answers instead.
  name.resize(name.find_last_not_of(" \n") + 1);
  if (!name.empty()) return name;
  utsname machine{};
  uname(&machine);
  return machine.machine;
}

std::string Locale() {
  // The order in which POSIX lets these override each other; one that is set but empty counts as
  // unset.
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(name);
    if (value && *value) return value;
  }
  return "";
}

std::string LoadOrMakeID() {
  std::string path = PersistentFolder() + "/deviceID";
  std::string id = ReadFile(path).value_or("");
  if (!id.empty()) return id;
  id = MakeIdentifier();
  try {
    // When this fails, the ID holds for this run only, and the next run makes another.
    WriteFile(path, id, FileAccess::OwnerOnly);
  } catch (const std::runtime_error& error) {
    LogError(error.what());
  }
  return id;
}

}  // namespace

Device::Device()
    : model(MachineModel()),
      language(LanguageOfLocale(Locale())),
      version(kVersion),
      clipboard(std::make_shared<DesktopClipboard>()),
      browser(std::make_shared<DesktopBrowser>()),
      notifications(std::make_shared<DesktopNotifications>()),
      deepLinks(std::make_shared<DeepLinks>()),
      preferences(std::make_shared<FileStore>("preferences", FileAccess::Shared)),
      protectedStore(std::make_shared<FileStore>("protected", FileAccess::OwnerOnly)),
      makeWebView([](auto) { return std::make_unique<DesktopWebView>(); }) {}

Device& Device::Current() {
  static Device device;
  return device;
}

// Assigns in place, so references from Current() stay valid, while pointers to its old services do
// not follow.
void Device::Reset() { Current() = Device(); }

const std::string& Device::ID() {
  if (id_.empty()) id_ = LoadOrMakeID();
  return id_;
}

SystemLanguage LanguageOfLocale(std::string_view locale) {
  // The first match wins, so the longer Chinese names must stand before "zh": "zh_TW.UTF-8" is
  // Traditional, and "zh_CN" falls through to Simplified.
  constexpr std::pair<std::string_view, SystemLanguage> kLanguages[] = {
      {"zh_TW", SystemLanguage::ChineseTraditional},
      {"zh_HK", SystemLanguage::ChineseTraditional},
      {"zh_MO", SystemLanguage::ChineseTraditional},
      {"zh", SystemLanguage::ChineseSimplified},
      {"ja", SystemLanguage::Japanese},
      {"ko", SystemLanguage::Korean},
      {"en", SystemLanguage::English},
  };
  for (auto& [start, language] : kLanguages) {
    if (locale.starts_with(start)) return language;
  }
  return SystemLanguage::Unknown;
}
