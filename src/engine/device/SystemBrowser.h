// Opens web pages outside the game.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

class SystemBrowser {
 public:
  using Failed = std::function<void(const std::string& address)>;

  virtual ~SystemBrowser() = default;
  // False, and nothing happens, for what is no web address: links come from data. `failed` hears of
  // a page that could not be opened, at once or later; unless it is given, `onFailed` does.
  bool Open(const std::string& address, Failed failed = {});
  static inline Failed onFailed;

 protected:
  virtual bool OpenPage(const std::string& address) = 0;
  // What to call when that turns out only later.
  std::function<void()> failedLater_;
};

class DesktopBrowser final : public SystemBrowser {
  bool OpenPage(const std::string& address) override;
};

// Whether this is an http or https address and nothing besides.
bool IsWebAddress(std::string_view address);
