/*
 * Makes an object when it is first asked for, in the game's set or the one its thread has in use,
 * and destroys a set's objects in reverse order.
 */
#include "engine/Singleton.h"

namespace {
Singletons& OfTheGame() {
  static auto* singletons = new Singletons;
  return *singletons;
}
}  // namespace

thread_local constinit Singletons* Singletons::ofThread_ = nullptr;

Singletons::~Singletons() {
  // Destructors that ask for a singleton now find this set and not the game's.
  InUse inUse(*this);
  Reset();
}

void* Singletons::Get(void*& shared, Make make, Destroy destroy) {
  Singletons& set = ofThread_ ? *ofThread_ : OfTheGame();
  void*& object = ofThread_ ? set.places_[&shared] : shared;
  if (!object) {
    object = make();
    // Entered only after make() has returned, so whatever the object asked for while being made
    // stands earlier and is destroyed later.
    set.kept_.emplace_back(&object, destroy);
  }
  return object;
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
