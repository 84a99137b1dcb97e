#pragma once

// After which the game starts something anew: shop hints, play limits, what was seen today.
enum class EndTimeType { None = -1, NextDay = 0, NextWeek = 1, NextMonth = 2 };
