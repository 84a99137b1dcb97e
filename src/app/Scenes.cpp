#include "app/Scenes.h"

const std::vector<std::string>& BuildScenes() {
  static const std::vector<std::string> scenes = {
      "0_Portal",  // signs in; its successor's number stands in its template
      "0_Initial", "0_Title", "1_Download_Avatar", "2_Lobby", "4_battle", "80_ForceReLogin",
      "99_Workshop",
      // The first scenes of other editions.
      "0_Account", "0_Ostra", "0_Quillon",
      // Loaded into the lobby.
      "3_Gacha"};
  return scenes;
}
