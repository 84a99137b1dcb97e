// How long something stays open, as it stands by itself on a screen: "3 d left", "Over".
#pragma once

#include <string>

class TimePeriod;

std::string TimeLeftText(const TimePeriod& period);
