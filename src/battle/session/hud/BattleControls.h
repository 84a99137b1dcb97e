// The small helpers of the lane battle's display: its speed, the cover between waves, and the ear
// for the guild master's skills.
#pragma once

#include "engine/objects/ComponentType.h"
#include "engine/objects/EventList.h"

class ClipPlayer;
class Label;

// Sets the time scale, and with it the pace of the whole battle. It has to stand on an object that
// is shown from the start.
class BattleSpeedUp : public Component {
 public:
  // A step that the player may not use becomes the highest that he may. The next battle begins with
  // the same one.
  void SetSpeedIdx(int step);
  void SwitchSpeed();
  void Pause();
  void Resume();
  void TogglePause();
  // The third step is for those who hold a pass.
  int maxSpeedIdx() const;

  void started() override;

 private:
  int idx = 0;
  // Both may be missing.
  Ref<Label> speedLabel;
  Ref<Object> speedUpHint;

  FIELDS(BattleSpeedUp, Component, speedLabel, speedUpHint)
  OPERATIONS(BattleSpeedUp, SetSpeedIdx, SwitchSpeed, Pause, Resume, TogglePause)
};

// Its clips "FadeIn" and "FadeOut" call FadeInEnd and FadeOutEnd at their ends.
class BattleWaveTransitionPanel : public Component {
 public:
  void FadeIn();
  void FadeOut();
  void FadeInEnd() { fadeInEnd.Invoke(GetObject()); }
  void FadeOutEnd() { fadeOutEnd.Invoke(GetObject()); }

  Ref<ClipPlayer> animator;
  EventList fadeInEnd, fadeOutEnd;

 private:
  FIELDS(BattleWaveTransitionPanel, Component, animator, fadeInEnd, fadeOutEnd)
  OPERATIONS(BattleWaveTransitionPanel, FadeIn, FadeOut, FadeInEnd, FadeOutEnd)
};

namespace EventNote {
struct IEventData;
}

class HeroineSkillIndexWatchdog : public Component {
 public:
  void Check(const EventNote::IEventData* data);

  // $value is the index of the skill that she uses.
  EventList onChange;

  void enabled() override;
  void disabled() override;

 private:
  FIELDS(HeroineSkillIndexWatchdog, Component, onChange)
};
