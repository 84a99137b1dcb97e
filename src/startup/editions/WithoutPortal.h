// Stands in the first scene of an edition that has no strategy of its own: the game server then
// knows the player by the device.
#pragma once

#include "engine/objects/ComponentType.h"

class WithoutPortal : public Component {
 public:
  void created() override;

  FIELDS(WithoutPortal, Component)
};
