/*
 * Holds one function, set by constructing a StrengthRules, and StrengthOf calls it or returns
 * nothing without it.
 */
#include "localserver/Strength.h"

namespace {
StrengthRules::WorkOut& Rules() {
  static StrengthRules::WorkOut rules = nullptr;
  return rules;
}
}  // namespace

StrengthRules::StrengthRules(WorkOut workOut) { Rules() = workOut; }

std::optional<int> StrengthOf(Account& account, const Json& assetIDs) {
  if (!Rules()) return {};
  return Rules()(account, assetIDs);
}
