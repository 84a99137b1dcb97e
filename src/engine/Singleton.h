// Process-wide objects, one of each type, made when first asked for. They live in one registry, so
// that a test can let all of them go and start anew.
#pragma once

#include <type_traits>

void RegisterSingleton(void (*destroy)());
// Latest first, as they may lean on earlier ones.
void ResetSingletons();

template <typename T>
T& Singleton() {
  static T* instance = nullptr;
  if (!instance) {
    instance = new T();
    RegisterSingleton([] {
      delete instance;
      instance = nullptr;
    });
  }
  return *instance;
}
