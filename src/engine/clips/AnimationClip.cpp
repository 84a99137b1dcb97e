/*
 * Turns JSON into keyed channels and timed events, and works out a channel's value at a given
 * time. AnimationClip::Read goes through the members and leaves channels, keys and events to the
 * readers above it. A mistake does not stop them: they add it to the shared list of problems and
 * go on, so one reading can tell several. A clip comes out only if that list has not grown.
 */
#include "engine/clips/AnimationClip.h"

#include <algorithm>
#include <optional>

#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "engine/values/Color.h"
#include "engine/values/StableSort.h"

namespace {
using Kind = KeyedProperty::Kind;

// In the order of the kinds.
const std::vector<std::string_view> kPropertyNames = {"at",    "turn",  "scale",
                                                      "color", "alpha", "shown"};

// A property, which has no offset, does not tell its type: that shows when it is first read.
bool IsNumber(const Field& field) {
  const ValueKind kind = field.type->kind;
  if (kind == ValueKind::Float || kind == ValueKind::Int || kind == ValueKind::Double) return true;
  return kind == ValueKind::Other && field.offset == 0;
}

// Tries the fixed names first, then "Component.field": "alpha" is a kind of its own, while
// "Panel.alpha" is a number of the component Panel. `problem` is written only on failure, so the
// caller's own text stays when the property is good.
std::optional<KeyedProperty> ReadProperty(const std::string& name, std::string& problem) {
  const auto known = std::find(kPropertyNames.begin(), kPropertyNames.end(), name);
  if (known != kPropertyNames.end()) {
    // The place in the list is the kind itself, so a new name must go where its kind stands in the
    // enum.
    return KeyedProperty{static_cast<Kind>(known - kPropertyNames.begin())};
  }
  const size_t dot = name.find('.');
  const ComponentType* type = dot == name.npos ? nullptr : ComponentType::Find(name.substr(0, dot));
  if (!type) {
    problem = "\"" + name + "\" can't be keyed" + Suggestion(name, kPropertyNames);
    return std::nullopt;
  }
  const Field* field = type->Info().Find(name.substr(dot + 1));
  if (field && IsNumber(*field)) return KeyedProperty{Kind::Number, type, field};
  problem = std::string(type->Name()) + " has no number \"" + name.substr(dot + 1) + "\"";
  return std::nullopt;
}

// Takes two or three numbers, and `z` stands in for a missing third. The scale [2, 3] becomes 2,
// 3, 1, as a 0 would flatten the object.
std::optional<KeyValue> ReadVector(const Json& json, float z) {
  if (!json.IsArray() || json.Size() < 2 || json.Size() > 3) return std::nullopt;
  KeyValue value{0, 0, z};
  for (size_t i = 0; i < json.Size(); ++i) {
    if (!json.At(i).IsNumber()) return std::nullopt;
    value[i] = static_cast<float>(json.At(i).ToDouble());
  }
  return value;
}

std::optional<KeyValue> ReadValue(const Json& json, Kind kind) {
  const auto number = static_cast<float>(json.ToDouble());
  Color color;
  switch (kind) {
    case Kind::At:
      return ReadVector(json, 0);
    case Kind::Turn:
      return json.IsNumber() ? KeyValue{0, 0, number} : ReadVector(json, 0);
    case Kind::Scale:
      return json.IsNumber() ? KeyValue{number, number, number} : ReadVector(json, 1);
    case Kind::Color:
      if (!Color::Parse(json.ToText(), color)) return std::nullopt;
      return KeyValue{color.r, color.g, color.b, color.a};
    case Kind::Shown:
      if (!json.IsBool()) return std::nullopt;
      return KeyValue{json.ToBool() ? 1.f : 0.f};
    case Kind::Alpha:
    case Kind::Number:
      break;
  }
  return json.IsNumber() ? std::optional(KeyValue{number}) : std::nullopt;
}

// A key whose value can't be read is left out. One with a wrong time, ease or order is still
// added, and the problem alone keeps the clip from being used.
void ReadKey(const Json& json, KeyChannel& channel, ClipProblems& problems) {
  const std::optional<KeyValue> value = ReadValue(json.At(1), channel.property.kind);
  if (!value) return problems.push_back({json.Line(), "a key is [time, a value of its kind]"});
  KeyChannel::Key key{ReadSeconds(json.At(0), 0, problems), *value};
  const std::string ease = json.At(2).ToText();
  if (json.Size() > 2 && !ValueTraits<Ease>::FromName(key.ease, ease)) {
    problems.push_back({json.Line(), "there is no ease \"" + ease + "\""});
  }
  // Equal times are allowed and make a jump: At takes the later of the two from that moment on.
  if (!channel.keys.empty() && key.time < channel.keys.back().time) {
    problems.push_back({json.Line(), "a key is earlier than the one before it"});
  }
  channel.keys.push_back(key);
}

AnimationClip::Event ReadEvent(const Json& json, ClipProblems& problems) {
  AnimationClip::Event event{.time = ReadSeconds(json.At(0), 0, problems)};
  std::string call = json.At(1).ToText(), reason = "an event is [time, operation]";
  // A colon counts only before the first bracket, as one behind it belongs to an argument.
  // "arm/lamp:AudioSource.Play" gives the path "arm/lamp" and the call "AudioSource.Play"; without
  // a colon the path stays empty, which means the root.
  if (const size_t colon = call.find(':'); colon < call.find('(')) {
    event.path = call.substr(0, colon);
    call.erase(0, colon + 1);
  }
  if (call.empty() || !ReadJson(Json(call), event.call, &reason)) {
    problems.push_back({json.Line(), reason.substr(0, reason.find_last_not_of('\n') + 1)});
  }
  return event;
}
}  // namespace

KeyValue KeyChannel::At(float time) const {
  // Finds the first key later than `time`. It is later than the key before it as well, so the
  // division below is never by zero. With keys 0 at second 0 and 90 at second 1, linear, half a
  // second gives the factor 0.5 and the value 45.
  const auto behind = std::upper_bound(keys.begin(), keys.end(), time,
                                       [](float t, const Key& key) { return t < key.time; });
  if (behind == keys.begin()) return behind->value;
  const Key& before = behind[-1];
  // `shown` keeps the earlier value until the next key is reached, as there is nothing between on
  // and off.
  if (behind == keys.end() || property.kind == Kind::Shown) return before.value;
  const float factor = Apply(behind->ease, (time - before.time) / (behind->time - before.time));
  KeyValue value = before.value;
  for (size_t i = 0; i < value.size(); ++i) value[i] += (behind->value[i] - value[i]) * factor;
  return value;
}

std::vector<KeyChannel> ReadChannels(const Json& keys, ClipProblems& problems) {
  std::vector<KeyChannel> channels;
  if (!keys.IsNull() && !keys.IsObject()) problems.push_back({keys.Line(), "keys stand by path"});
  for (const auto& [path, properties] : keys.Entries()) {
    if (!properties.IsObject()) problems.push_back({properties.Line(), "keys stand by property"});
    for (const auto& [name, list] : properties.Entries()) {
      std::string problem = "\"" + name + "\" has no keys";
      const std::optional<KeyedProperty> property = ReadProperty(name, problem);
      if (!property || list.Items().empty()) {
        problems.push_back({list.Line(), problem});
        continue;
      }
      KeyChannel channel{path, *property, {}};
      for (const Json& key : list.Items()) ReadKey(key, channel, problems);
      // Channels without a readable key are dropped, because Read takes keys.back() of each one.
      if (!channel.keys.empty()) channels.push_back(std::move(channel));
    }
  }
  return channels;
}

void CheckMembers(const Json& json, const std::vector<std::string_view>& known,
                  ClipProblems& problems) {
  if (!json.IsObject()) problems.push_back({json.Line(), "something in { } is wanted here"});
  for (const auto& [name, value] : json.Entries()) {
    if (std::find(known.begin(), known.end(), name) != known.end()) continue;
    problems.push_back({value.Line(), "\"" + name + "\" is unknown" + Suggestion(name, known)});
  }
}

float ReadSeconds(const Json& json, float fallback, ClipProblems& problems) {
  constexpr double kLongest = 1e6;
  if (json.IsNull()) return fallback;
  // Anything that is not a number becomes -1 and fails the same test as a negative time.
  const double seconds = json.ToDouble(-1);
  if (seconds >= 0 && seconds <= kLongest) return static_cast<float>(seconds);
  problems.push_back({json.Line(), json.Write() + " is no time"});
  return fallback;
}

Object* FindKeyed(Object& root, const std::string& path) {
  Object* found = path.empty() || path == "." ? &root : root.Find(path);
  if (!found) LogWarning(root.Path() + " has no \"" + path + "\" to animate");
  return found;
}

std::shared_ptr<AnimationClip> AnimationClip::Read(const Json& json, ClipProblems& problems) {
  const size_t before = problems.size();
  CheckMembers(json, {"length", "loop", "keys", "events"}, problems);
  auto clip = std::make_shared<AnimationClip>();
  clip->loop = json["loop"].ToBool();
  clip->channels = ReadChannels(json["keys"], problems);
  for (const Json& event : json["events"].Items()) {
    clip->events.push_back(ReadEvent(event, problems));
  }
  // Stable, so that events of the same time are called in the order in which they are written.
  StableSort(clip->events, [](const Event& a, const Event& b) { return a.time < b.time; });

  float last = clip->events.empty() ? 0 : clip->events.back().time;
  for (const KeyChannel& channel : clip->channels) last = std::max(last, channel.keys.back().time);
  // With a last key at 1 and an event at 0.4 the length is 1, unless one is given. A given length
  // may be shorter than that.
  clip->length = ReadSeconds(json["length"], last, problems);
  return problems.size() == before ? clip : nullptr;
}

std::shared_ptr<AnimationClip> AnimationClip::FromAsset(AssetBytes bytes) {
  ClipProblems problems;
  auto clip = Read(Json::Parse(bytes.data), problems);
  for (const TemplateProblem& problem : problems) LogWarning(bytes.path + ": " + problem.text);
  return clip;
}
