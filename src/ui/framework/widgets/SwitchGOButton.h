// Shows some objects while it is on and others while it is off. It also shows and hides objects by
// the edition of the build, whatever its state.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/values/OrderedMap.h"

class SwitchGOButton : public Component {
 public:
  void Switch() { Set(!active); }
  void ForceOpen() { Set(true); }
  void ForceClose() { Set(false); }
  void UpdateUI();
  bool IsOpenGameObjectActive() const { return active; }

  using Objects = std::vector<Ref<Object>>;
  Ref<Object> open;
  Objects open_list;
  Ref<Object> close;
  Objects close_list;
  // By the edition's symbol: what it shows under true, what it hides under false.
  OrderedMap<std::string, OrderedMap<std::string, Objects>> symbolUIList;
  bool active = true;

  void enabled() override { UpdateUI(); }

 private:
  void Set(bool on);
  void UpdateEdition();

  FIELDS(SwitchGOButton, Component, open, open_list, close, close_list, symbolUIList, active)
  OPERATIONS(SwitchGOButton, Switch, ForceOpen, ForceClose, UpdateUI)
};
