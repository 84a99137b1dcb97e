// What a lock asks of the screen that announces an opened feature.
#pragma once

#include <functional>
#include <string>
#include <utility>

struct UnlockParameter {
  // The usual screen, unless both of its names are given.
  UnlockParameter(std::string setFlag, std::string hintKey, std::string bundle = {},
                  std::string asset = {})
      : setFlag(std::move(setFlag)), hintKey(std::move(hintKey)) {
    if (bundle.empty() || asset.empty()) return;
    this->bundle = std::move(bundle);
    this->asset = std::move(asset);
  }

  // The screen sets this flag of the account when it shows.
  std::string setFlag;
  std::string hintKey;
  // See ScreenName.h for "#".
  std::string bundle = "#lobbyui1", asset = "#UnlockAnimationObject";
};

class UnlockAnnouncement {
 public:
  virtual ~UnlockAnnouncement() = default;
  virtual void Show(const UnlockParameter& parameter, std::function<void()> closed) = 0;
};
