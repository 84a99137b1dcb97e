#include "SteppedTime.h"

#include <algorithm>
#include <chrono>
#include <functional>
#include <thread>

#include "engine/loop/FrameLoop.h"
#include "engine/loop/Time.h"
#include "engine/values/Clock.h"
#include "engine/web/WebNetwork.h"
#include "localserver/LocalServer.h"
#include "localserver/ServerTime.h"

namespace {
// In seconds since 1970; 0 while no time is stepped.
double now = 0;

void Set(double seconds) {
  now = seconds;
  fixedServerTime = static_cast<int64_t>(seconds * 1000);
}

void WaitWhile(const std::function<bool()>& condition, std::chrono::milliseconds longest) {
  const auto end = std::chrono::steady_clock::now() + longest;
  while (condition() && std::chrono::steady_clock::now() < end) {
    std::this_thread::sleep_for(std::chrono::microseconds(200));
  }
}

// One that has just been sent may yet turn out to be late.
int CountLate() { return SteppedTime::server ? SteppedTime::server->CountLate() : 0; }

void AwaitAnswers() {
  using std::chrono::milliseconds;
  WaitWhile([] { return WebNetwork::Running::count > CountLate(); }, milliseconds(10'000));
  // Pictures and packages; some of them are only over once a frame has looked.
  static int unseen = 0;
  WaitWhile([] { return BesideFrame::Count() > CountLate() + unseen; }, milliseconds(30));
  unseen = std::max(BesideFrame::Count() - CountLate(), 0);
}

const InPhase frame(FramePhase::Requests, [] {
  if (now == 0) return;
  Set(now + Time::UnscaledDelta());
  AwaitAnswers();
});
}  // namespace

SteppedTime::SteppedTime(DateTime start) {
  Set(static_cast<double>(start.UnixMilliseconds()) / 1000);
  Clock::Use({[] { return DateTime::FromUnixMilliseconds(fixedServerTime); },
              [](DateTime) { return TimeSpan(); }});
}

SteppedTime::~SteppedTime() {
  Set(0);
  server = nullptr;
  Clock::Use({});
}

void SteppedTime::Skip(TimeSpan time) { Set(now + time.TotalSeconds()); }
