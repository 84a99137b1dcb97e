// Where an item can be had right now, as the lines of the finder.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "lobby/commands/CommandData.h"

struct ItemInformation;

// One line. A heading has no command. Texts that are not empty replace the command's own.
struct SpeedAccessData {
  std::string title, subTitle, UID, iconName;
  std::optional<CommandData> command;
};

// In the order in which they are read, each kind of source under its heading.
std::vector<SpeedAccessData> SourcesOf(const ItemInformation& item);
