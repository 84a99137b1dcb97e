// What the templates of models, effects and cut scenes carry for a battle.
#pragma once

#include <memory>
#include <string>

#include "engine/clips/AnimationClip.h"
#include "engine/objects/ComponentType.h"

class ClipPlayer;
class MyUnitSprite;

// A unit's model, with the clips "Idle", "Action", "BeenAttacked" and "InCutin".
class Actor3D : public Component {
 public:
  // Lasts as long as the clip, after which the model is idle again.
  Routine DoAnimate(std::string animnName);
  // Called by an event of the clips, when the blow lands.
  void HitCallback() { IsHit = true; }

  bool IsHit = false;

  void started() override;

 private:
  void Perform(const std::string& animnName) { StartRoutine(DoAnimate(animnName)); }

  std::shared_ptr<AnimationClip> AnimationIdle, AnimationAction, AnimationBeenAttacked,
      AnimationInCutin;
  Ref<ClipPlayer> AnimClips;

  FIELDS(Actor3D, Component, AnimationIdle, AnimationAction, AnimationBeenAttacked,
         AnimationInCutin, AnimClips)
  OPERATIONS(Actor3D, HitCallback, Perform)
};

// An effect that destroys itself, and is as loud as the player wants effects to be.
class AutoDelete : public Component {
 public:
  // Seconds until it destroys itself, and until its blow lands. The second is counted down.
  float LifeTime = 3, HitTime = 0;
  bool IsHit = false;

  void started() override;
  void afterFrame() override;

 private:
  float time = 0;

  FIELDS(AutoDelete, Component, LifeTime, HitTime)
};

// The picture that stands in for a cut-in that is missing.
class Cutin : public Component {
 public:
  Ref<MyUnitSprite> Sprite;

 private:
  FIELDS(Cutin, Component, Sprite)
};

// A scene with a camera of its own, which plays far from the battle and destroys itself. All that
// are there count down one time.
class CutsceneObject : public Component {
 public:
  // A template among the program's resources. Nothing happens when there is none.
  static void Play(const std::string& filePath);
  static float LeftTime() { return leftTime; }
  static CutsceneObject* GetCurrent() { return current.Get(); }

  float LifeTime = 2;

  void started() override { TakeTheStage(); }
  void frame() override;

 private:
  void TakeTheStage();

  static inline float leftTime = 0;
  static inline Ref<CutsceneObject> current;

  FIELDS(CutsceneObject, Component, LifeTime)
};
