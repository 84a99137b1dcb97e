// Lets the player choose the guild master's skill in the middle of a battle, which stands still
// meanwhile.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "ui/framework/lists/BaseScrollViewObject.h"

class BattleSpeedUp;
class BattleUnitData;
struct BattleSkillData;
struct SkillInformation;
class Label;
class Sprite;
class TypedList;

namespace RBattleSystem::Client {
class BattleController;
class BattleUISystem;
class BattleWidgetSystem;
}  // namespace RBattleSystem::Client

// A row of that list. Any of its widgets may be missing.
class GuildSkillObject : public BaseScrollViewObject {
 public:
  // The description has the numbers that the skill has for `master`, and for healing `healed`.
  void Setup(const BattleSkillData& learned, const BattleUnitData& master,
             const BattleUnitData& healed, std::function<void(int index)> click, int index);
  // For the panel where it is learned. `click` is told the skill's id.
  void Setup(const SkillInformation& skill, const std::string& description, int index,
             std::function<void(int skillID)> click);
  void ClickThis();
  // Also makes it the skill that the next battle begins with.
  void ClickThisWithIndex();
  void UpdateSelectState(bool active);
  // In a battle in turns: it cannot be chosen while it cools down or costs too much.
  void ShowReadiness(const SkillInformation& skill);

 private:
  // The second is filled by the share of the cooldown that is left.
  Ref<Sprite> icon, CDSprite;
  Ref<Label> skillName, skillInfo, learnPoint, SPLabel, CDLabel;
  Ref<Object> learnNotYetHint, selectingHint;
  int skillID_ = 0, index_ = 0;
  std::function<void(int)> clickCB, clickCBWithIndex;

  FIELDS(GuildSkillObject, BaseScrollViewObject, icon, skillName, skillInfo, learnPoint, SPLabel,
         CDLabel, CDSprite, learnNotYetHint, selectingHint)
  OPERATIONS(GuildSkillObject, ClickThis, ClickThisWithIndex)
};

class UIBattleGuildSkill : public Component {
 public:
  using Skill = std::shared_ptr<const SkillInformation>;
  using Unit = std::shared_ptr<const BattleUnitData>;

  void Open();
  // For a battle in turns, with the present choice marked. `healed` is one of the crew. `choose` is
  // told the new one; null for none.
  void OpenForTurn(Unit master, Unit healed, Skill present, std::function<void(Skill)> choose);
  void Close();
  // Takes this turn's choice back.
  void OnCancel();
  // `index` is the skill's place among the profile's `guildSkills`.
  void ClickSkillCB(int index);
  void OnAciton(int index);

  void disabled() override;

 private:
  // False during a lesson.
  bool Show();
  void InitializeUI();
  void GoOn();
  void ChooseForTurn(Skill skill);

  Ref<TypedList> ScrollView;
  // All of these may be missing. The controller is found above it unless set.
  Ref<Label> MP;
  Ref<RBattleSystem::Client::BattleController> battleController;
  Ref<RBattleSystem::Client::BattleUISystem> battleUISystem;
  Ref<RBattleSystem::Client::BattleWidgetSystem> battleWidgetSystem;
  Ref<BattleSpeedUp> battleSpeedUp;
  float origTimeScale = 1;
  std::function<void(Skill)> choose_;

  FIELDS(UIBattleGuildSkill, Component, ScrollView, MP, battleController, battleUISystem,
         battleWidgetSystem, battleSpeedUp)
  OPERATIONS(UIBattleGuildSkill, Open, Close, OnCancel)
};
