// How long an expedition has been under way, by the server's clock, and how long it can go on
// before what it has found must be collected.
//
//   const auto clock = ExpeditionClock::OfIdle(record->id);
//   time->SetText(ExpeditionClock::Text(clock.Elapsed(record->startDateTime())));
#pragma once

#include <array>
#include <memory>
#include <string>

#include "engine/values/DateTime.h"

struct Expedition;

struct ExpeditionClock {
  // As it is configured for all idle expeditions, with the player's benefits for that one.
  static ExpeditionClock OfIdle(int expeditionID);
  // Hours, which go beyond 24, minutes and seconds.
  static std::array<int, 3> Split(int seconds);
  // "25:01:01"
  static std::string Text(int seconds);
  // Also across a change between summer and winter time.
  static TimeSpan Since(DateTime start);

  // Whole seconds, from 0 up to the cap.
  int Elapsed(DateTime start) const;

  // In seconds: one accumulation, and all that can pile up.
  int step = 0, cap = 0;
};

// The player's record of that expedition, started or not; null without one.
std::shared_ptr<Expedition> FindExpedition(int id);
// The first one of that group that is under way.
std::shared_ptr<Expedition> FindRunningExpedition(int group);
