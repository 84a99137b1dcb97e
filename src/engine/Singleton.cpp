#include "engine/Singleton.h"

#include <utility>

namespace {
Singletons& OfTheGame() {
  static auto* singletons = new Singletons;
  return *singletons;
}
}  // namespace

thread_local constinit Singletons* Singletons::ofThread_ = nullptr;

Singletons::~Singletons() {
  InUse inUse(*this);
  Reset();
}

void Singletons::Keep(void** place, Destroy destroy) {
  (ofThread_ ? *ofThread_ : OfTheGame()).kept_.emplace_back(place, destroy);
}

void Singletons::Reset() {
  while (!kept_.empty()) {
    const auto [place, destroy] = kept_.back();
    kept_.pop_back();
    destroy(*place);
    *place = nullptr;
  }
}

Singletons::InUse::InUse(Singletons& own) : before_(std::exchange(ofThread_, &own)) {}
Singletons::InUse::~InUse() { ofThread_ = before_; }

void ResetSingletons() { OfTheGame().Reset(); }
