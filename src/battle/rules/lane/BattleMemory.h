// The memory of one lane battle's log. Taking some is a matter of moving a mark; all of it is given
// back at once, and kept for the next battle.
#pragma once

#include <algorithm>
#include <cstddef>
#include <memory>
#include <span>
#include <type_traits>
#include <utility>
#include <vector>

namespace RBattleSystem {

class BattleMemory {
 public:
  // Frees everything that was made in this memory.
  void Reset();

  template <class T, class... Values>
  T* New(Values&&... values) {
    static_assert(std::is_trivially_destructible_v<T>);
    return new (Take(sizeof(T))) T(std::forward<Values>(values)...);
  }
  template <class T>
  std::span<T> Keep(const std::vector<T>& list) {
    static_assert(std::is_trivially_copyable_v<T>);
    if (list.empty()) return {};
    auto* kept = static_cast<T*>(Take(list.size() * sizeof(T)));
    std::uninitialized_copy(list.begin(), list.end(), kept);
    return {kept, list.size()};
  }

 private:
  static constexpr size_t kBlock = 64 * 1024;
  static constexpr size_t kAlignment = alignof(std::max_align_t);

  void* Take(size_t size) {
    size = (size + kAlignment - 1) & ~(kAlignment - 1);
    if (size > room_) TakeBlock(size);
    room_ -= size;
    return std::exchange(next_, next_ + size);
  }
  void TakeBlock(size_t size);

  struct Block {
    std::unique_ptr<std::byte[]> bytes;
    size_t size;
  };
  std::vector<Block> blocks_;
  size_t begun_ = 0;
  std::byte* next_ = nullptr;
  size_t room_ = 0;
};

}  // namespace RBattleSystem
