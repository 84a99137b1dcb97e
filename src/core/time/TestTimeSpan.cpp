/*
 * Logs moments against one that the whole program shares, so SetStart comes first, and a start
 * made elsewhere moves the measure for later points too.
 */
#include "core/time/TestTimeSpan.h"

#include <optional>

#include "engine/Log.h"
#include "engine/values/Clock.h"
#include "engine/values/TextFormat.h"

namespace {
std::optional<DateTime> last;

std::string_view NameOf(std::string_view label) { return label.empty() ? "TestTimeSpan" : label; }
}  // namespace

void TestTimeSpan::SetStart(std::string_view label) {
  last = Clock::Now();
  LogWarning(Format("Start at {1:M/y HH:mm:ss} [{0}]", NameOf(label), *last));
}

void TestTimeSpan::SetPoint(std::string_view label) {
  if (!last) return LogError("Plz set start first.");
  DateTime now = Clock::Now();
  LogWarning(Format("Point at {1:M/y HH:mm:ss}, last to this passed: {2}(ms) [{0}]", NameOf(label),
                    now, (now - *last).TotalMilliseconds()));
  // Each point becomes the base of the next, so the times are laps.
  last = now;
}
