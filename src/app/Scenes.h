// The build's scenes, in the order of their numbers. The first one is where the game begins.
#pragma once

#include <string>
#include <vector>

const std::vector<std::string>& BuildScenes();
