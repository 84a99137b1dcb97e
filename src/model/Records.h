// How the account holds what the server sends. Records that screens keep for a while are shared: a
// newer reply replaces the account's, and whoever holds the old one still reads it. No list or map
// of the account holds an empty entry; whoever fills them leaves those out (WithoutNulls).
#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "engine/values/OrderedMap.h"

template <typename Record>
using RecordList = std::vector<std::shared_ptr<Record>>;
template <typename Record>
using RecordMap = OrderedMap<std::string, std::shared_ptr<Record>>;
template <typename Record>
using RecordListMap = OrderedMap<std::string, RecordList<Record>>;

// The first record for which the test holds, null when there is none.
template <typename Record, typename Test>
std::shared_ptr<Record> FindFirst(const RecordList<Record>& list, Test test) {
  auto found = std::find_if(list.begin(), list.end(),
                            [&test](const auto& entry) { return entry && test(*entry); });
  return found == list.end() ? nullptr : *found;
}

template <typename Record>
RecordList<Record> WithoutNulls(RecordList<Record> list) {
  std::erase(list, nullptr);
  return list;
}
template <typename Record>
RecordMap<Record> WithoutNulls(RecordMap<Record> map) {
  bool isWhole = true;
  for (const auto& [key, record] : map) isWhole = isWhole && record;
  if (isWhole) return map;
  RecordMap<Record> whole;
  for (auto& [key, record] : map) {
    if (record) whole[key] = std::move(record);
  }
  return whole;
}
