// Two shelves of skills that are learned for points: the guild master's, which are the player's own
// and are used in battle, and those of the guild, which its president chooses for everybody.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "masterdata/items/Stuff.h"
#include "ui/framework/lists/BaseScrollViewObject.h"
#include "ui/framework/lists/ListRows.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class BattleBuff;
class Button;
class GuildSkillObject;
class Label;
class TutorialPageTrigger;
struct BuffInformation;

// What both have: a list with one skill picked, which outlasts closing, and the points left.
class SkillShelf : public UIViewFlow {
 public:
  void enabled() override;
  void AccountFetched() override { InitializeUI(kListStays); }

 protected:
  virtual void InitializeUI(ListPlace place) = 0;
  void ClickSkillCB(int skillID);
  // The picked one of those skills, or else the first, which is then picked; null without any.
  template <typename Skill>
  Skill Pick(const std::vector<Skill>& skills);

  struct Change {
    std::string title, message;
    std::vector<Stuff> cost;
    Asked::Send send;
  };
  // Shows the cost, sends, and draws anew. True after a success.
  RoutineOf<bool> Carry(Change change);

  Ref<Label> point;
  Ref<BaseScrollView> scrollView;
  Ref<Button> learnBtn;
  // May be missing.
  Ref<Button> resetAllBtn;
  int selectedID = 0;

  FIELDS(SkillShelf, UIViewFlow, point, scrollView, learnBtn, resetAllBtn)
};

class GuildSkillPanel : public SkillShelf {
 public:
  Routine LearnSkill();
  Routine ForgetSkill();

  void created() override;

 private:
  void InitializeUI(ListPlace place) override;

  Ref<GuildSkillObject> selectSkill_subUI;
  Ref<Button> forgetBtn;
  // May be missing.
  Ref<TutorialPageTrigger> helper;

  FIELDS(GuildSkillPanel, SkillShelf, selectSkill_subUI, forgetBtn, helper)
  OPERATIONS(GuildSkillPanel, LearnSkill, ForgetSkill)
};

// A skill of the guild, as a row or as the detail. All but `info` may be missing.
class KnightSkillObject : public BaseScrollViewObject {
 public:
  void Setup(std::shared_ptr<const BuffInformation> skill, int index,
             std::function<void(int skillID)> clickCB = {});
  void ClickThis();
  void UpdateSelectState(bool isSelected);

 private:
  Ref<BattleBuff> info;
  Ref<Label> learnPoint, level_title, level_content;
  Ref<Object> learnNotYetHint, selectingHint;
  std::function<void(int)> clickCB;

  FIELDS(KnightSkillObject, BaseScrollViewObject, info, learnPoint, level_title, level_content,
         learnNotYetHint, selectingHint)
  OPERATIONS(KnightSkillObject, ClickThis)
};

class KnightSkillPanel : public SkillShelf {
 public:
  // Also raises one that is known.
  Routine LearnSkill();
  Routine ForgetAllSkill();

 private:
  void InitializeUI(ListPlace place) override;

  Ref<KnightSkillObject> selectSkill_subUI;
  Ref<Button> upgradeBtn;

  FIELDS(KnightSkillPanel, SkillShelf, selectSkill_subUI, upgradeBtn)
  OPERATIONS(KnightSkillPanel, LearnSkill, ForgetAllSkill)
};
