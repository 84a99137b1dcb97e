// A staged scene: named tracks, each for one object, with clips that lie along them and signals.
// In a package's folder `timeline`:
//
//   { "tracks": [
//     { "name": "Target0", "object": "actors/first", "clips": [
//       { "start": 0,   "length": 1, "keys": { ".": { "at": [[0, [0, 0]], [1, [300, 0]]] } } },
//       { "start": 0.8, "length": 1, "keys": { ".": { "at": [[0, [300, 80]]] } } } ] },
//     { "name": "Caster", "kind": "figure", "object": "caster",
//       "clips": [ { "start": 0, "length": 2, "animation": "attack", "loop": false } ],
//       "signals": [[0.6, "hit"]] } ] }
//
// Where two clips overlap one flows into the other; "blendIn" and "blendOut" give other seconds for
// that. Keys are those of AnimationClip.h, counted from the clip's start and the track's object.
// Signals go to the SignalReceiver on that object. A track may be "muted".
#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/clips/AnimationClip.h"

// A clip that counts at this moment.
struct TrackInput {
  size_t clip;
  float weight;
  // Since its start, and its whole.
  float time, length;
};

// Shows a track's clips on its object. Each player has its own, and a new one for another object.
class TrackMixer {
 public:
  virtual ~TrackMixer() = default;
  // Once a frame, also without inputs. They stand in the order of their starts.
  virtual void Mix(Object& bound, std::span<const TrackInput> inputs) = 0;
};

// A kind of track derives from this, and joins with a static TrackKind.
class TimelineTrack {
 public:
  struct Span {
    float start = 0, length = 0, blendIn = 0, blendOut = 0;
    float End() const { return start + length; }
    float WeightAt(float time) const;
  };
  struct Signal {
    float time = 0;
    std::string name;
  };
  virtual ~TimelineTrack() = default;

  // What a clip of this kind has besides its span, and how the next clip is read.
  virtual std::vector<std::string_view> ClipMembers() const = 0;
  virtual void ReadClip(const Json& clip, ClipProblems& problems) = 0;
  // It does not outlive the track.
  virtual std::unique_ptr<TrackMixer> CreateMixer() const = 0;

  std::string name, kind;
  // From the player's object.
  std::string object;
  bool muted = false;
  std::vector<Span> spans;      // by start
  std::vector<Signal> signals;  // by time
};

struct TrackKind {
  TrackKind(std::string_view name, std::unique_ptr<TimelineTrack> (*make)());
  template <typename Track>
  static TrackKind Of(std::string_view name) {
    return {name, []() -> std::unique_ptr<TimelineTrack> { return std::make_unique<Track>(); }};
  }
};

struct Timeline {
  // Up to the last clip's end or signal, unless "length" is given.
  float length = 0;
  std::vector<std::unique_ptr<TimelineTrack>> tracks;

  // Null when anything was added to `problems`.
  static std::shared_ptr<Timeline> Read(const Json& json, ClipProblems& problems);

  static constexpr AssetKind kAssetKind = AssetKind::Timeline;
  static std::shared_ptr<Timeline> FromAsset(AssetBytes bytes);
};
