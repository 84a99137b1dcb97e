// The dialogs that ask for a text or for one of several things, for routines:
//
//   const auto name = co_await AskForText(title, message, rules);
//   if (!name) co_return;
//
// None when the player declines, or the dialog is used for something else.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/loop/Routine.h"
#include "ui/framework/screens/UIPopUpInput.h"

// For UIPopUpInputData::changeHint.
inline constexpr int kCannotBeChanged = 0, kCanBeChanged = 1;

RoutineOf<std::optional<std::string>> AskForText(std::string title, std::string message,
                                                 UIPopUpInputData rules);
// The index of the option.
RoutineOf<std::optional<int>> AskForOption(std::string title, std::string message,
                                           std::vector<std::string> options);
