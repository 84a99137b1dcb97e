/*
 * Plays its clip through SystemSFX when enabled, unless a table shared by all these triggers shows
 * the same clip name within the last 0.2 seconds.
 */
#include "ui/display/audio/SFXVolumeTrigger.h"

#include <limits>
#include <map>
#include <string>

#include "engine/Singleton.h"
#include "engine/loop/Time.h"
#include "ui/display/audio/SystemSFX.h"

REGISTER_COMPONENT(SFXVolumeTrigger);

namespace {
// In seconds.
constexpr double kRest = 0.2;

// When each sound was last played, by its name.
struct LastTimes {
  std::map<std::string, double> times;
};
}  // namespace

void SFXVolumeTrigger::enabled() {
  if (!sfx) return;
  constexpr double kNever = -std::numeric_limits<double>::infinity();
  double& last = Singleton<LastTimes>().times.try_emplace(sfx->Name(), kNever).first->second;
  if (Time::UnscaledNow() - last <= kRest) return;
  // Not reached by skipped sounds, so they do not prolong the rest.
  last = Time::UnscaledNow();
  SystemSFX::GetInstance().Play(sfx);
}
