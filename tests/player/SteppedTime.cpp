#include "player/SteppedTime.h"

#include <chrono>
#include <thread>
#include <vector>

#include "engine/graphics/PictureDecoding.h"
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

std::vector<int64_t> LateAnswers() {
  return SteppedTime::server ? SteppedTime::server->LateAnswers() : std::vector<int64_t>();
}

void AwaitAnswers() {
  using Clock = std::chrono::steady_clock;
  const auto end = Clock::now() + std::chrono::seconds(10);
  // One that has just been sent may yet turn out to be late, and as many late ones as there can be
  // hold up the rest.
  const auto areExpected = [] {
    const auto late = std::ssize(LateAnswers());
    return BusyThread::count > late && late < WebNetwork::kMostAtOnce;
  };
  while (areExpected() && Clock::now() < end) {
    std::this_thread::sleep_for(std::chrono::microseconds(100));
  }
}

// What is late comes one after the other.
void PassTo(double seconds) {
  const auto end = static_cast<int64_t>(seconds * 1000);
  for (auto late = LateAnswers(); !late.empty() && late.front() <= end; late = LateAnswers()) {
    fixedServerTime = late.front();
    AwaitAnswers();
  }
  Set(seconds);
}

const InPhase frame(FramePhase::Requests, [] {
  if (now == 0) return;
  PassTo(now + Time::UnscaledDelta());
  AwaitAnswers();
});
}  // namespace

SteppedTime::SteppedTime(DateTime start, Pictures pictures) {
  Set(static_cast<double>(start.UnixMilliseconds()) / 1000);
  Clock::Use({[] { return DateTime::FromUnixMilliseconds(fixedServerTime); },
              [](DateTime) { return TimeSpan(); }});
  BesideFrame::isAtOnce = true;
  PictureDecoding::isWanted = pictures == Seen;
  // Each is answered before the next one is sent.
  WebNetwork::onStart = AwaitAnswers;
}

SteppedTime::~SteppedTime() {
  Set(0);
  server = nullptr;
  BesideFrame::isAtOnce = false;
  PictureDecoding::isWanted = true;
  WebNetwork::onStart = {};
  Clock::Use({});
}

bool SteppedTime::IsRunning() { return now > 0; }
void SteppedTime::Skip(TimeSpan time) { PassTo(now + time.TotalSeconds()); }
