// What the machine around the game knows and can do. Each service stands behind a small interface:
// a desktop's stand in from the start, and a phone's program or a test puts its own in place.
//
//   Device::Current().clipboard->Copy(code);
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

class Clipboard;
class DeepLinks;
class KeyValueStore;
class LocalNotifications;
class SystemBrowser;
class WebView;

// Numbered as the game's list of languages names them.
enum class SystemLanguage {
  Unknown = -1,
  English = 10,
  Japanese = 22,
  Korean = 23,
  ChineseSimplified = 40,
  ChineseTraditional = 41,
};

class Device {
 public:
  static Device& Current();
  // Back to what a new run would find; for tests.
  static void Reset();

  // Made at the first run and kept, so that a guest finds the account again.
  const std::string& ID();

  std::string model;
  SystemLanguage language;
  // The program's own version, as "1.2.3".
  std::string version;

  std::shared_ptr<Clipboard> clipboard;
  std::shared_ptr<SystemBrowser> browser;
  std::shared_ptr<LocalNotifications> notifications;
  std::shared_ptr<DeepLinks> deepLinks;
  std::shared_ptr<KeyValueStore> preferences;
  // For what nobody else may read.
  std::shared_ptr<KeyValueStore> protectedStore;
  // A view that shows web pages over the screen, and what is to hear the texts that pages send.
  // None where it cannot be made.
  std::function<std::unique_ptr<WebView>(std::function<void(std::string)> message)> makeWebView;
  // Has the page that hosts the game evaluate a script. None outside a browser.
  std::function<void(const std::string& script)> evaluateScript;

 private:
  Device();
  std::string id_;
};

// From the name of a locale, "zh_TW.UTF-8".
SystemLanguage LanguageOfLocale(std::string_view locale);
