// Shows and hides effects when a figure's animation says so, by its events "fx_on" and "fx_off".
#pragma once

#include <string>
#include <vector>

#include "core/utilities/MiscUtilities.h"
#include "engine/objects/ComponentType.h"

class Figure;

class SpineEventHandler : public Component {
 public:
  // Looked for in these places unless set.
  Ref<Figure> spine;
  std::vector<MiscUtilities::ElementSearchType> searchList = {
      MiscUtilities::ElementSearchType::Self, MiscUtilities::ElementSearchType::Child};
  std::vector<Ref<Object>> fx_target;
  // In seconds.
  float fxon_delay_sec = 0, fxoff_delay_sec = 0;

  void HandleEvent(std::string name);

  void frame() override;

 private:
  void SwitchTargets(bool active, float delay) const;

  bool isInitializeFinished_ = false;

  FIELDS(SpineEventHandler, Component, spine, searchList, fx_target, fxon_delay_sec,
         fxoff_delay_sec)
};
