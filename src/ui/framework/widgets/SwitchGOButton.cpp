/*
 * Activates one set of objects and deactivates the other by a single flag, then applies the
 * edition's symbols on top. Every change of the flag goes through Set and so redraws everything.
 */
#include "ui/framework/widgets/SwitchGOButton.h"

#include "core/settings/ProjectConfig.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Optional.h"

REGISTER_COMPONENT(SwitchGOButton);

namespace {
void Show(const SwitchGOButton::Objects& objects, bool shown) {
  for (const Ref<Object>& object : objects) SetShown(object, shown);
}
}  // namespace

void SwitchGOButton::Set(bool on) {
  active = on;
  UpdateUI();
}

void SwitchGOButton::UpdateUI() {
  SetShown(open, active);
  Show(open_list, active);
  SetShown(close, !active);
  Show(close_list, !active);
  // Comes last, so an object that is also listed for the edition does not follow `active`.
  UpdateEdition();
}

// What an edition both shows and hides stays hidden.
void SwitchGOButton::UpdateEdition() {
  if (symbolUIList.empty()) return;
  // The false pass comes after all symbols have had their true pass.
  for (const char* shown : {"true", "false"}) {
    for (const std::string& symbol : ProjectConfig::GetSymbolListForServer()) {
      const auto* objects = symbolUIList.Find(symbol);
      if (objects && objects->Find(shown)) Show(*objects->Find(shown), shown[0] == 't');
    }
  }
}
