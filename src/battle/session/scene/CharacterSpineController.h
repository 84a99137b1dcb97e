// A fighter's figure on the lane: which animation may take the place of which, and how it takes a
// blow. It stands at the top of each template of "battleunitprefabs", which looks to the right.
#pragma once

#include <memory>
#include <string>

#include "battle/session/ObservableBattleState.h"
#include "engine/objects/ComponentType.h"
#include "engine/packages/AssetField.h"
#include "engine/packages/TemplateAsset.h"

class Figure;
class FigureTrack;
class SpineFlashEffect;
struct CardInformation;
struct FigureEvent;

class CharacterSpineController : public Component {
 public:
  // The template of that card's figure; `id` is the unit's. A missing one is an error.
  static std::shared_ptr<TemplateAsset> LoadTemplate(const CardInformation* card,
                                                     const std::string& id);

  // ---- What it does.
  // A beaten figure stays down.
  void Idle();
  void Run(bool isRun);
  // Plays that animation from its beginning; without a name the attack of the figure's class.
  void Attack(const std::string& animName);
  // It flashes; standing idle it also reels. `willDie`: it reels, falls and is hidden.
  void Wound(bool willDie);
  // Reels at once, also while the battle stands still.
  void WoundOneshot();
  // The figure reels until EndStun, or until it has to do something else.
  void Stun();
  void EndStun();
  // The figure falls and is then hidden.
  Routine Die();
  void SpineFlashEffect();

  struct Playing {
    bool loop = false;
    // Back to idle when it has played to its end.
    bool toIdle = false;
    // Also when it is the present animation.
    bool allowRewind = false;
  };
  // Ends with the animation's first cycle, or when another takes its place. False at once when it
  // is not played.
  RoutineOf<bool> PlayAnimation(std::string animName, Playing how);
  void PlayAnimOneShot(std::string name) { Play(name, {.toIdle = true}); }
  void PlayAnimLoop(std::string name) { Play(name, {.loop = true, .toIdle = true}); }
  bool hasAnimation(const std::string& name) const;
  bool IsWalking() const;
  bool IsBeaten() const { return isBeaten_; }
  const std::string& CurrentAnimName() const { return currentAnimName; }

  // ---- How it looks.
  void SetAnimSpeed(float speed);
  // True looks to the left.
  void SetOrientation(bool dir);
  void SetupShadowCharacter();
  // Where blows land, and what stands right above its head.
  Object& Middle() const { return middle ? *middle : GetObject(); }
  Object& Top() const { return top ? *top : GetObject(); }

  // Null, or -1, without a unit.
  const RBattleSystem::Data::BattleUnit* GetBattleUnit() const;
  int GetFaction() const;
  const CardInformation* GetCardInfo() const;

  int idx = -1;
  RBattleSystem::Client::ShownUnit observableBattleUnitData;
  // A copy inside the sequence of an ultimate skill, which plays on while the battle stands still.
  bool IsTimelineObject = false;

  // The first one below it unless set.
  Ref<Figure> spineAnim;
  Ref<Object> middle, top;
  // For those who cross the lane too fast to be walking.
  bool alwaysRuns = false;
  // Shown where its animations say that it strikes; any of them may be missing.
  std::shared_ptr<TemplateAsset> VFX_SlashUp, VFX_SlashDown, VFX_SlashStab;

  void created() override;
  void frame() override;

 private:
  // Null when it is not played.
  std::shared_ptr<FigureTrack> Play(const std::string& animName, Playing how);
  Routine Fall();
  void Shake(float seconds, float radius);
  void OnAnimationEvent(const FigureEvent& event);

  Ref<::SpineFlashEffect> flashEffect;
  std::string currentAnimName;
  bool hasRunAnimation = false, isStunned_ = false, isBeaten_ = false;

  FIELDS(CharacterSpineController, Component, spineAnim, middle, top, alwaysRuns, VFX_SlashUp,
         VFX_SlashDown, VFX_SlashStab)
  OPERATIONS(CharacterSpineController, Idle, Attack, WoundOneshot, SpineFlashEffect,
             PlayAnimOneShot, PlayAnimLoop)
};
