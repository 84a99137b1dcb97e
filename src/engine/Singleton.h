// Process-wide objects, one of each type, made when first asked for. They live in one registry, so
// that a test can let all of them go and start anew.
//
// A thread that runs beside the game can have a set of its own, and meets none of the game's:
//
//   Singletons own;
//   Singletons::InUse inUse(own);
//   ConfigIntData::GetInstance();  // this thread's
#pragma once

#include <unordered_map>
#include <vector>

class Singletons {
 public:
  Singletons() = default;
  ~Singletons();
  Singletons(const Singletons&) = delete;

  // For this thread, as long as it lives.
  class InUse {
   public:
    explicit InUse(Singletons& own);
    ~InUse();
    InUse(const InUse&) = delete;

   private:
    Singletons* before_;
  };

 private:
  template <typename T>
  friend T& Singleton();
  friend void ResetSingletons();
  using Destroy = void (*)(void* object);

  // Latest first, as they may lean on earlier ones.
  void Reset();
  static void Keep(void** place, Destroy destroy);

  // Where the object stands whose place among the game's is `shared`.
  std::unordered_map<void**, void*> places_;
  std::vector<std::pair<void**, Destroy>> kept_;

  static thread_local constinit Singletons* ofThread_;
};

void ResetSingletons();

template <typename T>
T& Singleton() {
  static void* shared = nullptr;
  void** place = Singletons::ofThread_ ? &Singletons::ofThread_->places_[&shared] : &shared;
  if (!*place) {
    *place = new T();
    Singletons::Keep(place, [](void* object) { delete static_cast<T*>(object); });
  }
  return *static_cast<T*>(*place);
}
