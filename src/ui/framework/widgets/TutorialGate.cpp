// While a tutorial waits for something, only the control that answers it may be used.
#include "core/Ports.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "engine/widgets/PressGate.h"
#include "ui/framework/Ports.h"
#include "ui/framework/screens/UIPopUp_.h"

namespace {
bool IsExempt(const std::string& id) {
  return id == "tutorialSkip" || id.find("devTool") != std::string::npos;
}

// A message has to be got rid of, whatever the tutorial wants.
bool ClosesMessage(const Object& control) {
  const auto* dialog = control.GetInParents<UIPopUp_>();
  return dialog && dialog->ButtonOK == &control;
}

bool MayAct(const Object& control, const std::string& id) {
  const UIPorts& ports = UIPorts::Current();
  const std::string awaited = IsExempt(id) ? std::string() : ports.awaitedEvent();
  if (awaited.empty()) return true;
  if (ports.isAwaitedEvent(awaited, id)) {
    CorePorts::Current().tellTutorial(awaited);
    return true;
  }
  if (ClosesMessage(control)) return true;
  LogWarning("In Tutorial: [Event] :" + awaited + " This: " + control.Name() + " ID: " + id);
  ports.refuseInTutorial();
  return false;
}

const PressGate gate(MayAct);
}  // namespace
