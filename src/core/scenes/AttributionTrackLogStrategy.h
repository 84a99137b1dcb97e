// Reports the milestones to a service that finds out through which advertisement a player came. It
// knows each of them by a token, which differs from edition to edition.
#pragma once

#include <functional>
#include <string>

#include "core/scenes/TrackLogController.h"
#include "engine/values/OrderedMap.h"

class AttributionTrackLogStrategy : public ITrackLogStrategy {
 public:
  // The service itself, as an edition that has one brings it along.
  struct Service {
    std::function<void()> start;
    // `revenue` is 0 where nothing was paid.
    std::function<void(const std::string& token, double revenue, const char* currency)> send;
  };
  // Tokens by the name of the event.
  using EventMappings = OrderedMap<std::string, std::string>;

  AttributionTrackLogStrategy(Service service, EventMappings tokens)
      : service_(std::move(service)), tokens_(std::move(tokens)) {}

  void Initialize(std::function<void(std::string error)> finished) override;
  void LogEvent(const TrackLogEvent& event) override;

 private:
  Service service_;
  EventMappings tokens_;
};
