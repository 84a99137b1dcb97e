// A fighter on the plain display (BattleUISystem). Its bars and its button may be missing.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/objects/ComponentType.h"

class Button;
class Grid;
class Label;
class Picture;
class ProgressBar;
class Texture;
class Widget;

namespace RBattleSystem::Client {

class UIBattleUnitController : public Component {
 public:
  using Icon = std::shared_ptr<Texture>;
  static inline int maxMP = 1;

  int ID() const { return id; }
  void SetIdx(int index) { id = index; }
  void SetIcon(Icon picture);
  void SetFrame(Icon picture);
  void SetName(const std::string& name);
  void SetMaxHP(int value) { maxHP = value; }
  // Once beaten, she stays so.
  void SetHP(int hp);
  void SetMP(int mp);
  // Her button can be used only while she is ready.
  void SetUltButtonEnable(bool isReady);
  void SetButtonEvent(std::function<void()> click);
  void AddBuffIcon(int buffID, Icon picture);
  void RemoveBuffIcon(int buffID);

  Widget* GetHPCanvasGroup() const;
  ProgressBar* GetHPBarSlider() const;
  Object* GetBuffsLayout() const;

 private:
  Button* SkillButton() const;

  Ref<Picture> icon, frameImage;
  Ref<Grid> buffsLayout;
  Ref<Picture> buffIconPrefab;
  // The one on the same object unless set.
  Ref<Button> skillButton;
  Ref<Label> nameTxt;
  Ref<ProgressBar> hpBar, mpBar;
  Ref<Object> deathMask;
  Ref<Widget> overheadHPCanvasGroup;
  int maxHP = 1, id = -1;
  std::map<int, Ref<Object>> buffIcons;

  FIELDS(UIBattleUnitController, Component, icon, frameImage, buffsLayout, buffIconPrefab,
         skillButton, nameTxt, hpBar, mpBar, deathMask, overheadHPCanvasGroup)
};

}  // namespace RBattleSystem::Client
