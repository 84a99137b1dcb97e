/*
 * Hands the text to the current device's clipboard.
 */
#include "core/utilities/ClipboardManager.h"

#include "engine/device/Clipboard.h"
#include "engine/device/Device.h"

void ClipboardManager::CopyToClipboard(const std::string& text) {
  Device::Current().clipboard->Copy(text);
}
