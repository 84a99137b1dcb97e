#include "engine/device/StayAwake.h"

#include <SDL.h>

namespace {
int holders = 0;
// As it was before the first of them.
bool maySleep = false;
}  // namespace

StayAwake::StayAwake() {
  if (holders++ > 0) return;
  maySleep = SDL_IsScreenSaverEnabled();
  SDL_DisableScreenSaver();
}

StayAwake::~StayAwake() {
  if (--holders == 0 && maySleep) SDL_EnableScreenSaver();
}

bool StayAwake::IsHeld() { return holders > 0; }
