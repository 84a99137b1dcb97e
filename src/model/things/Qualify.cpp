/*
 * Finds a held privilege by id and compares its end with the server's clock.
 */
#include "model/things/Qualify.h"

#include <algorithm>

#include "core/Ports.h"
#include "model/ClientData.h"

const Qualify* Qualify::Find(int id) {
  const auto& held = ClientData::instance().myQualifies;
  auto found = std::ranges::find(held, id, &Qualify::id);
  // Points into myQualifies, so it must not outlive a change of that list.
  return found == held.end() ? nullptr : &*found;
}

bool Qualify::HasQualify() const { return GetEndTime() > CorePorts::Current().serverTime(); }
