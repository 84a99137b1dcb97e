/*
 * Writes developer log entries, coloured on request, and measures the time between events. One
 * mark, shared through a singleton, links the timing calls: the start sets it, an event reports
 * the distance from it and moves it on, and the end clears it.
 */
#include <optional>

#include "core/utilities/MiscUtilities.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/values/Clock.h"
#include "engine/values/TextFormat.h"

namespace {
// The last event, or the start before the first one; none while nothing is timed.
struct TimePass {
  std::optional<DateTime> mark;
};
std::optional<DateTime>& Mark() { return Singleton<TimePass>().mark; }
}  // namespace

void MiscUtilities::Log(std::string_view msg, std::string_view color) {
  if (color.empty()) return LogInfo(msg);
  LogInfo("<color=" + std::string(color) + ">" + std::string(msg) + "</color>");
}

void MiscUtilities::TimePassStart() {
  Mark() = Clock::Now();
  LogWarning("[TimePass] Start at: " + Mark()->ToString());
}

void MiscUtilities::TimePassEvent(std::string_view eventLog, TimePassEventType) {
  if (!Mark()) return LogWarning("[TimePass] Must Start First.");
  const DateTime now = Clock::Now();
  const TimeSpan span = now - *Mark();
  // Spans count from the previous event: events 30 and 50 ms after the start log 30 and 20.
  Mark() = now;
  LogWarning(Format("[TimePass] {0}: {1}(ms)", std::string(eventLog), span.TotalMilliseconds()));
}

void MiscUtilities::TimePassEnd() {
  LogWarning("[TimePass] End at: " + Clock::Now().ToString());
  // Has to come before the reset, because an event without a mark only warns.
  TimePassEvent("End");
  Mark().reset();
}
