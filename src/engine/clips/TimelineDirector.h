// Plays a timeline (Timeline.h) once, in game time, on the objects that its tracks are bound to.
//
//   for (const TimelineTrack* track : director->Tracks()) {
//     if (track->name == "Target0") director->Bind(track->name, enemy);
//   }
//   director->Play();
//
// What the clips have set stays when they end. Hiding the object stops it; started while hidden it
// waits to be shown.
#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/clips/Timeline.h"
#include "engine/objects/EventList.h"

class TimelineDirector : public Component {
 public:
  const std::shared_ptr<Timeline>& GetTimeline() const { return timeline_; }
  // Stops. Its tracks are bound and muted as the new one says.
  void SetTimeline(std::shared_ptr<Timeline> timeline);

  std::vector<const TimelineTrack*> Tracks() const;
  // By a track's name; for this director only. Unknown names have no object and change nothing.
  Object* BoundTo(std::string_view track);
  void Bind(std::string_view track, Object* object);
  bool IsMuted(std::string_view track);
  void SetMuted(std::string_view track, bool muted);

  // From the start. Without a timeline it stops in the next frame.
  void Play();
  void Stop();
  bool IsPlaying() const { return isPlaying_; }
  // Shows the present moment, without signals.
  void Evaluate();
  float Now() const { return time_; }
  // Jumps; the signals between are passed over.
  void SetTime(float seconds);
  float Length() const { return timeline_ ? timeline_->length : 0; }

  bool playWhenShown = true;
  // Once for each play, at its end or when it is stopped.
  EventList stopped;

  void enabled() override;
  void frame() override;
  void disabled() override { Stop(); }

 private:
  struct Lane {
    // Keeps its timeline.
    std::shared_ptr<const TimelineTrack> track;
    Ref<Object> bound;
    bool muted = false;
    std::shared_ptr<TrackMixer> mixer;
    // The moment that was shown last.
    float shown = 0;
  };
  std::vector<Lane>& Lanes();
  Lane* Find(std::string_view track);
  void Show(Lane& lane);
  void SendSignals(float from, float to);

  std::shared_ptr<Timeline> timeline_;
  std::vector<Lane> lanes_;
  float time_ = 0;
  // The signals up to here have been sent.
  float signalled_ = -1;
  bool isPlaying_ = false;

  FIELDS(TimelineDirector, Component, timeline_, playWhenShown, stopped)
  OPERATIONS(TimelineDirector, Play, Stop, Evaluate)
};
