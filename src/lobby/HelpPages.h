// What the lobby asks of the pages that explain a feature.
#pragma once

#include <string>

class HelpPage {
 public:
  virtual ~HelpPage() = default;
  // By the key of the master data (HelperData.h).
  virtual void Open(const std::string& helperKey) = 0;
};

// The button that opens the page of a screen.
class HelpPageTrigger {
 public:
  virtual ~HelpPageTrigger() = default;
  virtual void SetFlag(const std::string& flag) = 0;
};
