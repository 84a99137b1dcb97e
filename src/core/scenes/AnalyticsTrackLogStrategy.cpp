/*
 * Passes milestones to the analytics service by name, once Initialize has had it prepared. A
 * service that is not available is only logged, and the start is reported as free of errors.
 */
#include "core/scenes/AnalyticsTrackLogStrategy.h"

#include "engine/Log.h"

void AnalyticsTrackLogStrategy::Initialize(std::function<void(std::string error)> finished) {
  service_.prepare([finished](std::string status) {
    if (status == "available") {
      LogInfo("The analytics service is ready");
    } else {
      LogError("The analytics service is not there: " + status);
    }
    // Without it the game goes on as well.
    finished("");
  });
}

void AnalyticsTrackLogStrategy::LogEvent(const TrackLogEvent& event) {
  bool isRevenue = event.logType == TrackLogType::revenue;
  // A revenue event with price 0 is dropped, while other milestones are sent with value 0.
  if (event.logType == TrackLogType::none || (isRevenue && event.price <= 0)) return;
  std::string name(NameOf(event.logType));
  LogInfo("Report " + name);
  service_.send(name, isRevenue ? event.price : 0, "TWD");
}
