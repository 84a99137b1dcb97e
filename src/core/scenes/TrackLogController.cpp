/*
 * Starts the services one by one and holds events back until the last has answered. Each event
 * gets a routine of its own, which waits for isReady and then passes the event to the services in
 * order.
 */
#include "core/scenes/TrackLogController.h"

#include <optional>

#include "core/scenes/CoRoutineHub.h"
#include "engine/Log.h"
#include "engine/Singleton.h"

std::string_view NameOf(TrackLogType type) {
  // In the order of TrackLogType, whose number is the index: battle02 is 5 and finds the sixth
  // name. A new type needs its name at the same place.
  constexpr std::string_view kNames[] = {
      "Install",    "sdkregist",   "pointstart", "character", "battle01", "battle02", "battle03",
      "firstgacha", "newguidance", "purchase",   "revenue",   "login",    "none"};
  return kNames[static_cast<size_t>(type)];
}

TrackLogController& TrackLogController::GetInstance() { return Singleton<TrackLogController>(); }

TrackLogController::TrackLogController(Strategies strategies)
    : services_(std::make_shared<Services>(Services{std::move(strategies)})) {
  CoRoutineHub::GetInstance().StartRoutine(InitializeAll(services_));
}

void TrackLogController::LogEvent(TrackLogEvent event) {
  CoRoutineHub::GetInstance().StartRoutine(Deliver(services_, std::move(event)));
}

Routine TrackLogController::InitializeAll(std::shared_ptr<Services> services) {
  for (const auto& strategy : services->list) {
    auto result = std::make_shared<std::optional<std::string>>();
    strategy->Initialize([result](std::string error) { *result = std::move(error); });
    co_await Until([result] { return result->has_value(); });
    // A failed service is logged and stays in the list; the next one still starts.
    if (!(*result)->empty()) LogError("[TrackLogController] ERROR: " + **result);
  }
  LogInfo("[TrackLogController] isInitialComplete");
  services->isReady = true;
}

// Shares ownership of the services, so they last as long as an event waits.
Routine TrackLogController::Deliver(std::shared_ptr<Services> services, TrackLogEvent event) {
  while (!services->isReady) co_await NextFrame();
  for (const auto& strategy : services->list) strategy->LogEvent(event);
}
