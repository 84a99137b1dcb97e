// One combatant on the screen of a battle in turns: her picture, bars and buffs, and what is
// touched to aim at her. It only reads its unit; the rules tell it when to move and to speak.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/classic/TurnUnitView.h"
#include "engine/objects/ComponentType.h"

class ActionObject;
class Actor3D;
class BattleUnitData;
class BuffObject;
class CharacterSpineController;
class Grid;
class Label;
class MyUnitSprite;
class ProgressBar;
class Sprite;
class TurnUnit;
class UIBattleShield;
class UIBattleStatus;
struct CardInformation;

class UIBattleUnit : public Component, public TurnUnitView {
 public:
  // The widgets that are there, in the order in which they were made.
  static inline std::vector<Ref<UIBattleUnit>> List;
  static void ResetList() { List.clear(); }
  static UIBattleUnit& AddUnit(const Object& module, Object& position,
                               std::shared_ptr<TurnUnit> btData);
  // Null for a unit without a widget.
  static UIBattleUnit* FindUnit(const BattleUnitData& bu);

  // Takes it off the list and the screen.
  void Remove();
  void ShowOverhead(bool isShown) const;
  // Makes her the target, if the player is asked for one of her side.
  void OnSelect();

  Vec3 GetPosition() const override;
  Vec3 GetBuffRowPosition() const override;
  void RefreshBuff() override;
  void ShowDeath() override;
  void BeginAction() override;
  Routine PlayActionUntilHit(const SkillInformation* skill) override;
  Routine Lunge() override;
  Routine Rest() override;
  // Ends whatever she is doing.
  Routine StandDown();
  void IdleAnimation() override;
  void Shake(float seconds, float radius) override;
  Routine PlayBeenAttacked() override;
  void SlideDown(float seconds) override;
  void PlayCVAttack() override;
  void PlayCVSkill() override { Speak("voice-05"); }
  void PlayCVWound() override;
  void PlayCVDead() override { Speak("voice-06"); }

  void frame() override;

  std::shared_ptr<TurnUnit> Data;
  Ref<MyUnitSprite> Sprite;

 private:
  void UpdateOneTime();
  void ShowBorder() const;
  void ShowModel(const CardInformation& look);
  void ShowFigure(const CardInformation& look);
  void ShowNumbers(float glide);
  void ShowPose();
  bool CanBeSelected() const;
  void SetFigureOrder(int order) const;
  void Speak(const std::string& clip) const;

  Ref<::Sprite> Elemental;
  Ref<Label> HP, Lv;
  Ref<ProgressBar> HPBar, MPBar;
  Ref<Grid> Buffs;
  Ref<BuffObject> buffObj;
  Ref<Object> TargetToken;
  Ref<UIBattleShield> Shield;
  Ref<Object> Actor3DRoot;
  // The part of the widget that shakes.
  Ref<Object> body;

  // ---- These may be missing.
  Ref<::Sprite> Border;
  // With a prefix the border is this and the rarity, from its own atlas.
  std::string borderPrefix;
  Ref<Label> NameLabel, TitleLabel;
  Ref<Object> MpFull;
  Ref<ActionObject> actionObject;
  // Her whole figure stands here, as on the lane, and `overhead` above it.
  Ref<Object> figureRoot, overhead;
  // Where blows land on a unit without a figure.
  Ref<Object> middle;
  // While she is commanded or acts; for a moment when she is hit; once she is beaten.
  Ref<Object> turnHint, hitHint, beatenHint;
  // From the beginning of her figure's attack to its blow.
  float blowSeconds = 0.3f;
  // How much higher the list of her stats hangs while she stands in the back row.
  float backStatusRise = 0;

  Ref<::Actor3D> Actor3D;
  Ref<CharacterSpineController> figure_;
  Ref<UIBattleStatus> StatusPanel;
  Vec3 statusPlace_;
  // One more for each skill that follows by itself, while the first is not over.
  int actions_ = 0;
  bool isHeld_ = false, isReeling_ = false;

  FIELDS(UIBattleUnit, Component, Sprite, Elemental, HP, Lv, HPBar, MPBar, Buffs, buffObj,
         TargetToken, Shield, Actor3DRoot, body, Border, borderPrefix, NameLabel, TitleLabel,
         MpFull, actionObject, figureRoot, overhead, middle, turnHint, hitHint, beatenHint,
         blowSeconds, backStatusRise)
  OPERATIONS(UIBattleUnit, OnSelect)
};
