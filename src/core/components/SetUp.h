// How strongly a screen follows the tilt of the device.
#pragma once

#include "engine/values/Fields.h"

struct SetUp {
  // How fast it follows.
  float sensitivity = 15;
  // The most that it turns, and the tilt at which it does.
  float maxturnSpeed = 35;
  float maxTilt = 35;
  // How far it moves.
  float posRate = 1.5f;

  FIELDS(SetUp, void, sensitivity, maxturnSpeed, maxTilt, posRate)
};
