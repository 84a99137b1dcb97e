/*
 * Holds one pending puzzle behind a lock. Demand sets it and voids the old token, Check trades an
 * answer within the tolerance for a new token, and Ask drops the puzzle once that token is shown.
 */
#include "localserver/Captcha.h"

#include <cmath>
#include <cstdlib>

#include "engine/values/Random.h"

void Captcha::Demand(const std::string& offset) {
  std::lock_guard lock(mutex_);
  offset_ = offset;
  token_.clear();
}

std::string Captcha::Ask(const std::string& token) {
  std::lock_guard lock(mutex_);
  // An empty token_ means nothing is solved yet, so an empty token must not match it.
  if (!token_.empty() && token == token_) offset_.clear();
  return offset_;
}

std::string Captcha::Check(const std::string& answer) {
  constexpr float kTolerance = 8;
  std::lock_guard lock(mutex_);
  float beside = std::strtof(answer.c_str(), nullptr) - std::strtof(offset_.c_str(), nullptr);
  if (offset_.empty() || std::fabs(beside) > kTolerance) return {};
  return token_ = MakeIdentifier();
}
