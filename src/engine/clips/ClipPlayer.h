// Plays clips (AnimationClip.h) on its object and what stands below it, in game time.
//
//   "ClipPlayer": { "clips": { "idle": "dice/rest", "open": "dice/lift" }, "defaultClip": "idle" }
//
//   player->CrossFade("Action", 0.2f);
//   player->CrossFadeQueued("Idle", 0.3f);
//
// What a clip has set stays when it ends or is stopped. Hiding the object stops it.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/clips/KeyedPose.h"
#include "engine/objects/EventList.h"

class ClipPlayer : public Component {
 public:
  // In place of the one that had the name. Null takes the name away.
  void AddClip(std::string_view name, std::shared_ptr<AnimationClip> clip);
  // Null, and 0 seconds, where there is none of that name.
  std::shared_ptr<AnimationClip> GetClip(std::string_view name) const;
  bool HasClip(std::string_view name) const { return GetClip(name) != nullptr; }
  float Length(std::string_view name) const;

  // In place of all that plays or waits; its first picture shows at once. No name means the default
  // clip. False, and nothing changes, when there is no such clip.
  bool Play(const std::string& name) { return PlayFrom(name, 0); }
  // Events before that time are passed over.
  bool PlayFrom(const std::string& name, float seconds);
  // Takes over from what plays, or from how things stand. Nothing waits any more.
  bool CrossFade(const std::string& name, float seconds = 0.3f);
  // Takes over in the last `seconds` of what plays or waits before it (of a loop: of this round).
  bool CrossFadeQueued(const std::string& name, float seconds = 0.3f);
  void Stop();

  bool IsPlaying() const { return !running_.empty(); }
  bool IsPlaying(std::string_view name) const;

  std::string defaultClip;
  // The default clip starts whenever the object is shown, unless another was started before.
  bool playWhenShown = true;
  float speed = 1;
  // When a clip that is no loop has reached its end; $value is its name.
  EventList onFinished;

  void enabled() override;
  void frame() override;
  void disabled() override { Stop(); }

 private:
  struct Running {
    std::string name;
    std::shared_ptr<AnimationClip> clip;
    KeyedPose::Binding binding;
    float time = 0;
    size_t nextEvent = 0;
    // Of the last one; the others share what it leaves, each by the weight it had then.
    float weight = 1, fadeSeconds = 0;
    bool hasEnded = false;
  };
  struct Waiting {
    std::string name;
    float fadeSeconds;
  };
  // An event that was reached, or without one the clip's end.
  struct Reached {
    std::shared_ptr<AnimationClip> clip;
    const AnimationClip::Event* event;
    std::string name;
  };

  void Begin(const std::string& name, float fadeSeconds);
  void Advance(Running& running, float seconds, std::vector<Reached>& reached);
  void TakeWaiting(float ahead);
  void Show();
  void Tell(const std::vector<Reached>& reached);
  const std::string& NameOrDefault(const std::string& name) const;

  std::map<std::string, std::shared_ptr<AnimationClip>, std::less<>> clips_;
  std::vector<Running> running_;
  std::vector<Waiting> waiting_;
  KeyedPose pose_;

  FIELDS(ClipPlayer, Component, clips_, defaultClip, playWhenShown, speed, onFinished)
  OPERATIONS(ClipPlayer, Play, Stop)
};
