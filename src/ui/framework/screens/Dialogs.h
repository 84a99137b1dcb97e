// The scene's message box, for routines:
//
//   if (!co_await Confirm(Caption::Get("sell_title"), Caption::Get("sell_question"))) co_return;
//
// Both end as well when the box is taken away or used for something else.
#pragma once

#include <string>

#include "engine/loop/Routine.h"

// Ends when the player has read it.
Routine Inform(std::string title, std::string message);
// True for yes. The buttons keep their own words unless others are given.
RoutineOf<bool> Confirm(std::string title, std::string message, std::string yesText = {},
                        std::string noText = {});
