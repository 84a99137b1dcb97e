// Shows the player's own character as a ghost or in section on its figure, where the player has
// chosen so.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class CharacterSpineSkinsMatchController : public Component {
 public:
  void ApplySkins();

  std::string GhostSkin = "mainChar_ghost";
  std::string crossSectionSkin = "mainChar_crosssection";

  void started() override { ApplySkins(); }

 private:
  FIELDS(CharacterSpineSkinsMatchController, Component, GhostSkin, crossSectionSkin)
  OPERATIONS(CharacterSpineSkinsMatchController, ApplySkins)
};
