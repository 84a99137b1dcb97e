// Reports a new player's milestones to the analytics services of this edition, which has none: the
// events are taken and go nowhere.
//
//   TrackLogController::GetInstance().LogEvent({TrackLogType::pointstart});
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/loop/Routine.h"

enum class TrackLogType {
  Install,
  sdkregist,
  pointstart,
  character,
  battle01,
  battle02,
  battle03,
  firstgacha,
  newguidance,
  purchase,
  revenue,
  login,
  none,
};
std::string_view NameOf(TrackLogType type);

struct TrackLogEvent {
  TrackLogType logType = TrackLogType::none;
  // What a revenue was.
  double price = 0;
  // What was bought in a purchase.
  std::string product;
};

// One analytics service.
class ITrackLogStrategy {
 public:
  virtual ~ITrackLogStrategy() = default;
  // Calls back when the service is ready, with what went wrong or nothing.
  virtual void Initialize(std::function<void(std::string error)> finished) = 0;
  virtual void LogEvent(const TrackLogEvent& event) = 0;
};

class TrackLogController {
 public:
  static TrackLogController& GetInstance();

  // An event that comes before the services are ready waits for them.
  void LogEvent(TrackLogEvent event);
  bool IsInitialComplete() const { return services_->isReady; }

  // Gets the services ready, one after the other.
  using Strategies = std::vector<std::unique_ptr<ITrackLogStrategy>>;
  explicit TrackLogController(Strategies strategies = {});

 private:
  struct Services {
    Strategies list;
    bool isReady = false;
  };
  static Routine InitializeAll(std::shared_ptr<Services> services);
  static Routine Deliver(std::shared_ptr<Services> services, TrackLogEvent event);
  std::shared_ptr<Services> services_;
};
