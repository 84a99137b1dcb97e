/*
 * Reads timelines from JSON and holds the built-in kinds of track. ReadTrack finds the maker for a
 * kind, then ReadClips appends one span and lets the track append its own part, so that one clip
 * number serves both lists. At play time a track creates mixers, which refer back to its clips and
 * keep what belongs to one player, such as bindings or the running animation. Faults are gathered
 * while reading goes on, and a single one makes Timeline::Read return null.
 */
#include "engine/clips/Timeline.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include "engine/Log.h"
#include "engine/clips/KeyedPose.h"
#include "engine/figures/Figure.h"
#include "engine/values/StableSort.h"

namespace {
// Being local, the map is made at its first use, so static TrackKind objects can register whatever
// the order of initialisation. It keeps views of the names, which must therefore last as long as
// it does, as literals do.
std::map<std::string_view, std::unique_ptr<TimelineTrack> (*)()>& Kinds() {
  static std::map<std::string_view, std::unique_ptr<TimelineTrack> (*)()> kinds;
  return kinds;
}

class KeyTrack : public TimelineTrack {
  using Clips = std::vector<std::vector<KeyChannel>>;

  struct Mixer : TrackMixer {
    explicit Mixer(const Clips& clips) : clips(clips) {}
    void Mix(Object& bound, std::span<const TrackInput> inputs) override {
      // Each clip is bound once, in the first Mix; the count of bindings is the number of the next
      // clip. The mixer is tied to that object from then on.
      while (bindings.size() < clips.size()) {
        bindings.push_back(pose.Bind(bound, clips[bindings.size()]));
      }
      for (const TrackInput& input : inputs) {
        pose.Add(clips[input.clip], bindings[input.clip], input.time, input.weight);
      }
      // Also without inputs, so that the pose notices the pause and reads new rest values when the
      // next clip begins.
      pose.Apply();
    }
    const Clips& clips;
    std::vector<KeyedPose::Binding> bindings;
    KeyedPose pose;
  };

  std::vector<std::string_view> ClipMembers() const override { return {"keys"}; }
  void ReadClip(const Json& clip, ClipProblems& problems) override {
    clips_.push_back(ReadChannels(clip["keys"], problems));
  }
  std::unique_ptr<TrackMixer> CreateMixer() const override {
    return std::make_unique<Mixer>(clips_);
  }

  Clips clips_;
};

// Starts the animations of the figure on its object or below it. The figure does the blending.
class FigureAnimationTrack : public TimelineTrack {
  struct Clip {
    std::string animation;
    bool loop;
  };

  struct Mixer : TrackMixer {
    explicit Mixer(const FigureAnimationTrack& track) : track(track) {}
    void Mix(Object& bound, std::span<const TrackInput> inputs) override {
      constexpr float kLargestDrift = 0.1f;
      Figure* figure = inputs.empty() ? nullptr : bound.GetInChildren<Figure>(true);
      if (!figure || !figure->Player()) return;
      // Inputs stand by start, so the last is the clip that began latest; the others and all
      // weights go unused.
      const TrackInput& input = inputs.back();
      const Clip& clip = track.clips_[input.clip];
      // Clip 0 is a real number, so it is the empty `playing` that tells that nothing was started
      // yet.
      const bool isNew = !playing || started != input.clip;
      if (isNew) {
        playing = figure->Player()->Play(0, clip.animation, clip.loop);
        // What is left of the blend: with a blendIn of 0.5, entering 0.2 after the clip's start
        // leaves 0.3, and entering after the blend leaves 0.
        playing->mixDuration = std::max(0.f, track.spans[input.clip].blendIn - input.time);
        started = input.clip;
      }
      // A running animation is set right only once it is 0.1 or more away; a new one always gets
      // its time, as it may be entered midway.
      if (!isNew && std::abs(playing->time - input.time) < kLargestDrift) return;
      playing->time = input.time;
      figure->Refresh();
    }
    const FigureAnimationTrack& track;
    FigurePlayer::TrackRef playing;
    size_t started = 0;
  };

  std::vector<std::string_view> ClipMembers() const override { return {"animation", "loop"}; }
  void ReadClip(const Json& clip, ClipProblems& problems) override {
    // Added even when the animation is missing, to keep the numbers in step with the spans.
    clips_.push_back({clip["animation"].ToText(), clip["loop"].ToBool()});
    if (clips_.back().animation.empty()) problems.push_back({clip.Line(), "names no animation"});
  }
  std::unique_ptr<TrackMixer> CreateMixer() const override {
    return std::make_unique<Mixer>(*this);
  }

  std::vector<Clip> clips_;
};

const TrackKind keys = TrackKind::Of<KeyTrack>("keys");
const TrackKind figure = TrackKind::Of<FigureAnimationTrack>("figure");

void ReadClips(const Json& clips, TimelineTrack& track, ClipProblems& problems) {
  std::vector<std::string_view> members = track.ClipMembers();
  members.insert(members.end(), {"start", "length", "blendIn", "blendOut"});
  for (const Json& clip : clips.Items()) {
    CheckMembers(clip, members, problems);
    TimelineTrack::Span span{ReadSeconds(clip["start"], 0, problems),
                             ReadSeconds(clip["length"], 0, problems)};
    if (span.length <= 0) problems.push_back({clip.Line(), "a clip needs a length"});
    float overlap = 0;
    if (!track.spans.empty()) {
      TimelineTrack::Span& before = track.spans.back();
      // The order matters later: the search for running clips stops at the first span that starts
      // after the current time.
      if (span.start < before.start) {
        problems.push_back({clip.Line(), "a clip starts earlier than the one before it"});
      }
      // If one clip runs from 0 to 1 and the next starts at 0.8, the overlap is 0.2. It becomes
      // the first one's blendOut if that is 0, and the second one's blendIn if none is given. A
      // gap gives 0.
      overlap = std::max(0.f, before.End() - span.start);
      if (before.blendOut == 0) before.blendOut = overlap;
    }
    span.blendIn = ReadSeconds(clip["blendIn"], overlap, problems);
    span.blendOut = ReadSeconds(clip["blendOut"], 0, problems);
    track.spans.push_back(span);
    track.ReadClip(clip, problems);
  }
}

void ReadSignals(const Json& signals, TimelineTrack& track, ClipProblems& problems) {
  for (const Json& signal : signals.Items()) {
    if (!signal.At(1).IsText()) problems.push_back({signal.Line(), "a signal is [time, name]"});
    track.signals.push_back({ReadSeconds(signal.At(0), 0, problems), signal.At(1).ToText()});
  }
  // Signals of the same time keep their written order. Timeline::Read also relies on the last one
  // being the latest.
  StableSort(track.signals, [](const auto& a, const auto& b) { return a.time < b.time; });
}

std::unique_ptr<TimelineTrack> ReadTrack(const Json& json, ClipProblems& problems) {
  CheckMembers(json, {"name", "kind", "object", "muted", "clips", "signals"}, problems);
  const std::string kind = json["kind"].ToText("keys");
  const auto make = Kinds().find(kind);
  if (make == Kinds().end()) {
    problems.push_back({json.Line(), "there is no kind of track \"" + kind + "\""});
    // Without a kind it is unknown which members a clip may have, so the clips of this track are
    // not looked at.
    return nullptr;
  }
  std::unique_ptr<TimelineTrack> track = make->second();
  track->name = json["name"].ToText();
  track->kind = kind;
  track->object = json["object"].ToText();
  track->muted = json["muted"].ToBool();
  ReadClips(json["clips"], *track, problems);
  ReadSignals(json["signals"], *track, problems);
  return track;
}
}  // namespace

TrackKind::TrackKind(std::string_view name, std::unique_ptr<TimelineTrack> (*make)()) {
  Kinds()[name] = make;
}

// The lower of two ramps counts. For a span from 0 to 2 with blendIn 0.5 and blendOut 1, the
// weight is 0.5 at 0.25 and 0.25 at 1.75. A blend of 0 seconds is full weight at once, and is kept
// out of the division.
float TimelineTrack::Span::WeightAt(float time) const {
  const float rise = blendIn > 0 ? (time - start) / blendIn : 1;
  const float fall = blendOut > 0 ? (End() - time) / blendOut : 1;
  return std::clamp(std::min(rise, fall), 0.f, 1.f);
}

std::shared_ptr<Timeline> Timeline::Read(const Json& json, ClipProblems& problems) {
  // Problems that the caller had already gathered do not count against this timeline.
  const size_t before = problems.size();
  CheckMembers(json, {"length", "tracks"}, problems);
  auto timeline = std::make_shared<Timeline>();
  std::set<std::string> names;
  float last = 0;
  for (const Json& written : json["tracks"].Items()) {
    std::unique_ptr<TimelineTrack> track = ReadTrack(written, problems);
    if (!track) continue;
    // TimelineDirector looks tracks up by name and takes the first match, so a second one of that
    // name could not be reached.
    if (track->name.empty() || !names.insert(track->name).second) {
      problems.push_back({written.Line(), "a track needs a name of its own"});
    }
    // Every span is asked, since a long early clip may outlast those that start after it.
    for (const TimelineTrack::Span& span : track->spans) last = std::max(last, span.End());
    if (!track->signals.empty()) last = std::max(last, track->signals.back().time);
    timeline->tracks.push_back(std::move(track));
  }
  timeline->length = ReadSeconds(json["length"], last, problems);
  return problems.size() == before ? timeline : nullptr;
}

std::shared_ptr<Timeline> Timeline::FromAsset(AssetBytes bytes) {
  ClipProblems problems;
  auto timeline = Read(Json::Parse(bytes.data), problems);
  for (const TemplateProblem& problem : problems) LogWarning(bytes.path + ": " + problem.text);
  return timeline;
}
