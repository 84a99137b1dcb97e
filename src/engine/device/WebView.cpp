#include "engine/device/WebView.h"

#include "engine/device/Device.h"
#include "engine/device/SystemBrowser.h"

void DesktopWebView::Load(const std::string& address) {
  if (!address.empty()) Device::Current().browser->Open(address);
}
