/*
 * Looks up when a supporting card was last used and works out its rest from configured minutes.
 */
#include "model/social/PlayerData.h"

#include "core/Ports.h"
#include "core/settings/ConfigIntData.h"

int64_t PlayerData::GetLastUseTime(SupportTime timing) const {
  return lastupdate.Get(NameOf(timing)).Ticks();
}

bool PlayerData::IsCDing(SupportTime timing) const {
  const DateTime* used = lastupdate.Find(NameOf(timing));
  if (!used) return false;
  std::string key = "5_" + std::string(NameOf(timing)) + "_supportCDsec";
  // Minutes, whatever the key says.
  int coolDown = ConfigIntData::GetInstance().GetConfig(key);
  // Used at 10:00 with 30 minutes, it rests until just before 10:30; an invalid number keeps a
  // used card resting.
  return !ConfigIntData::IsValidConfig(coolDown) ||
         CorePorts::Current().serverTime() < *used + TimeSpan::FromMinutes(coolDown);
}
