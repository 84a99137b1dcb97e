/*
 * Plays a timeline on the objects below its own. Each frame moves the time on, mixes every lane's
 * clips onto its bound object, then sends the signals that were passed. Lanes are made from the
 * tracks when first needed and hold this player's binding, muting and mixer. Mixing and signals
 * can run handlers that change the timeline or the time, so the steps work on copies and indices
 * and look at the state again afterwards.
 */
#include "engine/clips/TimelineDirector.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/clips/SignalReceiver.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Time.h"
#include "engine/objects/Object.h"
#include "engine/values/StableSort.h"

REGISTER_COMPONENT(TimelineDirector);

namespace {
// A clip that ended since `before` shows its end once more, unless another one has taken over:
// however long a frame takes, things are left where the keys put them.
std::vector<TrackInput> InputsAt(const TimelineTrack& track, float before, float time) {
  std::vector<TrackInput> running, ended;
  for (size_t i = 0; i < track.spans.size() && track.spans[i].start <= time; ++i) {
    const TimelineTrack::Span& span = track.spans[i];
    if (time < span.End()) {
      running.push_back({i, span.WeightAt(time), time - span.start, span.length});
    } else if (before < span.End() || time == span.End()) {
      // Replaced rather than appended, so only the last ended clip counts. For a clip from 0 to 1,
      // a frame from 0.9 to 1.2 gives time 1 of 1. The equality keeps a clip showing when the time
      // stands exactly on its end.
      ended = {{i, span.WeightAt(span.End()), span.length, span.length}};
    }
  }
  return running.empty() ? ended : running;
}
}  // namespace

void TimelineDirector::SetTimeline(std::shared_ptr<Timeline> timeline) {
  // Comes first, so that handlers of `stopped` still find the old timeline.
  Stop();
  timeline_ = std::move(timeline);
  lanes_.clear();
  SetTime(0);
}

std::vector<const TimelineTrack*> TimelineDirector::Tracks() const {
  std::vector<const TimelineTrack*> tracks;
  if (!timeline_) return tracks;
  for (const auto& track : timeline_->tracks) tracks.push_back(track.get());
  return tracks;
}

std::vector<TimelineDirector::Lane>& TimelineDirector::Lanes() {
  if (!lanes_.empty()) return lanes_;
  for (const TimelineTrack* track : Tracks()) {
    // The pointer shares ownership of the whole timeline while it points at one track.
    lanes_.push_back({.track = {timeline_, track},
                      .bound = FindKeyed(GetObject(), track->object),
                      .muted = track->muted});
  }
  return lanes_;
}

TimelineDirector::Lane* TimelineDirector::Find(std::string_view track) {
  for (Lane& lane : Lanes()) {
    if (lane.track->name == track) return &lane;
  }
  return nullptr;
}

Object* TimelineDirector::BoundTo(std::string_view track) {
  const Lane* lane = Find(track);
  return lane ? lane->bound.Get() : nullptr;
}

void TimelineDirector::Bind(std::string_view track, Object* object) {
  Lane* lane = Find(track);
  if (!lane) return;
  lane->bound = object;
  // The old mixer is bound to the former object; Show makes a new one.
  lane->mixer = nullptr;
}

bool TimelineDirector::IsMuted(std::string_view track) {
  const Lane* lane = Find(track);
  return lane && lane->muted;
}

void TimelineDirector::SetMuted(std::string_view track, bool muted) {
  if (Lane* lane = Find(track)) lane->muted = muted;
}

void TimelineDirector::SetTime(float seconds) {
  time_ = std::clamp(seconds, 0.f, Length());
  // Just below the time, because SendSignals leaves out its lower bound: a signal at exactly this
  // time, such as one at 0, is still to come.
  signalled_ = std::nextafter(time_, -1.f);
}

void TimelineDirector::Play() {
  SetTime(0);
  isPlaying_ = true;
  // New mixers forget old rest values and started animations. Lanes not made yet have none to
  // drop.
  for (Lane& lane : lanes_) lane.mixer = nullptr;
  Evaluate();
}

void TimelineDirector::Stop() {
  // The flag falls before the handlers run, so a Stop from one of them does nothing more.
  if (std::exchange(isPlaying_, false)) stopped.Invoke(GetObject());
}

void TimelineDirector::enabled() {
  if (playWhenShown && !isPlaying_ && timeline_) Play();
}

void TimelineDirector::Evaluate() {
  // By number: showing an object runs handlers, which may set another timeline.
  for (size_t i = 0; i < Lanes().size(); ++i) {
    const auto where = [&] { return GetObject().Path() + " (timeline)"; };
    // A track that fails would fail in every frame; the others go on.
    if (!FrameLoop::Guard([&] { Show(lanes_[i]); }, where) && i < lanes_.size()) {
      // Reached only if the lane still exists, as a handler may have replaced the lanes meanwhile.
      lanes_[i].muted = true;
    }
  }
}

void TimelineDirector::Show(Lane& lane) {
  // Moves on for muted lanes too, so that unmuting does not show the end of a clip that ended in
  // silence.
  const float before = std::exchange(lane.shown, time_);
  if (lane.muted || !lane.bound) return;
  if (!lane.mixer) lane.mixer = lane.track->CreateMixer();
  // The copy keeps track and mixer alive through Mix, even if a handler clears the lanes.
  const Lane kept = lane;
  kept.mixer->Mix(*kept.bound, InputsAt(*kept.track, before, time_));
}

void TimelineDirector::frame() {
  if (!isPlaying_) return;
  time_ = std::min(time_ + Time::Delta(), Length());
  Evaluate();
  // The mark is moved before any signal is sent, so a handler that sets the time has the last
  // word.
  SendSignals(std::exchange(signalled_, time_), time_);
  // Asked again after the signals: if one of them rewound the timeline, it plays on.
  if (time_ >= Length()) Stop();
}

void TimelineDirector::SendSignals(float from, float to) {
  struct Due {
    TimelineTrack::Signal signal;
    Ref<Object> object;
  };
  std::vector<Due> due;
  for (const Lane& lane : lanes_) {
    for (const TimelineTrack::Signal& signal : lane.track->signals) {
      // The lower bound is out and the upper one in, so a signal at 0.6 is sent by the frame from
      // 0.5 to 0.6 and not by the one that starts at 0.6.
      if (!lane.muted && signal.time > from && signal.time <= to)
        due.push_back({signal, lane.bound});
    }
  }
  // Puts the signals of all tracks in one order by time; at equal times the order of the tracks
  // holds.
  StableSort(due, [](const Due& a, const Due& b) { return a.signal.time < b.signal.time; });
  for (const Due& next : due) {
    // Once a handler stops the timeline, the signals left in this frame are dropped.
    if (isPlaying_ && next.object) SignalListener::TellAll(*next.object, next.signal.name);
  }
}
