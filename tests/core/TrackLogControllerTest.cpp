/*
 * Follows events through the controller to two services that only note down what they get. The
 * controller holds events back until its strategies have started, then hands each one to them in
 * the order in which it was logged. One service reports by event name, the other only events for
 * which it has a token.
 */
#include "core/CoreTest.h"
#include "core/scenes/AnalyticsTrackLogStrategy.h"
#include "core/scenes/AttributionTrackLogStrategy.h"
#include "core/scenes/TrackLogController.h"

namespace {
class TrackLogControllerTest : public CoreTest {
 protected:
  // Makes a service's log function. The plus sign marks a price above zero, so a revenue with its
  // price can be told from one without.
  auto Note(const std::string& service) {
    return [this, service](const std::string& name, double price, const char*) {
      sent.push_back(service + name + (price > 0 ? "+" : ""));
    };
  }
  std::vector<std::string> sent;
};
}  // namespace

TEST_F(TrackLogControllerTest, TakesEventsWithoutAnyService) {
  auto& controller = TrackLogController::GetInstance();
  EXPECT_TRUE(controller.IsInitialComplete());
  controller.LogEvent({TrackLogType::login});
}

TEST_F(TrackLogControllerTest, KeepsEventsUntilTheServicesAreReady) {
  std::function<void(std::string)> ready;
  TrackLogController::Strategies strategies;
  strategies.push_back(
      std::make_unique<AnalyticsTrackLogStrategy>(AnalyticsTrackLogStrategy::Service{
          [&](std::function<void(std::string)> done) { ready = std::move(done); },
          Note("named ")}));
  strategies.push_back(std::make_unique<AttributionTrackLogStrategy>(
      AttributionTrackLogStrategy::Service{[] {}, Note("token ")},
      AttributionTrackLogStrategy::EventMappings{{"login", "abc"}, {"revenue", "def"}}));
  TrackLogController controller(std::move(strategies));

  controller.LogEvent({TrackLogType::login});
  // Without a price a revenue reaches neither service, and the same goes for the empty event
  // below. The event pointstart has no token and reaches only the first.
  controller.LogEvent({TrackLogType::revenue});
  controller.LogEvent({TrackLogType::revenue, 30});
  controller.LogEvent({TrackLogType::pointstart});
  controller.LogEvent({});
  FrameLoop::Step(0.02f);
  EXPECT_TRUE(sent.empty());
  // The text is the reason for a failed start. It is logged, but the controller still counts as
  // ready and the events still go out.
  ready("missing");
  FrameLoop::Step(0.02f);
  FrameLoop::Step(0.02f);
  EXPECT_TRUE(controller.IsInitialComplete());
  EXPECT_EQ(sent, (std::vector<std::string>{"named login", "token abc", "named revenue+",
                                            "token def+", "named pointstart"}));
  EXPECT_EQ(Logged("The analytics service is not there: missing"), 1);
}
