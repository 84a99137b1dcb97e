/*
 * Draws a new pitch between Min and Max at each enabling, looking up a missing source first.
 */
#include "ui/display/audio/RandomPitch.h"

#include "engine/objects/Object.h"
#include "engine/sound/AudioSource.h"
#include "engine/values/Random.h"

REGISTER_COMPONENT(RandomPitch);

void RandomPitch::enabled() {
  if (!AS) AS = GetComponent<AudioSource>();
  if (AS) AS->SetPitch(Random::Shared().Range(Min, Max));
}
