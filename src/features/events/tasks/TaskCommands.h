// Where a task is done, as the commands that lead there.
#pragma once

#include <optional>
#include <vector>

#include "lobby/commands/CommandData.h"

struct TaskInformation;

// None for a task that is done nowhere in particular.
std::optional<CommandData> CommandOf(const TaskInformation& task);
// Whether it names several areas or quests, among which the player may choose.
bool HasQuestChoice(const TaskInformation& task);
// One for each of those quests in each area, or for the area itself where no quest is named.
// `strParam1` and `strParam2` are their names. What the tables lack is left out.
std::vector<CommandData> QuestCommands(const std::vector<int>& areaIDs,
                                       const std::vector<int>& questIDs);
