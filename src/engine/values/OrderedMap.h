// A map that keeps its entries in the order in which they came in, as the vocabulary's maps do.
// Small maps, which records have by the thousand, cost no more than a list.
#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

template <typename Key, typename Value>
class OrderedMap {
  // Texts are looked up without making a string of them first.
  using Wanted = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, const Key&>;

 public:
  using key_type = Key;
  using mapped_type = Value;
  using value_type = std::pair<Key, Value>;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<value_type> entries) {
    for (const value_type& entry : entries) (*this)[entry.first] = entry.second;
  }

  // Null when there is none. Adding or removing entries moves the others.
  Value* Find(Wanted key) {
    size_t index = IndexOf(key);
    return index < entries_.size() ? &entries_[index].second : nullptr;
  }
  const Value* Find(Wanted key) const { return const_cast<OrderedMap*>(this)->Find(key); }
  bool Contains(Wanted key) const { return Find(key); }
  // A copy of the value, or the fallback.
  Value Get(Wanted key, Value fallback = {}) const {
    const Value* value = Find(key);
    return value ? *value : std::move(fallback);
  }

  // Adds the key at the end when there is none.
  Value& operator[](Wanted key) {
    if (Value* value = Find(key)) return *value;
    entries_.emplace_back(Key(key), Value());
    AddToIndex(entries_.size() - 1);
    return entries_.back().second;
  }

  // The others keep their order. False when there was none.
  bool Remove(Wanted key) {
    size_t index = IndexOf(key);
    if (index == entries_.size()) return false;
    entries_.erase(entries_.begin() + index);
    BuildIndex();
    return true;
  }

  // Keys are not to be changed through these.
  auto begin() { return entries_.begin(); }
  auto end() { return entries_.end(); }
  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }
  size_t size() const { return entries_.size(); }
  bool empty() const { return entries_.empty(); }
  void clear() { *this = {}; }

  friend bool operator==(const OrderedMap& a, const OrderedMap& b) {
    return a.entries_ == b.entries_;
  }

 private:
  // Up to here walking the entries is as fast as an index.
  static constexpr size_t kSmall = 8;

  size_t IndexOf(Wanted key) const {
    if (slots_.empty()) {
      auto same = [&](const value_type& entry) { return entry.first == key; };
      return std::find_if(entries_.begin(), entries_.end(), same) - entries_.begin();
    }
    for (size_t slot = FirstSlot(key);; slot = (slot + 1) & (slots_.size() - 1)) {
      if (slots_[slot] == 0) return entries_.size();
      if (entries_[slots_[slot] - 1].first == key) return slots_[slot] - 1;
    }
  }

  size_t FirstSlot(Wanted key) const {
    // Spreads the keys out: the hash of a whole number is the number itself.
    uint64_t hash = std::hash<std::remove_cvref_t<Wanted>>()(key) * 0x9E3779B97F4A7C15u;
    return (hash >> 32) & (slots_.size() - 1);
  }

  void AddToIndex(size_t index) {
    if (entries_.size() * 2 > slots_.size()) return BuildIndex();
    Place(index);
  }

  void BuildIndex() {
    slots_.clear();
    if (entries_.size() <= kSmall) return;
    size_t size = 4 * kSmall;
    while (size < entries_.size() * 3) size *= 2;
    slots_.resize(size);
    for (size_t i = 0; i < entries_.size(); ++i) Place(i);
  }

  void Place(size_t index) {
    size_t slot = FirstSlot(entries_[index].first);
    while (slots_[slot] != 0) slot = (slot + 1) & (slots_.size() - 1);
    slots_[slot] = static_cast<uint32_t>(index + 1);
  }

  std::vector<value_type> entries_;
  // Where the entries stand, counted from 1, by the hash of their keys; empty for small maps.
  std::vector<uint32_t> slots_;
};
