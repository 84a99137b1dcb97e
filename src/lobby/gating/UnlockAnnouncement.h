// What a lock asks of the screen that announces an opened feature.
#pragma once

#include <functional>
#include <string>

struct UnlockParameter {
  // The screen sets this flag of the account when it shows.
  std::string setFlag;
  std::string hintKey;
  std::string bundle, asset;
};

class UnlockAnnouncement {
 public:
  virtual ~UnlockAnnouncement() = default;
  virtual void Show(const UnlockParameter& parameter, std::function<void()> closed) = 0;
};
