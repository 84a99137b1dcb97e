// Shows one fighter: on her plate, over her head, in the boss's bar or in a row of the pause menu.
// It draws what it is told, and any of its widgets may be missing.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "battle/session/ObservableBattleState.h"
#include "engine/objects/ComponentType.h"

class Button;
class Grid;
class Label;
class ProgressBar;
class RoleIconDisplayer;
class ScrollView;
class Sprite;
class Widget;

namespace RBattleSystem::Client {

class WidgetBattleUnitController : public Component {
 public:
  // The most nerve that a fighter of the running battle can have.
  static inline int maxMP = 1;

  // ---- All at once.
  enum class Face { Large, Small };
  // Who it is and how she stands now, but for her name and her buffs.
  void Show(const ObservableBattleUnitData& unit, Face face = Face::Large);
  // The buffs that reach that unit of the simulation; none without one.
  void ShowBuffs(const Data::BattleUnit* unit);

  // ---- One by one.
  int Idx() const { return idx; }
  void SetIdx(int index) { idx = index; }
  void SetIcon(const std::string& atlasName, const std::string& spriteName);
  void SetFrame(const std::string& atlasName, const std::string& spriteName);
  void SetElement(const std::string& spriteName);
  void SetRole(int role);
  void SetDetailButton(bool isShown);
  void SetName(const std::string& name);
  void SetLevel(int level);
  void SetMaxHP(int value) { maxHP = value; }
  void SetHP(int hp);
  void SetShield(int value);
  void SetMP(int value);
  // Lights the plate; its button can be pressed in any case.
  void SetUltButtonEnable(bool isReady);
  void SetAutoImmediatelyUseSkill(bool isOn);
  void SetButtonEvent(std::function<void()> click);

  void AddBuffIcon(int buffID, const std::string& atlasName, const std::string& spriteName);
  void RemoveBuffIcon(int buffID);
  void ClearBuffIcon();
  void CheckBuffDragScrollView();
  void ResetBuffScrollViewPosition();

  Widget* GetHPWidget() const;
  ProgressBar* GetHPBarSlider() const;
  ProgressBar* GetShieldBarSlider() const;
  Object* GetBuffsLayout() const;
  // So many hit points as a share of all that she has.
  float ShareOf(int points) const;

 private:
  Ref<Sprite> icon, frameSprite, element;
  std::string elem_prefix;
  // With this the frame is that of her rarity in the sprite's own atlas: "rim-" and 3.
  std::string framePrefix;
  Ref<RoleIconDisplayer> roleIconDisplayer;
  Ref<ScrollView> buffsScrollView;
  // Shown while the row of buffs is longer than its view.
  Ref<Object> buffDragScrollView;
  Ref<Grid> buffsLayout;
  Ref<Sprite> buffIconPrefab;
  // The one on the same object unless set.
  Ref<Button> skillButton;
  // With her card's name beside it, `nameLabel` only says what that does not: her title.
  Ref<Label> cardName, nameLabel, levelLabel;
  Ref<ProgressBar> hpBar, mpBar, shieldBar;
  // Shown while she is beaten, nearly beaten, ready, and armed.
  Ref<Object> deathMask, hurtHint, canUseSkillHint, autoImmediatelyUseSkillHint;
  Ref<Object> detailButtonObject;
  // The part of a bar over a head that fades when its fighter is beaten.
  Ref<Widget> overheadHPWidget;

  int maxHP = 1, mp = 0, idx = -1;
  bool isBeaten_ = false;
  std::vector<Ref<Sprite>> buffIconPool;
  std::map<int, Ref<Sprite>> buffIcons;
  // The buffs that ShowBuffs has found last. Kept because it is called in every tick of a walk.
  std::vector<int> reaching_;

  FIELDS(WidgetBattleUnitController, Component, icon, frameSprite, framePrefix, element,
         elem_prefix, roleIconDisplayer, buffsScrollView, buffDragScrollView, buffsLayout,
         buffIconPrefab, skillButton, cardName, nameLabel, levelLabel, hpBar, mpBar, shieldBar,
         deathMask, hurtHint, canUseSkillHint, autoImmediatelyUseSkillHint, detailButtonObject,
         overheadHPWidget)
};

}  // namespace RBattleSystem::Client
