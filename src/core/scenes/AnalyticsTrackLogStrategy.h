// Reports the milestones by their names to a service that counts how players go on.
#pragma once

#include <functional>
#include <string>

#include "core/scenes/TrackLogController.h"

class AnalyticsTrackLogStrategy : public ITrackLogStrategy {
 public:
  // The service itself, as an edition that has one brings it along.
  struct Service {
    // Checks what it needs on the device, and answers "available" when all is there.
    std::function<void(std::function<void(std::string status)>)> prepare;
    // `value` is 0 where nothing was paid.
    std::function<void(const std::string& name, double value, const char* currency)> send;
  };
  explicit AnalyticsTrackLogStrategy(Service service) : service_(std::move(service)) {}

  void Initialize(std::function<void(std::string error)> finished) override;
  void LogEvent(const TrackLogEvent& event) override;

 private:
  Service service_;
};
