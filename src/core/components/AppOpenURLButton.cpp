/*
 * Opens the address in url, or the one that the configuration texts hold under its key.
 */
#include "core/components/AppOpenURLButton.h"

#include "core/settings/ConfigStringData.h"
#include "engine/device/Device.h"
#include "engine/device/SystemBrowser.h"

REGISTER_COMPONENT(AppOpenURLButton);

void AppOpenURLButton::OnClk() {
  if (url.empty()) return;
  // "#help" looks up the key "help", without the sign.
  bool isKey = url.starts_with('#');
  Device::Current().browser->Open(
      isKey ? ConfigStringData::GetInstance().GetConfig(std::string_view(url).substr(1)) : url);
}
