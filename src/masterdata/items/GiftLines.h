// Turns the numbered reward slots of a record into lines of things. A slot is six members whose
// names hold its number, from 1: with the suffix "_gift{0}" the first has "id_gift1",
// "amount_gift1" and so on, with the prefix "gift_" and the suffix "_{0}" it has "gift_id_1".
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/values/Fields.h"
#include "masterdata/items/Stuff.h"

// The whole number that a record holds under that name; 0 when it has none.
int GetNumber(const void* record, const TypeInfo& info, std::string_view name);
std::optional<Stuff> GetGift(const void* record, const TypeInfo& info, std::string_view prefix,
                             std::string_view suffix, int index);

// None for a slot without an id or an amount.
template <HasFields Record>
std::optional<Stuff> GetGift(const Record& record, std::string_view prefix, std::string_view suffix,
                             int index) {
  return GetGift(&record, Record::Info(), prefix, suffix, index);
}

// The filled ones of so many slots, of ten where the size is -1.
template <HasFields Record>
std::vector<Stuff> GetGifts(const Record& record, int giftSize, std::string_view prefix,
                            std::string_view suffix) {
  std::vector<Stuff> gifts;
  for (int index = 1; index <= (giftSize == -1 ? 10 : giftSize); ++index) {
    if (auto gift = GetGift(record, prefix, suffix, index)) gifts.push_back(std::move(*gift));
  }
  return gifts;
}
