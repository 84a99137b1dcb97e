/*
 * Decides whether a pressed control may act while a tutorial awaits an event. The awaited control
 * passes and its event is told to the tutorial; one on a high enough panel passes without that;
 * the rest are logged and refused.
 */
#include "ui/framework/widgets/TutorialGate.h"

#include "core/Ports.h"
#include "core/scenes/SortingLayers.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/PressGate.h"
#include "engine/widgets/Surroundings.h"
#include "ui/framework/Ports.h"

namespace {
bool IsExempt(const std::string& id) {
  return id == "tutorialSkip" || id.find("devTool") != std::string::npos;
}

bool MayAct(const Object& control, const std::string& id) {
  const UIPorts& ports = UIPorts::Current();
  // An exempt id is treated as if nothing were awaited, so it passes without telling the tutorial
  // anything.
  const std::string awaited = IsExempt(id) ? std::string() : ports.awaitedEvent();
  if (awaited.empty()) return true;
  if (ports.isAwaitedEvent(awaited, id)) {
    CorePorts::Current().tellTutorial(awaited);
    return true;
  }
  if (LiesAboveTutorials(control)) return true;
  LogWarning("In Tutorial: [Event] :" + awaited + " This: " + control.Name() + " ID: " + id);
  ports.refuseInTutorial();
  return false;
}

const PressGate gate(MayAct);
}  // namespace

bool LiesAboveTutorials(const Object& object) {
  constexpr int kNextLayer = OrderOfLayer("web");
  const Panel* panel = FindPanel(object);
  // An object without a panel counts as lying below.
  return panel && panel->Order() >= kNextLayer;
}
