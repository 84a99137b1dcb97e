/*
 * Plays clips on its object and blends them while one fades into the next. running_ holds the
 * clips that count, the newest last, and waiting_ those that are queued. A frame takes from the
 * queue, moves the times on, raises the newest clip's weight, shows the pose and drops what is
 * covered. Events and endings are gathered on the way and told last, because their listeners may
 * start or stop clips and so change running_.
 */
#include "engine/clips/ClipPlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Time.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(ClipPlayer);

void ClipPlayer::AddClip(std::string_view name, std::shared_ptr<AnimationClip> clip) {
  clips_[std::string(name)] = std::move(clip);
}

std::shared_ptr<AnimationClip> ClipPlayer::GetClip(std::string_view name) const {
  const auto found = clips_.find(name);
  return found == clips_.end() ? nullptr : found->second;
}

float ClipPlayer::Length(std::string_view name) const {
  const auto clip = GetClip(name);
  return clip ? clip->length : 0;
}

const std::string& ClipPlayer::NameOrDefault(const std::string& name) const {
  return name.empty() ? defaultClip : name;
}

bool ClipPlayer::IsPlaying(std::string_view name) const {
  return std::any_of(running_.begin(), running_.end(), [name](const Running& running) {
    return running.name == name && !running.hasEnded;
  });
}

bool ClipPlayer::PlayFrom(const std::string& name, float seconds) {
  // Checked before Stop, so that an unknown name leaves what is playing alone.
  if (!HasClip(NameOrDefault(name))) return false;
  Stop();
  Begin(NameOrDefault(name), 0);
  Running& running = running_.back();
  const AnimationClip& clip = *running.clip;
  running.time = std::clamp(seconds, 0.f, clip.length);
  // Events before the starting point are passed over without a call. One exactly at that point is
  // still to come.
  while (running.nextEvent < clip.events.size() &&
         clip.events[running.nextEvent].time < running.time) {
    ++running.nextEvent;
  }
  Show();
  return true;
}

bool ClipPlayer::CrossFade(const std::string& name, float seconds) {
  if (!HasClip(NameOrDefault(name))) return false;
  // Whatever was queued is dropped, even when the loop below just goes on.
  waiting_.clear();
  const Running* last = running_.empty() ? nullptr : &running_.back();
  // A loop that plays already would only stumble.
  if (last && last->clip->loop && last->clip == GetClip(NameOrDefault(name))) return true;
  Begin(NameOrDefault(name), seconds);
  return true;
}

bool ClipPlayer::CrossFadeQueued(const std::string& name, float seconds) {
  if (!IsPlaying()) return CrossFade(name, seconds);
  if (!HasClip(NameOrDefault(name))) return false;
  waiting_.push_back({NameOrDefault(name), seconds});
  return true;
}

void ClipPlayer::Stop() {
  running_.clear();
  waiting_.clear();
}

void ClipPlayer::enabled() {
  if (playWhenShown && !IsPlaying()) Play(defaultClip);
}

void ClipPlayer::Begin(const std::string& name, float fadeSeconds) {
  // Show scales all but the last clip by what the last one leaves over. As that one is about to
  // lose its place, its share is worked into the others first: weights 1 and 0.25 become 0.75 and
  // 0.25, and the picture does not jump. The caller has made sure that the clip exists.
  for (size_t i = 0; i + 1 < running_.size(); ++i) running_[i].weight *= 1 - running_.back().weight;
  auto clip = GetClip(name);
  running_.push_back({.name = name,
                      .clip = clip,
                      .binding = pose_.Bind(GetObject(), clip->channels),
                      .weight = fadeSeconds > 0 ? 0.f : 1.f,
                      .fadeSeconds = fadeSeconds});
}

void ClipPlayer::frame() {
  if (running_.empty()) return;
  const float seconds = Time::Delta() * std::max(speed, 0.f);
  TakeWaiting(seconds);
  std::vector<Reached> reached;
  for (Running& running : running_) Advance(running, seconds, reached);
  Running& last = running_.back();
  // A weight below 1 occurs only with a fade longer than 0, as Begin starts the others at 1. So
  // this never divides by zero.
  if (last.weight < 1) last.weight = std::min(1.f, last.weight + seconds / last.fadeSeconds);
  Show();
  if (!running_.empty() && running_.back().weight >= 1) {
    // A clip that has ended stays while another waits, because TakeWaiting measures from the last
    // one running.
    const bool isOver = running_.back().hasEnded && waiting_.empty();
    running_.erase(running_.begin(), running_.end() - (isOver ? 0 : 1));
  }
  Tell(reached);
}

void ClipPlayer::TakeWaiting(float ahead) {
  if (waiting_.empty()) return;
  const Running& last = running_.back();
  const float left = last.clip->length - last.time;
  const bool isStillComing = last.weight < 1 && !last.hasEnded;
  // Starts the next clip early enough to fade in over the end of this one. With a length of 2, a
  // step of 0.1 and a fade of 0.25 it waits at 1.6, where 0.3 would be left, and begins at 1.7,
  // where 0.2 would. A clip still fading in is not cut short unless it has ended.
  if (isStillComing || left - ahead > waiting_.front().fadeSeconds) return;
  const Waiting next = waiting_.front();
  waiting_.erase(waiting_.begin());
  if (HasClip(next.name)) Begin(next.name, next.fadeSeconds);
}

void ClipPlayer::Advance(Running& running, float seconds, std::vector<Reached>& reached) {
  if (running.hasEnded) return;
  const AnimationClip& clip = *running.clip;
  const auto reach = [&](float time) {
    for (size_t& i = running.nextEvent; i < clip.events.size() && clip.events[i].time <= time;
         ++i) {
      reached.push_back({running.clip, &clip.events[i], {}});
    }
  };
  running.time += seconds;
  // Events behind the clip's end are not reached. In a loop of length 1, a step from 0.9 to 1.2
  // collects those up to 1, goes back to 0.2 and collects again from the start up to there.
  reach(std::min(running.time, clip.length));
  if (running.time < clip.length) return;
  if (!clip.loop) {
    running.time = clip.length;
    running.hasEnded = true;
    // No event means that the clip has ended. Each entry shares the clip, so its event pointer
    // holds even if a listener stops the player.
    reached.push_back({running.clip, nullptr, running.name});
  } else if (clip.length > 0) {
    running.time = std::fmod(running.time, clip.length);
    running.nextEvent = 0;
    reach(running.time);
  }
}

void ClipPlayer::Show() {
  // Needs at least one running clip. Weights of 0.75, 0.25 and a newest of 0.4 count as 0.45, 0.15
  // and 0.4.
  const float left = 1 - running_.back().weight;
  for (const Running& running : running_) {
    const float weight = &running == &running_.back() ? running.weight : running.weight * left;
    pose_.Add(running.clip->channels, running.binding, running.time, weight);
  }
  pose_.Apply();
}

void ClipPlayer::Tell(const std::vector<Reached>& reached) {
  // A listener may destroy this player; the reference is then empty and the rest is not told.
  const Ref<ClipPlayer> self = this;
  for (const Reached& what : reached) {
    if (!self) return;
    if (!what.event) {
      onFinished.Invoke(GetObject(), what.name);
    } else if (Object* from = FindKeyed(GetObject(), what.event->path)) {
      what.event->call.Invoke(*from);
    }
  }
}
