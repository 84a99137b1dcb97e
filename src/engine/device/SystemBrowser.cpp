/*
 * Checks an address, then leaves the opening to OpenPage, which differs by platform. A failure at
 * once and one found out later both end in failedLater_, set before OpenPage because that may pass
 * it on.
 */
#include "engine/device/SystemBrowser.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/device/StartProgram.h"

namespace {
bool StartsWith(std::string_view text, std::string_view lowerCase) {
  return text.size() > lowerCase.size() &&
         std::equal(lowerCase.begin(), lowerCase.end(), text.begin(),
                    [](char a, char b) { return a == b || a == (b | 0x20); });
}
}  // namespace

bool IsWebAddress(std::string_view address) {
  bool plain = std::none_of(address.begin(), address.end(),
                            [](unsigned char c) { return c <= ' ' || c == 0x7f || c == '"'; });
  return plain && (StartsWith(address, "https://") || StartsWith(address, "http://"));
}

bool SystemBrowser::Open(const std::string& address, Failed failed) {
  if (!IsWebAddress(address)) {
    LogWarning("Not a web address");
    return false;
  }
  failedLater_ = [address, failed = failed ? std::move(failed) : onFailed] {
    if (failed) failed(address);
  };
  if (OpenPage(address)) return true;
  failedLater_();
  return false;
}

bool DesktopBrowser::OpenPage(const std::string& address) {
  return StartProgram({"xdg-open", address}, failedLater_);
}
