// Keys over time for an object and what stands below it, and operations to call on the way. In a
// package's folder `clip`:
//
//   { "loop": false,
//     "keys": { ".":        { "at": [[0, [0, 0]], [0.5, [0, 80], "outBack"]] },
//               "arm/lamp": { "turn": [[0, 0], [1, 90]], "Panel.alpha": [[0, 0], [0.2, 1]] } },
//     "events": [[0.4, "EffectController.OnHit"], [1, "arm/lamp:AudioSource.Play"]] }
//
// A key is [time, value], and may name the ease on the way to it. What can be keyed: at, turn and
// scale as in templates; color; alpha; shown, which jumps; and any number as "Component.field".
// "length" is the time of the last key or event unless it is given.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/AuthoredEvent.h"
#include "engine/objects/Template.h"
#include "engine/packages/AssetField.h"
#include "engine/tweens/Ease.h"

// As many of the four numbers count as the property has.
using KeyValue = std::array<float, 4>;

struct KeyedProperty {
  enum class Kind : uint8_t { At, Turn, Scale, Color, Alpha, Shown, Number };
  Kind kind = Kind::At;
  // Of a number.
  const ComponentType* component = nullptr;
  const Field* field = nullptr;

  friend bool operator==(const KeyedProperty&, const KeyedProperty&) = default;
};

// The keys of one property of one object.
struct KeyChannel {
  struct Key {
    float time = 0;
    KeyValue value{};
    Ease ease = Ease::Linear;
  };
  std::string path;
  KeyedProperty property;
  std::vector<Key> keys;  // by time, at least one

  // Before the first and after the last key the value stays as it is there.
  KeyValue At(float time) const;
};

// What is wrong in a clip or a timeline, with its line.
using ClipProblems = std::vector<TemplateProblem>;

// Reads what stands under "keys".
std::vector<KeyChannel> ReadChannels(const Json& keys, ClipProblems& problems);
// Tells of every member of `json` that has none of these names, and when it has no members at all.
void CheckMembers(const Json& json, const std::vector<std::string_view>& known,
                  ClipProblems& problems);
// `fallback` where nothing stands; anything but a time from 0 on is a problem.
float ReadSeconds(const Json& json, float fallback, ClipProblems& problems);
// "." and nothing mean `root` itself. Null, and a line in the log, when there is no such object.
Object* FindKeyed(Object& root, const std::string& path);

struct AnimationClip {
  struct Event {
    float time = 0;
    // From this object upwards the component is looked for.
    std::string path;
    AuthoredEvent call;
  };
  float length = 0;
  bool loop = false;
  std::vector<KeyChannel> channels;
  std::vector<Event> events;  // by time

  // Null when anything was added to `problems`.
  static std::shared_ptr<AnimationClip> Read(const Json& json, ClipProblems& problems);

  static constexpr AssetKind kAssetKind = AssetKind::Clip;
  static std::shared_ptr<AnimationClip> FromAsset(AssetBytes bytes);
};
