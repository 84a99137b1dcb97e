#include "engine/Singleton.h"

#include <vector>

namespace {
std::vector<void (*)()>& Destroyers() {
  static auto* destroyers = new std::vector<void (*)()>;
  return *destroyers;
}
}  // namespace

void RegisterSingleton(void (*destroy)()) { Destroyers().push_back(destroy); }

void ResetSingletons() {
  while (!Destroyers().empty()) {
    auto destroy = Destroyers().back();
    Destroyers().pop_back();
    destroy();
  }
}
