/*
 * Reads reward slots from records of different types by putting member names together at run time
 * and looking them up in the record's field list.
 */
#include "masterdata/items/GiftLines.h"

#include "engine/values/TextFormat.h"

int GetNumber(const void* record, const TypeInfo& info, std::string_view name) {
  const Field* field = info.Find(name);
  // The cast below is valid for an int member alone; one of another type counts as 0, like a
  // missing one.
  if (!field || field->type != &kTypeOf<int>) return 0;
  return *reinterpret_cast<const int*>(static_cast<const char*>(record) + field->offset);
}

std::optional<Stuff> GetGift(const void* record, const TypeInfo& info, std::string_view prefix,
                             std::string_view suffix, int index) {
  std::string number = Format(suffix, index);
  auto get = [&](std::string_view word) {
    return GetNumber(record, info, std::string(prefix).append(word).append(number));
  };
  int id = get("id");
  int amount = id < 1 ? 0 : get("amount");
  if (amount < 1) return {};
  return Stuff(id, amount, get("rare"), get("limit"), get("buildID"), get("buildID_suffix"));
}
