// A card's skills: their list, the order in which she uses them, and the steps that refine and
// awaken them. Any of its widgets may be missing.
#pragma once

#include <string>
#include <vector>

#include "features/cards/growth/Growth.h"
#include "features/cards/profile/ProfilePage.h"
#include "features/cards/skills/UISkillInfo.h"

class BaseScrollView;

// A skill within the order of use.
class UISkillFlowObj : public UISkillInfo {
 public:
  // The arrow before it, and the mark that all begins again after it.
  Ref<Object> nextSkill, loop;

  FIELDS(UISkillFlowObj, UISkillInfo, nextSkill, loop)
};

// The skills that she opens a battle with, and those that she then repeats.
class UISkillFlow : public Component {
 public:
  // The subject's own skill is not looked at.
  void Setup(const UISkillInfo::Subject& subject);

 private:
  Ref<BaseScrollView> startTable, loopTable;
  // Shown only when there is an opening.
  std::vector<Ref<Object>> startUIList;

  FIELDS(UISkillFlow, Component, startTable, loopTable, startUIList)
};

class SkillPage : public ProfilePage {
 public:
  void Show() override;
  void ShowContent() override;
  void Forget() override { Left(); }
  void Left() override;

  // Show the two dialogs of the page.
  void OpenFlow();
  void OpenRefineList();

 private:
  struct Offer {
    Growth::Step step;
    // A caption; empty when the step can be taken.
    std::string failedReason;
  };

  UISkillInfo::Subject SubjectOf(CardSkillLimited skill);
  void ShowFixedRow(const Ref<UISkillInfo>& row, int id);
  void RefreshSkillRefineList();
  Growth::Step StepOf(const char* action, int id) const;
  Offer GetRefineSkillParam(int id) const;
  Offer GetAwakenSkillParam(int id) const;
  Routine Take(Offer offer);

  Ref<BaseScrollView> skillScrollView;
  Ref<UISkillInfo> passiveSkillInfo, ultimateSkillInfo, detailSkillInfo;
  Ref<UISkillFlow> skillFlow;
  // Its rows are ItemConsumerForCard.
  Ref<BaseScrollView> skillRefineScrollView;
  Ref<SwitchGOButton> detailSwitch, flowSwitch, refineSwitch;
  Ref<Object> refineListBtn, hint_enhanceSkill;
  Ref<Button> skillBtn;
  // Its words say whether the skills can be improved or only looked at.
  Ref<Label> skillToggle;
  bool isAtStart_ = true;

  FIELDS(SkillPage, ProfilePage, skillScrollView, passiveSkillInfo, ultimateSkillInfo,
         detailSkillInfo, skillFlow, skillRefineScrollView, detailSwitch, flowSwitch, refineSwitch,
         refineListBtn, hint_enhanceSkill, skillBtn, skillToggle)
  OPERATIONS(SkillPage, OpenFlow, OpenRefineList)
};
