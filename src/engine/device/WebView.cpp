/*
 * Opens pages in the system browser; each Load has its own flag, which an earlier page's late
 * failure cannot touch.
 */
#include "engine/device/WebView.h"

#include "engine/device/Device.h"
#include "engine/device/SystemBrowser.h"

void DesktopWebView::Load(const std::string& address) {
  if (address.empty()) return;
  hasPage_ = std::make_shared<bool>(true);
  Device::Current().browser->Open(address, [hasPage = hasPage_](const auto&) { *hasPage = false; });
}
