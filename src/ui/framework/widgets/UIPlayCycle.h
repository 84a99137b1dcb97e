// Shows its items one at a time, for ever: each fades in by its own tween, stays, and fades out.
#pragma once

#include <vector>

#include "engine/widgets/ColorTweens.h"

class UIPlayCycle : public Component {
 public:
  // Back to the first item, standing still.
  void RefreshUI();
  // The next step of the cycle: the item fades out after its stay, or the next one fades in.
  void CycleNextPlay();
  // The next item takes this one's place now.
  void CycleNextManul();

  std::vector<Ref<TweenAlpha>> playList;
  // How long an item stays, and the wait before the first step.
  float playCycleTime = 1, playDelaySec = 0;

  void enabled() override;
  void disabled() override;

 private:
  TweenAlpha* Current() const;
  void FadeInNext();

  size_t cycleIdx_ = 0;
  bool isStart_ = false, isListening_ = false;
  RoutineHandle firstStep_;

  FIELDS(UIPlayCycle, Component, playList, playCycleTime, playDelaySec)
  OPERATIONS(UIPlayCycle, RefreshUI, CycleNextPlay, CycleNextManul)
};

// Steps several cycles together, which then no longer run by themselves.
class UIPlayCycleManual : public Component {
 public:
  void Clear() { list.clear(); }
  void Added(UIPlayCycle* target);
  void PlayNext();

  std::vector<Ref<UIPlayCycle>> list;

 private:
  FIELDS(UIPlayCycleManual, Component, list)
  OPERATIONS(UIPlayCycleManual, Clear, PlayNext)
};
