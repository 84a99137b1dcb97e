/*
 * Looks up a token by the name of the event and sends it with the amount paid. An event without a
 * token is only logged.
 */
#include "core/scenes/AttributionTrackLogStrategy.h"

#include "engine/Log.h"

void AttributionTrackLogStrategy::Initialize(std::function<void(std::string error)> finished) {
  service_.start();
  LogInfo("The attribution service is ready");
  finished("");
}

void AttributionTrackLogStrategy::LogEvent(const TrackLogEvent& event) {
  std::string name(NameOf(event.logType));
  const std::string* token = tokens_.Find(name);
  if (!token) return LogInfo("not matched: " + name);
  bool isRevenue = event.logType == TrackLogType::revenue;
  // A revenue without a positive price is dropped before anything is sent.
  if (isRevenue && event.price <= 0) return;
  LogInfo("Report " + name);
  service_.send(*token, isRevenue ? event.price : 0, "TWD");
}
