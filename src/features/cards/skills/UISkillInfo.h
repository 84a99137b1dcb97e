// One skill of one card, as a row or as its detail. Any of its widgets may be missing; the usual
// layouts are cards/skill-row and cards/skill-sign.
//
//   row.Setup({.view = CardView::Of(card), .skill = entry});
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "features/cards/profile/CardView.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class Arrangement;
class Button;
class Label;
class ScrollView;
class Sprite;
class SwitchGOButton;
struct SkillInformation;

// How far a card has come with a skill, and what could be done next.
struct SkillState {
  SkillState(const CardView& view, int id);

  bool CanEnhance() const { return canRefine || (isAwakenable && !lacksForAwakening); }

  std::shared_ptr<const SkillInformation> skillInfo;
  // Both count from 0.
  int enhancement = 0, cap = 0;
  // Whether the card is awakened, once and twice.
  bool isAwaken = false, isAwakenSP = false;
  bool isSkillAwakened = false;
  // Only ever for the player's own card. The first takes the materials to be there.
  bool canRefine = false, isAwakenable = false, lacksForAwakening = false;
};

class UISkillInfo : public BaseScrollViewObject {
 public:
  using Callback = std::function<void(int skillID)>;
  struct Subject {
    CardView view;
    CardSkillLimited skill;
    // Off: she counts as one of level 1 without limit breaks, for what she has learned.
    bool isUseMyCards = true;
    // Without them the row only shows.
    Callback refineCB, awakenCB;
  };

  void Setup(Subject subject);
  const Subject& Shown() const { return subject_; }

  void ClkSkill();
  void AwakeSkill();
  void OpenDetailInfo();

  // For whatever its owner has to say.
  Ref<Label> extraLabel;
  // Where its detail opens.
  Ref<SwitchGOButton> detailSwitchGO;
  Ref<UISkillInfo> detailSkillInfo;

 private:
  // Empty when she has learned it.
  std::string WhyNotLearned(const SkillState& state) const;
  bool IsLocked() const;
  void ShowButtons(const SkillState& state);
  void ShowLevel(const SkillState& state);
  void UpdateDisplayUI(const SkillState& state);
  void ShowNumbers(const SkillInformation& shown, int level);

  Ref<Label> nameLabel, levelLabel, levelMaxLabel, hintLabel;
  Ref<Sprite> icon;
  // Shown where the skill has no icon.
  Ref<Object> fackIcon;
  Ref<ScrollView> infoView;
  Ref<Label> infoLabel, effectInfoLabel;
  Ref<Arrangement> infoTable;
  Ref<Label> mpCostLabel, spCostLabel, rangeLabel, cdLabel, targetLabel;
  Ref<Arrangement> tagTable;
  Ref<Object> tagPrefab;
  Ref<Object> hint_canEnhance, hint_canAwake, hint_awaken;
  Ref<Button> awakenBtn, upgradeBtn;
  // Hides the button that would go flat.
  bool invisibleCannotEnhance = false;
  Ref<Label> disableReasonLabel;
  // 1 counts levels from 1, all else from 0.
  int levelDisplayType = 1;
  bool showCDHint = false;

  Subject subject_;
  std::vector<Ref<Label>> tagList;

  FIELDS(UISkillInfo, BaseScrollViewObject, nameLabel, levelLabel, levelMaxLabel, hintLabel, icon,
         fackIcon, infoView, infoLabel, effectInfoLabel, infoTable, mpCostLabel, spCostLabel,
         rangeLabel, cdLabel, targetLabel, tagTable, tagPrefab, hint_canEnhance, hint_canAwake,
         hint_awaken, awakenBtn, upgradeBtn, invisibleCannotEnhance, disableReasonLabel, extraLabel,
         detailSwitchGO, detailSkillInfo, levelDisplayType, showCDHint)
  OPERATIONS(UISkillInfo, ClkSkill, AwakeSkill, OpenDetailInfo)
};
