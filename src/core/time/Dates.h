// The bounds of the calendar's periods, and dates as people type them.
#pragma once

#include <optional>
#include <string_view>

#include "engine/values/DateTime.h"

// The first and the last millisecond of the day, of the week, which begins on Monday, and of the
// month in which `now` lies.
DateTime GetTodaysBegin(DateTime now);
DateTime GetTodaysEnd(DateTime now);
DateTime GetWeekStart(DateTime now);
DateTime GetWeekEnd(DateTime now);
DateTime GetMonthStart(DateTime now);
DateTime GetMonthEnd(DateTime now);

// Reads "2024-04-03", "2024/04/03", "03/04/2024" (the day first where both orders fit) and the
// like, without a time of day.
std::optional<DateTime> ParseDateTime(std::string_view dateString);
