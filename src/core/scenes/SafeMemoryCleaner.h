// Placed in a scene, it lets go of what nothing uses any more one frame after each scene change.
// The first one stays; others remove themselves.
#pragma once

#include "engine/objects/ComponentType.h"

class SafeMemoryCleaner : public Component {
 public:
  void created() override;
  void destroyed() override;

 private:
  static Routine Clean();
  // 0 while it does not listen.
  int listener_ = 0;

  FIELDS(SafeMemoryCleaner, Component)
};
