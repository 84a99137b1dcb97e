// What the developers' scenes do in place of the title: the configuration, the tables and the
// server's time, without a sign-in. They tell of it in the log, and end the program when it fails.
#pragma once

#include <string>

#include "engine/loop/Routine.h"
#include "engine/objects/ComponentType.h"

namespace ToolStart {

// False when the program is about to end.
RoutineOf<bool> EnterTitle();
// Afterwards, for tools that show something of the content.
Routine OpenPackages();
void Quit();

}  // namespace ToolStart

// A scene that starts so, and then is a template of the package "workshop".
class ToolScene : public Component {
 public:
  void started() override { StartRoutine(Open()); }

 private:
  Routine Open();

  std::string tool;
  // Shown until then.
  Ref<Object> waiting;

  FIELDS(ToolScene, Component, tool, waiting)
};
