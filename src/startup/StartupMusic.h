// The music from the first picture up to the lobby: one piece that goes on through all scenes of
// the start.
#pragma once

#include "engine/objects/ComponentType.h"

class StartupMusic : public Component {
 public:
  // Unless it plays already.
  static void Play();
  void started() override;

 private:
  FIELDS(StartupMusic, Component)
};
