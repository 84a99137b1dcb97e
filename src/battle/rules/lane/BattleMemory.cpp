/*
 * Hands out blocks of raw memory one after another, and uses the same blocks again after a reset.
 */
#include "battle/rules/lane/BattleMemory.h"

namespace RBattleSystem {

void BattleMemory::Reset() {
  begun_ = 0;
  next_ = nullptr;
  room_ = 0;
}

void BattleMemory::TakeBlock(size_t size) {
  while (begun_ < blocks_.size() && blocks_[begun_].size < size) ++begun_;
  if (begun_ == blocks_.size()) {
    // A request for 100000 bytes gets a block of just that size, a smaller one 65536.
    size_t room = std::max(size, kBlock);
    blocks_.push_back({std::make_unique_for_overwrite<std::byte[]>(room), room});
  }
  next_ = blocks_[begun_].bytes.get();
  room_ = blocks_[begun_].size;
  ++begun_;
}

}  // namespace RBattleSystem
