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
#include <utility>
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
  using Make = void* (*)();
  using Destroy = void (*)(void* object);

  // The object whose place among the game's is `shared`.
  static void* Get(void*& shared, Make make, Destroy destroy);
  // Latest first, as they may lean on earlier ones.
  void Reset();

  std::unordered_map<void**, void*> places_;
  std::vector<std::pair<void**, Destroy>> kept_;

  static thread_local constinit Singletons* ofThread_;
};

void ResetSingletons();

template <typename T>
T& Singleton() {
  static void* shared = nullptr;
  // Battles come here at every step.
  if (shared && !Singletons::ofThread_) [[likely]]
    return *static_cast<T*>(shared);
  return *static_cast<T*>(Singletons::Get(
      shared, []() -> void* { return new T(); },
      [](void* object) { delete static_cast<T*>(object); }));
}
