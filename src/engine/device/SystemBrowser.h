// Opens web pages outside the game.
#pragma once

#include <string>
#include <string_view>

class SystemBrowser {
 public:
  virtual ~SystemBrowser() = default;
  // False, and nothing happens, for what is no web address: links come from data.
  bool Open(const std::string& address);

 protected:
  virtual bool OpenPage(const std::string& address) = 0;
};

class DesktopBrowser final : public SystemBrowser {
  bool OpenPage(const std::string& address) override;
};

// Whether this is an http or https address and nothing besides.
bool IsWebAddress(std::string_view address);
