// Shows how much there is of something, from 0 to 1: its filling covers that much of the track.
#pragma once

#include "engine/objects/EventList.h"
#include "engine/widgets/TouchTarget.h"

// Which way it grows.
enum class BarDirection : uint8_t { Right, Left, Up, Down };
constexpr std::string_view kBarDirectionNames[] = {"right", "left", "up", "down"};
constexpr auto& NamesOf(BarDirection) { return kBarDirectionNames; }

class ProgressBar : public TouchTarget {
 public:
  float Value() const { return value_; }
  // Held to 0 and 1.
  void SetValue(float value);
  // Also when code changes the value.
  EventList onChange;

  BarDirection direction = BarDirection::Right;
  // A sprite that is uncovered in a circle keeps its size.
  Ref<Object> fill;
  // How far inside the track the filling lies.
  float inset = 6;

  // Follows a new size of the track.
  void Show();

  void created() override { Show(); }
  bool TakesTouches() const override { return false; }

 protected:
  // The track in the object's own space, and the part of it between two shares of its length.
  Rect Track() const;
  Rect PartOfTrack(const Rect& track, float from, float to) const;
  // Which share of the track's length lies before that place.
  float ShareAt(const Rect& track, Vec2 place) const;
  bool IsUpright() const { return direction >= BarDirection::Up; }
  virtual void ShowValue();

 private:
  float value_ = 0;

  FIELDS(ProgressBar, TouchTarget, onChange, value_, direction, fill, inset)
};

// Gives the object that place and size in its parent's space.
void Cover(Object& object, const Rect& area);
