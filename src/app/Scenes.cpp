#include "app/Scenes.h"

const std::vector<std::string>& BuildScenes() {
  static const std::vector<std::string> scenes = {"99_Workshop"};
  return scenes;
}
