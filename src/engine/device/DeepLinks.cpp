/*
 * Keeps listeners under rising numbers and hands each link to a copy of the list, so one taken out
 * during a delivery still hears it.
 */
#include "engine/device/DeepLinks.h"

#include <utility>

int DeepLinks::Listen(Listener listener) {
  listeners_.emplace_back(++lastNumber_, std::move(listener));
  return lastNumber_;
}

void DeepLinks::StopListening(int number) {
  std::erase_if(listeners_, [number](auto& entry) { return entry.first == number; });
}

void DeepLinks::Deliver(const std::string& link) {
  // A listener may take itself out.
  auto listeners = listeners_;
  for (auto& [number, listener] : listeners) listener(link);
}
