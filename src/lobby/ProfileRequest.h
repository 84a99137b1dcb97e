// Sends a profile that the player has changed, and tells them when that fails.
#pragma once

#include <functional>
#include <memory>
#include <string>

struct UserInfo;
struct UserInfoPrivate;

struct ProfileRequest {
  using Action = std::function<void()>;

  std::shared_ptr<UserInfo> profile;
  // Null when nothing of it has changed.
  std::shared_ptr<UserInfoPrivate> own;
  // A player does that once, before anything else.
  bool isFirst = false;
  // Captions in front of the reason: when no answer came, and when the server refuses.
  std::string connectKey, refusedKey;

  // The screen is covered meanwhile, until after `done` or `failed`.
  void Send(Action done, Action failed = {}) const;
};
