/*
 * Turns the texts of a list's filter into a map from key to chosen numbers, then tests records
 * against it. The constructor does the parsing once; CheckMatch only reads the map and asks its
 * callback for the record's own number per key.
 */
#include "masterdata/FilterQuery.h"

#include <algorithm>
#include <charconv>
#include <optional>

#include "engine/Log.h"
#include "engine/values/Contains.h"

namespace {
// Accepts a text only if the number uses it up: "3" gives 3, while "3a", an empty text or an
// overflow gives nothing.
std::optional<int> ParseWhole(std::string_view text) {
  int value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return value;
}
}  // namespace

FilterQuery::FilterQuery(const std::vector<std::string>& filterList) {
  for (size_t i = 0; i < filterList.size(); ++i) {
    std::string_view text = filterList[i];
    size_t split = text.find('_');
    std::optional<int> value;
    if (split != text.npos) {
      // A second underscore ends the number, so "RARE_3_x" still yields 3. Without one the length
      // is far too large, and substr cuts it to the end.
      value = ParseWhole(text.substr(split + 1, text.find('_', split + 1) - split - 1));
    }
    if (!value) {
      LogWarning("Cannot parse filter key into int (idx:" + std::to_string(i) +
                 ", content:" + filterList[i] + ")");
      continue;
    }
    Chosen& chosen = matchList_[text.substr(0, split)];
    if (!Contains(chosen, *value)) chosen.push_back(*value);
  }
}

bool FilterQuery::CheckMatch(const GetCheckValue& value, bool isIntersection) const {
  if (matchList_.empty()) return true;
  for (const auto& [key, chosen] : matchList_) {
    int own = value(key, chosen);
    auto isOwn = [own](int number) { return number == own; };
    // A record has one number per key, so two different values chosen for a key can't both match
    // under intersection.
    bool isAll = std::all_of(chosen.begin(), chosen.end(), isOwn);
    bool isAny = std::any_of(chosen.begin(), chosen.end(), isOwn);
    if (isIntersection && !isAll) return false;
    if (!isIntersection && isAny) return true;
  }
  return isIntersection;
}
