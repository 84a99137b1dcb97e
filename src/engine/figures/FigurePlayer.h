// Plays a figure's animations on numbered tracks. Higher tracks win over lower ones where both
// change the same thing; an animation flows into the one that follows it on its track.
#pragma once

#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/figures/FigureData.h"
#include "engine/values/Signal.h"

class FigurePose;

// Thrown when a figure is asked for an animation that it does not have.
class MissingAnimation : public std::runtime_error {
 public:
  explicit MissingAnimation(std::string_view name)
      : std::runtime_error("Animation not found: " + std::string(name)) {}
};

// One animation while it plays, and after that as long as somebody holds it.
class FigureTrack {
 public:
  // Empty for the track that plays nothing.
  std::string_view Name() const { return animation_ ? std::string_view(animation_->name) : ""; }
  float Length() const { return animation_ ? animation_->length : 0; }
  bool IsComplete() const { return completions_ > 0; }
  // Another animation took its place, or its track was cleared.
  bool HasEnded() const { return hasEnded_; }

  bool loop = false;
  // Since its start, running on past the end of each cycle.
  float time = 0;
  float timeScale = 1;
  // Seconds in which it takes over from the one before it.
  float mixDuration = 0;
  // How much it counts against lower tracks, 0 to 1.
  float alpha = 1;
  // At the end of each cycle, or of the whole where it does not loop.
  Signal<FigureTrack&> onComplete, onEnd;

 private:
  friend class FigurePlayer;
  // Keeps the figure's data too.
  std::shared_ptr<const FigureAnimation> animation_;
  // What it takes over from while it mixes.
  std::shared_ptr<FigureTrack> before_;
  float mixed_ = 0;
  int completions_ = 0;
  bool wasShown_ = false, hasEnded_ = false;
};

class FigurePlayer {
 public:
  using TrackRef = std::shared_ptr<FigureTrack>;
  using Events = Signal<FigureTrack&, const FigureEvent&>;

  explicit FigurePlayer(std::shared_ptr<const FigureData> data) : data_(std::move(data)) {}

  // Throws MissingAnimation, and leaves the track as it is, when the figure has none of that name.
  TrackRef Play(int track, std::string_view animation, bool loop);
  // Lets the track fade to rest.
  TrackRef PlayNothing(int track, float mixDuration);
  void Clear(int track);
  void Clear();
  // Null where nothing plays.
  TrackRef At(int track) const;

  // How long one animation takes to flow into another one.
  void SetMix(std::string_view from, std::string_view to, float seconds);

  // Moves on, then tells of what was reached: events, ends of cycles, replaced animations.
  void Update(float seconds);
  // Sets the pose to what the tracks show; Settle then puts its bones in place.
  void Apply(FigurePose& pose);

  // For the events of all tracks. The number takes the handler away again.
  int AddEventHandler(Events::Listener handler) { return events_->Add(std::move(handler)); }
  void RemoveEventHandler(int number) { events_->Remove(number); }

  float timeScale = 1;

 private:
  struct Notice {
    TrackRef track;
    // Null for an end: of a cycle, or for good.
    const FigureEvent* event = nullptr;
    bool isEnd = false;
  };
  TrackRef Start(int track, const FigureAnimation* animation, bool loop, float mixDuration);
  float MixBetween(const FigureTrack* from, const FigureAnimation& to) const;
  void Advance(const TrackRef& track, float seconds);
  void AdvanceBefore(FigureTrack& track, float seconds);
  void CollectEvents(const TrackRef& track, float from, float to);
  void End(const TrackRef& track);
  void Tell();
  void ApplyTrack(FigureTrack& track, float share, const FigureTrack* successor, float left,
                  FigurePose& pose);

  std::shared_ptr<const FigureData> data_;
  std::map<int, TrackRef> tracks_;
  std::map<std::pair<const FigureAnimation*, const FigureAnimation*>, float> mixes_;
  // Shared, because what is told may let go of the player.
  std::shared_ptr<Events> events_ = std::make_shared<Events>();
  std::vector<Notice> notices_;
  std::vector<std::string> looks_;
};
