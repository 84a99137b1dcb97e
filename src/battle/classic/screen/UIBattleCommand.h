// How the player gives orders in a battle in turns: a wheel with one unit's skills, and the
// question whom a skill is to reach. Both write the choice into the unit, where the rules look for
// it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/objects/Object.h"

class Label;
class MyUnitSprite;
class TurnUnit;
class UIBattleCommand;
class UIBattleGuildSkill;
struct SkillInformation;

// The button of one skill.
class UIBattleAction : public Component {
 public:
  void OnAciton();

  void frame() override;

  Ref<Label> SkillName, SkillInfo;
  std::shared_ptr<const SkillInformation> sdo;
  std::shared_ptr<TurnUnit> current;
  Ref<UIBattleCommand> commander;
  bool canUse = false;

 private:
  // These may be missing: what it costs, and what lies on it while it cannot be used.
  Ref<Label> costLabel;
  Ref<Object> unusableHint;

  FIELDS(UIBattleAction, Component, SkillName, SkillInfo, costLabel, unusableHint)
  OPERATIONS(UIBattleAction, OnAciton)
};

class UIBattleCommand : public Component {
 public:
  // The last one that was made or shown.
  static inline Ref<UIBattleCommand> ins;
  static UIBattleCommand* GetInstance() { return ins.Get(); }
  // The guild skill's button.
  static void RefreshUI();

  void Show(std::shared_ptr<TurnUnit> u);
  void Close() { SetActive(false); }
  bool IsShow() const { return GetObject().IsActiveSelf(); }

  void OnSkill();
  // The unit chooses for itself, in this turn only.
  void OnAuto();
  // All units choose for themselves from now on, or no longer.
  void OnAutoAll();
  void OnBack();
  void OnGuildSkill();

  void created() override { ins = this; }
  void enabled() override;

  std::shared_ptr<TurnUnit> current;
  bool isBack = false;

 private:
  void ShowActions();
  void AddAction(std::shared_ptr<const SkillInformation> skill, const std::string& description);
  void ChooseGuildSkill(std::shared_ptr<const SkillInformation> skill);

  Ref<Object> Wheel;
  // Hidden; its copies stand beside it and follow the slots.
  Ref<UIBattleAction> BattleAction;
  std::vector<Ref<Object>> slots;
  Ref<::MyUnitSprite> MyUnitSprite;
  Ref<UIBattleGuildSkill> GuildSkill;
  Ref<Object> GuillSkillButton;
  Ref<Label> GuildSkillLabel, GuildSkillSPLabel;
  std::vector<Ref<UIBattleAction>> uIBattleActions;

  FIELDS(UIBattleCommand, Component, Wheel, BattleAction, slots, MyUnitSprite, GuildSkill,
         GuillSkillButton, GuildSkillLabel, GuildSkillSPLabel)
  OPERATIONS(UIBattleCommand, Close, OnSkill, OnAuto, OnAutoAll, OnBack, OnGuildSkill)
};

// The player answers by touching a unit's widget.
class UITargetSelectPanel : public Component {
 public:
  // Without a unit it keeps the last one, and the last skill.
  void Show(bool isToEnemy, std::shared_ptr<TurnUnit> u, int skillID, bool isForGuildSkill);
  void Close() { SetActive(false); }
  bool IsShow() const { return GetObject().IsActiveSelf(); }
  void OnBack();

  std::shared_ptr<TurnUnit> current;
  // The side to choose from.
  int Team = 0;
  int SkillID = -1;
  bool isGuildSkill = false, isBack = false;

 private:
  Ref<Object> ToEnemy, ToAlly;
  // May be missing.
  Ref<Label> skillLabel;

  FIELDS(UITargetSelectPanel, Component, ToEnemy, ToAlly, skillLabel)
  OPERATIONS(UITargetSelectPanel, OnBack)
};
