#include "engine/figures/FigurePlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/figures/FigurePose.h"

namespace {

// Where a cycle stands after `time` seconds. The last moment of a whole is its end, not its start.
float MomentOf(float time, float length, bool loop) {
  if (!loop) return std::clamp(time, 0.f, length);
  return time - std::floor(time / length) * length;
}

const std::string& LookAt(const FigureAnimation::Look& look, float moment) {
  auto next =
      std::ranges::upper_bound(look.keys, moment, {}, [](const auto& key) { return key.first; });
  return next == look.keys.begin() ? next->second : next[-1].second;
}

}  // namespace

FigurePlayer::TrackRef FigurePlayer::Play(int track, std::string_view name, bool loop) {
  const FigureAnimation* animation = data_->FindAnimation(name);
  if (!animation) throw MissingAnimation(name);
  return Start(track, animation, loop, MixBetween(At(track).get(), *animation));
}

FigurePlayer::TrackRef FigurePlayer::PlayNothing(int track, float mixDuration) {
  return Start(track, nullptr, false, mixDuration);
}

FigurePlayer::TrackRef FigurePlayer::Start(int track, const FigureAnimation* animation, bool loop,
                                           float mixDuration) {
  auto next = std::make_shared<FigureTrack>();
  next->animation_ = std::shared_ptr<const FigureAnimation>(data_, animation);
  next->loop = loop;
  next->mixDuration = mixDuration;
  TrackRef& place = tracks_[track];
  TrackRef last = place;
  if (last) {
    // What was replaced before anybody saw it leaves no trace in the movement.
    next->before_ = last->wasShown_ ? last : last->before_;
    End(last);
  }
  place = next;
  Tell();
  return next;
}

float FigurePlayer::MixBetween(const FigureTrack* from, const FigureAnimation& to) const {
  if (!from) return 0;
  auto known = mixes_.find({from->animation_.get(), &to});
  return known == mixes_.end() ? data_->mix : known->second;
}

void FigurePlayer::SetMix(std::string_view from, std::string_view to, float seconds) {
  const FigureAnimation* first = data_->FindAnimation(from);
  const FigureAnimation* second = data_->FindAnimation(to);
  if (!first || !second) throw MissingAnimation(first ? to : from);
  mixes_[{first, second}] = seconds;
}

void FigurePlayer::Clear(int track) {
  auto found = tracks_.find(track);
  if (found == tracks_.end()) return;
  End(found->second);
  tracks_.erase(found);
  Tell();
}

void FigurePlayer::Clear() {
  for (auto& [number, track] : tracks_) End(track);
  tracks_.clear();
  Tell();
}

FigurePlayer::TrackRef FigurePlayer::At(int track) const {
  auto found = tracks_.find(track);
  return found == tracks_.end() ? nullptr : found->second;
}

void FigurePlayer::Update(float seconds) {
  seconds *= timeScale;
  for (auto& [number, track] : tracks_) Advance(track, seconds);
  Tell();
}

void FigurePlayer::Advance(const TrackRef& track, float seconds) {
  AdvanceBefore(*track, seconds);
  float from = track->time;
  track->time += seconds * track->timeScale;
  if (!track->animation_) return;
  CollectEvents(track, from, track->time);
}

// Animations that are being left move on as well, but tell nobody.
void FigurePlayer::AdvanceBefore(FigureTrack& track, float seconds) {
  if (!track.before_) return;
  track.mixed_ += seconds;
  if (track.mixed_ >= track.mixDuration) {
    track.before_ = nullptr;
    return;
  }
  track.before_->time += seconds * track.before_->timeScale;
  AdvanceBefore(*track.before_, seconds);
}

// What lies after `from` up to `to`; the very first moment counts too.
void FigurePlayer::CollectEvents(const TrackRef& track, float from, float to) {
  const FigureAnimation& animation = *track->animation_;
  if (to <= from) return;
  int first = static_cast<int>(std::floor(from / animation.length));
  int last = track->loop ? static_cast<int>(std::floor(to / animation.length)) : 0;
  // After a long pause nobody wants to hear of every cycle.
  first = std::max(first, last - 2);
  for (int cycle = track->loop ? first : 0; cycle <= last; ++cycle) {
    float start = static_cast<float>(cycle) * animation.length;
    for (const FigureEvent& event : animation.events) {
      float time = start + event.time;
      if ((time > from || (time == 0 && from == 0)) && time <= to)
        notices_.push_back({track, &event});
    }
    float end = start + animation.length;
    if (end > from && end <= to) notices_.push_back({track});
  }
}

void FigurePlayer::End(const TrackRef& track) {
  if (track->hasEnded_) return;
  track->hasEnded_ = true;
  notices_.push_back({track, nullptr, true});
}

// Handlers may play, clear and remove as they like, so they are called from a list of their own.
void FigurePlayer::Tell() {
  std::vector<Notice> notices = std::exchange(notices_, {});
  const std::shared_ptr<Events> events = events_;
  for (const Notice& notice : notices) {
    FigureTrack& track = *notice.track;
    const auto where = [&] { return "Animation " + std::string(track.Name()); };
    if (notice.event) {
      events->Tell(where, track, *notice.event);
    } else if (notice.isEnd) {
      track.onEnd.Tell(where, track);
    } else {
      ++track.completions_;
      track.onComplete.Tell(where, track);
    }
  }
}

void FigurePlayer::Apply(FigurePose& pose) {
  pose.numbers = data_->Rest();
  looks_.clear();
  for (const FigureSlot& slot : data_->slots) looks_.push_back(slot.look);
  for (auto& [number, track] : tracks_) {
    ApplyTrack(*track, std::clamp(track->alpha, 0.f, 1.f), nullptr, 0, pose);
  }
  for (size_t i = 0; i < looks_.size(); ++i) pose.SetLook(static_cast<int>(i), looks_[i]);
}

// `successor` is what takes over from this track: it keeps the whole of what the successor changes
// too, and only what is `left` of the rest, so that nothing sags half-way between the two.
void FigurePlayer::ApplyTrack(FigureTrack& track, float share, const FigureTrack* successor,
                              float left, FigurePose& pose) {
  float mix = 1;
  if (track.before_ && track.mixDuration > 0) {
    float t = std::clamp(track.mixed_ / track.mixDuration, 0.f, 1.f);
    mix = t * t * (3 - 2 * t);
    ApplyTrack(*track.before_, share, &track, 1 - mix, pose);
  }
  track.wasShown_ = true;
  if (!track.animation_) return;
  const FigureAnimation& animation = *track.animation_;
  const FigureAnimation* next = successor ? successor->animation_.get() : nullptr;
  float moment = MomentOf(track.time, animation.length, track.loop);
  for (const auto& change : animation.changes) {
    bool isTakenOver = !successor || (next && next->moves[change.channel]);
    float weight = share * mix * (isTakenOver ? 1 : left);
    float& number = pose.numbers[change.channel];
    float way = change.curve.At(moment) - number;
    // Half-way between two movements, limbs take the shorter way round.
    if (weight < 1 && data_->IsTurn(change.channel)) way = std::remainder(way, 360.f);
    number += way * weight;
  }
  if (successor || share <= 0) return;
  for (const auto& look : animation.looks) looks_[look.slot] = LookAt(look, moment);
}
