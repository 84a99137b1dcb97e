// The top of an ultimate skill's staged scene, which has a timeline and a camera of its own.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/values/Vector.h"

class Camera;
class Picture;
class Texture;
class TimelineDirector;
struct Timeline;

// Holds an effect to whomever it is meant for, and goes back to its own place afterwards.
class TransformMarker : public Component {
 public:
  // With the offset it stands to the target as it stood to its own parent.
  void AttachSelfToTarget(Object& target, bool withOffset);
  void ResetParent();
  Vec3 GetWorldPosition() const;
  // The origin when none of them counts.
  static Vec3 CalculateGeometryCenter(const std::vector<Ref<TransformMarker>>& markers,
                                      bool includeInactive);

  void created() override { NoteHome(); }

 private:
  void NoteHome();

  Ref<Object> originalParent;
  Vec3 offsetPosition, offsetRotation;

  FIELDS(TransformMarker, Component)
};

namespace RBattleSystem::Client {

class SequenceController : public Component {
 public:
  TimelineDirector& GetPlayableDirector();
  void SetCurrentBG(std::shared_ptr<Texture> texture);
  // Lets the scene be drawn before that camera, whose picture then lies over it.
  void AddOverlayCamera(const Camera& camera);
  void RemoveOverlayCamera(const Camera& camera);
  // Turns the whole scene round, left for right.
  void Mirror();

  // The callback hears 0, 1, 2 and so on, at each signal that calls PopDamageText.
  void SetDamageTextEventAndData(std::function<void(int index)> callback);
  void PopDamageText();

  // A marker for each, in their order; markers that are left over are switched off.
  void SetVFXTargets(const std::vector<Ref<Object>>& targets, bool isEnemy);
  void ResetVFXTargets();

  // Both end when the director stops.
  Routine PlaySequence(std::function<void()> endCallback = {});
  Routine PlaySequence(std::shared_ptr<Timeline> timeline, std::function<void()> endCallback);

 private:
  // The one on this object, and the first picture below it, unless set.
  Ref<TimelineDirector> playableDirector;
  Ref<Picture> bg;
  std::vector<Ref<TransformMarker>> enemyMarkers, allyMarkers;
  Ref<Camera> sequenceCam;
  std::optional<int> ownOrder_;
  std::function<void(int)> damageTextEvent;
  int damageTextIndex = 0;

  FIELDS(SequenceController, Component, playableDirector, bg, enemyMarkers, allyMarkers,
         sequenceCam)
  OPERATIONS(SequenceController, PopDamageText)
};

}  // namespace RBattleSystem::Client
