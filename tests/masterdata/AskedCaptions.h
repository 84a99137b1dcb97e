// The captions that the code and the screens ask for, read from their sources.
#pragma once

#include <optional>
#include <string>
#include <vector>

struct AskedCaption {
  std::string id;
  // The id goes on with something that only the running program knows.
  bool isBeginning = false;
  // How many values fill the text's places; none when that cannot be told.
  std::optional<size_t> values;
  // Whether they are written by their patterns, "{0:00}", instead of as they are.
  bool isFormat = false;
  std::string file;
};

std::vector<AskedCaption> CaptionsOfTheCode();
std::vector<AskedCaption> CaptionsOfTheScreens();
