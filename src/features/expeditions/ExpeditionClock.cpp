/*
 * Derives an idle expedition's accumulation step and its cap, both in seconds, from configuration
 * plus the player's benefits, and measures the time since a start against the server's clock, held
 * within that cap. The two lookups at the end search the player's own records in ClientData.
 */
#include "features/expeditions/ExpeditionClock.h"

#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "engine/values/Clock.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "masterdata/quests/ExpeditionData.h"
#include "model/ClientData.h"
#include "model/account/Benefit.h"
#include "model/features/Expedition.h"
#include "net/ServerUtil.h"

ExpeditionClock ExpeditionClock::OfIdle(int expeditionID) {
  ConfigIntData& config = ConfigIntData::GetInstance();
  const auto benefits = ClientData::instance().GetBenefit("times", "expedition", expeditionID);
  const double step = 60.0 * config.GetConfig("2_lobby_expedition_perMinutes");
  // Benefits lengthen the cap by whole or partial steps, not by seconds: with 10 minutes a step,
  // 48 steps configured and a benefit of 2, step is 600 and cap 600 * 50 = 30000.
  const double steps = 1.0 * config.GetConfig("2_lobby_expedition_accumulatedMax") +
                       Benefit::CalculateValue(0, benefits).value;
  return {SaturatingCast<int>(step), SaturatingCast<int>(step * steps)};
}

std::array<int, 3> ExpeditionClock::Split(int seconds) {
  return {seconds / 3600, seconds / 60 % 60, seconds % 60};
}

std::string ExpeditionClock::Text(int seconds) {
  const auto [hours, minutes, rest] = Split(seconds);
  return Format("{0:0}:{1:00}:{2:00}", hours, minutes, rest);
}

TimeSpan ExpeditionClock::Since(DateTime start) {
  return Clock::Between(start, ServerUtil::serverTime());
}

int ExpeditionClock::Elapsed(DateTime start) const {
  const int seconds = RoundToInt(Since(start).TotalSeconds());
  // A start that lies ahead of the server's time gives 0, and so does a clock whose cap was left
  // at 0.
  return std::max(std::min(seconds, cap), 0);
}

std::shared_ptr<Expedition> FindExpedition(int id) {
  return FindFirst(ClientData::instance().myExpedition,
                   [id](const Expedition& own) { return own.id == id; });
}

std::shared_ptr<Expedition> FindRunningExpedition(int group) {
  return FindFirst(ClientData::instance().myExpedition, [group](const Expedition& own) {
    // A record that has not started skips the table and fails the test below, as does an id that
    // the table lacks.
    const auto info = own.isStarted ? ExpeditionData::GetInstance().Find(own.id) : nullptr;
    return info && info->group == group;
  });
}
