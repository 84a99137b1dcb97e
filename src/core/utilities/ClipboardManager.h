// Copies text that the player wants to keep or pass on, such as a transfer code. It never shows in
// the log.
#pragma once

#include <string>

class ClipboardManager {
 public:
  static void CopyToClipboard(const std::string& text);
};
