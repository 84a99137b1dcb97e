// What templates let happen after a while, without code of their own. All count in game time.
#pragma once

#include <vector>

#include "engine/objects/EventList.h"

// Hides its object `Life` seconds after each showing.
class DisactiveGameObjectAuto : public Component {
 public:
  float Life = 2;

  void enabled() override { time_ = 0; }
  void frame() override;

 private:
  float time_ = 0;

  FIELDS(DisactiveGameObjectAuto, Component, Life)
};

class DestroyGameObject : public Component {
 public:
  void TriggerDestroy();

  // 0: only when it is told to.
  float delaySeconds = 0;

  void frame() override;

 private:
  float timer_ = 0;

  FIELDS(DestroyGameObject, Component, delaySeconds)
  OPERATIONS(DestroyGameObject, TriggerDestroy)
};

// An action whose time has come runs in every frame, until Reset or until this is switched off.
class DelayAction : public Component {
 public:
  struct ActionContent {
    EventList action;
    float delayTime = 0;
    FIELDS(ActionContent, void, action, delayTime)
  };
  void Reset();

  std::vector<ActionContent> actions;

  void started() override { Reset(); }
  void frame() override;

 private:
  std::vector<float> timer_;

  FIELDS(DelayAction, Component, actions)
  OPERATIONS(DelayAction, Reset)
};

// Reacts when another object is shown or hidden. It begins to look after `watchDogFrequencySec`.
class UIWatchDog : public Component {
 public:
  // With `forceCheckFirst` it reacts at once to how that object is now.
  void SetTarget(Object* watched, bool forceCheckFirst);

  Ref<Object> target;
  float watchDogFrequencySec = 1;
  float actionOnEnableDelaySec = 0, actionOnDisableDelaySec = 0;
  EventList actionWhenOnEnable, actionWhenOnDisable;

  void fixedStep() override;

 private:
  void CheckTarget();

  bool lastState_ = false;
  float timer_ = 0;

  FIELDS(UIWatchDog, Component, target, watchDogFrequencySec, actionOnEnableDelaySec,
         actionWhenOnEnable, actionOnDisableDelaySec, actionWhenOnDisable)
};
