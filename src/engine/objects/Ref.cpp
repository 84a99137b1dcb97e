#include "engine/objects/Ref.h"

#include <algorithm>
#include <cstdlib>
#include <string>
#include <vector>

namespace {

std::vector<uint32_t>& FreeSlots() {
  // Never destroyed: instances may live until the very end of the process.
  static auto* free = new std::vector<uint32_t>;
  return *free;
}

}  // namespace

// Slot 0 stays unused, so that the id 0 means none. There is room for more than a game needs: the
// system gives memory only to what is used, and a larger table would hold up the frame that asks
// for it.
static size_t slotCount = 1, slotCapacity = 1 << 21;
Instance::Slot* Instance::slots_ = static_cast<Slot*>(std::calloc(slotCapacity, sizeof(Slot)));

MissingTarget::MissingTarget(std::string_view type)
    : std::runtime_error("the " + std::string(type) + " is missing or destroyed") {}

void ThrowMissing(std::string_view type) { throw MissingTarget(type); }

Instance::Instance() {
  uint32_t slot;
  if (!FreeSlots().empty()) {
    slot = FreeSlots().back();
    FreeSlots().pop_back();
  } else {
    if (slotCount == slotCapacity) {
      auto* larger = static_cast<Slot*>(std::calloc(slotCapacity * 2, sizeof(Slot)));
      std::copy(slots_, slots_ + slotCount, larger);
      std::free(slots_);
      slots_ = larger;
      slotCapacity *= 2;
    }
    slot = static_cast<uint32_t>(slotCount++);
    slots_[slot].id = slot;
  }
  constexpr uint64_t kNextUser = uint64_t{1} << 32;
  id_ = slots_[slot].id + kNextUser;
  slots_[slot] = {id_, this};
}

Instance::~Instance() { Retire(); }

void Instance::Retire() {
  if (!IsAlive(id_)) return;
  constexpr uint64_t kNextUser = uint64_t{1} << 32;
  auto slot = static_cast<uint32_t>(id_);
  // A number between two users, so that it is nobody's.
  slots_[slot] = {id_ + kNextUser, nullptr};
  // A slot whose numbers are used up is never given out again.
  if (id_ >> 32 < 0xfffffff0u) FreeSlots().push_back(slot);
}
