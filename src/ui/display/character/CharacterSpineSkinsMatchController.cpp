/*
 * Combines the figure's first skin with the ghost and section skins that the settings switch on;
 * both may apply at once. Settings are read only when ApplySkins runs, so a later change needs
 * another call.
 */
#include "ui/display/character/CharacterSpineSkinsMatchController.h"

#include <vector>

#include "core/settings/ClientConfig.h"
#include "engine/figures/Figure.h"
#include "ui/display/character/SpineExtention.h"

REGISTER_COMPONENT(CharacterSpineSkinsMatchController);

void CharacterSpineSkinsMatchController::ApplySkins() {
  using Setting = ClientConfigKey::ForBool;
  auto* figure = GetComponent<Figure>();
  if (!figure) return;
  std::vector<std::string> skins = {figure->FirstSkin()};
  if (ClientConfig::Get<bool>(Setting::system_MainCharGhostMode)) skins.push_back(GhostSkin);
  if (ClientConfig::Get<bool>(Setting::system_CrossSectionMode)) skins.push_back(crossSectionSkin);
  SpineExtention::CombineSkins(*figure, skins);
}
