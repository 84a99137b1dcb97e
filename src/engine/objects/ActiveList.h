// The components of one kind that have a turn of their own each frame. They join when they are
// enabled and leave when they are disabled, also while the list is being walked: whoever joins then
// has its first turn the next time.
#pragma once

#include <cstddef>
#include <vector>

template <typename T>
class ActiveList {
 public:
  // T keeps its place in `int activeSlot = -1`.
  void Add(T& entry) {
    if (entry.activeSlot >= 0) return;
    // A list that nobody walks must not grow by its gaps.
    if (hasGaps_ && walks_ == 0 && entries_.size() == entries_.capacity()) CloseGaps();
    entry.activeSlot = static_cast<int>(entries_.size());
    entries_.push_back(&entry);
  }
  void Remove(T& entry) {
    if (entry.activeSlot < 0) return;
    entries_[static_cast<size_t>(entry.activeSlot)] = nullptr;
    entry.activeSlot = -1;
    hasGaps_ = true;
  }

  template <typename Visit>
  void ForEach(Visit visit) {
    ++walks_;
    for (size_t i = 0, count = entries_.size(); i < count; ++i) {
      if (entries_[i]) visit(*entries_[i]);
    }
    if (--walks_ == 0 && hasGaps_) CloseGaps();
  }

 private:
  void CloseGaps() {
    size_t kept = 0;
    for (T* entry : entries_) {
      if (!entry) continue;
      entry->activeSlot = static_cast<int>(kept);
      entries_[kept++] = entry;
    }
    entries_.resize(kept);
    hasGaps_ = false;
  }

  std::vector<T*> entries_;
  int walks_ = 0;
  bool hasGaps_ = false;
};
