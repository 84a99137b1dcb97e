// The day's first lobby shows the login calendar, which would stand in the way of nearly every
// test. So a Player's game shows it by itself only while one of these exists:
//
//   const DailyCalendar calendar;
//   PlayerInLobby player;
#pragma once

struct DailyCalendar {
  DailyCalendar() { isWanted = true; }
  ~DailyCalendar() { isWanted = false; }

  static inline bool isWanted = false;
};
