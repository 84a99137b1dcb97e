// A first start shows the settings, and the day's first one the notice board. Like the calendar
// (DailyCalendar.h), a Player's game shows each by itself only while one of these exists:
//
//   const DailyNotices notices;
//   Player player;
#pragma once

template <typename Greeting>
struct Wanted {
  Wanted() { isWanted = true; }
  ~Wanted() { isWanted = false; }

  static inline bool isWanted = false;
};

struct FirstSettings : Wanted<FirstSettings> {};
struct DailyNotices : Wanted<DailyNotices> {};
