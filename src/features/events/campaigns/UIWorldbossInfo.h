// The page of an opponent whom everybody fights, and whose hit points the server keeps.
#pragma once

#include <memory>
#include <vector>

#include "features/events/campaigns/UICampaignInfo.h"

class ProgressBar;

class UIWorldbossInfo : public UICampaignInfo {
 public:
  // The server names the quest.
  void EnterBattle() { EnterPVE(0); }

 private:
  std::shared_ptr<CampaignInfo> FindRecord() const override;
  void RefreshUI() override;
  Routine BeforeUncovering() override;
  void SetupHelperAndInfo() override;
  void AutoUpdate() override;

  void ChooseDisplay();
  void ShowHitPoints();
  void ShowRewards();
  void SetupRefreshButton();

  // ---- Any of these may be missing.
  // Each is named by the `bossHPType` that shows it.
  std::vector<Ref<Object>> hpTypeTarget;
  Ref<BaseUITable> breakGiftGrid;
  Ref<UITemplateCard> killerGift;
  Ref<UICard> bossCard;
  Ref<ProgressBar> bossHP;
  Ref<Label> bossHP_max, bossHP_now;
  // Tells the story with which its area begins, until the player has heard it.
  bool enableAutoEnterFirstStory = false;

  FIELDS(UIWorldbossInfo, UICampaignInfo, hpTypeTarget, breakGiftGrid, killerGift, bossCard, bossHP,
         bossHP_max, bossHP_now, enableAutoEnterFirstStory)
  OPERATIONS(UIWorldbossInfo, EnterBattle)
};
