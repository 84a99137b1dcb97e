/*
 * Runs a staged scene and lends its effect markers to the figures in it. The controller sets up
 * director, background and camera order, attaches markers to targets, and counts damage signals
 * while the timeline plays. Targets and callback must be set before PlaySequence; ResetVFXTargets
 * and RemoveOverlayCamera undo their counterparts afterwards. Each marker remembers its first
 * parent and its place there, which is what makes the return possible.
 */
#include "battle/session/ultimate/SequenceController.h"

#include <algorithm>
#include <utility>

#include "engine/clips/TimelineDirector.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Picture.h"

REGISTER_COMPONENT(TransformMarker);

// A marker may be attached before it was ever shown.
void TransformMarker::NoteHome() {
  // Home is noted once. Otherwise a second attachment would take the current target for the home,
  // and the marker could not return.
  if (originalParent) return;
  originalParent = GetObject().Parent();
  offsetPosition = GetObject().Position();
  offsetRotation = GetObject().Rotation();
}

void TransformMarker::AttachSelfToTarget(Object& target, bool withOffset) {
  NoteHome();
  GetObject().SetParent(&target);
  GetObject().SetPosition(withOffset ? offsetPosition : Vec3());
  GetObject().SetRotation(withOffset ? offsetRotation : Vec3());
}

void TransformMarker::ResetParent() {
  // The noted offset was measured from this very parent, so attaching with it restores the old
  // position and rotation.
  if (originalParent) AttachSelfToTarget(*originalParent, true);
}

Vec3 TransformMarker::GetWorldPosition() const { return GetObject().WorldPosition(); }

Vec3 TransformMarker::CalculateGeometryCenter(const std::vector<Ref<TransformMarker>>& markers,
                                              bool includeInactive) {
  Vec3 sum;
  float count = 0;
  for (const Ref<TransformMarker>& marker : markers) {
    // With markers at x 2 and 6 and a disabled one at 10, the centre is 4, or 6 when inactive ones
    // are included.
    if (!marker || !(includeInactive || marker->IsEnabled())) continue;
    sum = sum + marker->GetWorldPosition();
    ++count;
  }
  return count > 0 ? sum * (1 / count) : sum;
}

namespace RBattleSystem::Client {

REGISTER_COMPONENT(SequenceController);

TimelineDirector& SequenceController::GetPlayableDirector() {
  if (!playableDirector) playableDirector = GetObject().GetOrAdd<TimelineDirector>();
  return *playableDirector;
}

void SequenceController::SetCurrentBG(std::shared_ptr<Texture> texture) {
  if (!bg) bg = GetObject().GetInChildren<Picture>(true);
  if (bg) bg->SetTexture(std::move(texture));
}

void SequenceController::AddOverlayCamera(const Camera& camera) {
  if (!sequenceCam) return;
  // Only the first call notes the order, so adding another camera does not overwrite it with a
  // lowered one.
  ownOrder_ = ownOrder_.value_or(sequenceCam->order);
  // With its own order at 5 and the overlay at 3 the scene's camera goes to 2; at 1 it is low
  // enough and stays.
  sequenceCam->order = std::min(sequenceCam->order, camera.order - 1);
}

void SequenceController::RemoveOverlayCamera(const Camera&) {
  // Taking the noted order also clears it, so a further call changes nothing.
  if (sequenceCam && ownOrder_) sequenceCam->order = *std::exchange(ownOrder_, std::nullopt);
}

void SequenceController::Mirror() {
  GetObject().SetScale({-1, 1, 1});
  // If the camera hangs below this object, its own -1 cancels the one it inherits, so the scene is
  // seen turned round.
  if (sequenceCam) sequenceCam->GetObject().SetScale({-1, 1, 1});
}

void SequenceController::SetDamageTextEventAndData(std::function<void(int)> callback) {
  damageTextEvent = std::move(callback);
  damageTextIndex = 0;
}

void SequenceController::PopDamageText() {
  // Signals that come while no callback is set are not counted.
  if (damageTextEvent) damageTextEvent(damageTextIndex++);
}

void SequenceController::SetVFXTargets(const std::vector<Ref<Object>>& targets, bool isEnemy) {
  auto target = targets.begin();
  // Two targets and three markers leave the third marker disabled; with more targets than markers,
  // the last targets get none.
  for (const Ref<TransformMarker>& marker : isEnemy ? enemyMarkers : allyMarkers) {
    if (target == targets.end()) {
      marker->SetEnabled(false);
    } else {
      marker->AttachSelfToTarget(**target++, false);
    }
  }
}

void SequenceController::ResetVFXTargets() {
  for (const auto* markers : {&enemyMarkers, &allyMarkers}) {
    for (const Ref<TransformMarker>& marker : *markers) {
      if (marker) marker->ResetParent();
    }
  }
}

Routine SequenceController::PlaySequence(std::function<void()> endCallback) {
  // The wait also ends when the director is destroyed, and the callback is called then too.
  GetPlayableDirector().Play();
  while (playableDirector && playableDirector->IsPlaying()) co_await NextFrame();
  if (endCallback) endCallback();
}

Routine SequenceController::PlaySequence(std::shared_ptr<Timeline> timeline,
                                         std::function<void()> endCallback) {
  // This overload is a plain function, so the timeline is replaced at the call itself, before the
  // returned routine is awaited.
  GetPlayableDirector().SetTimeline(std::move(timeline));
  return PlaySequence(std::move(endCallback));
}

}  // namespace RBattleSystem::Client
