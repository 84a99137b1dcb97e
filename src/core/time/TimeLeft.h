// How long something stays open, as it stands by itself on a screen: "3 d left", "Over". What still
// counts down is put into the caption.
#pragma once

#include <string>
#include <string_view>

class TimePeriod;

// False for what is open at all times.
bool HasTimeLimit(const TimePeriod& period);
std::string TimeLeftText(const TimePeriod& period, std::string_view caption = "ui_passed_title");
