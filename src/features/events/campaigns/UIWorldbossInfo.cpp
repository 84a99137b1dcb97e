/*
 * Fills the page of a boss whose hit points are shared by all players. RefreshUI first picks the
 * display for the boss's hit point type, then lets the base class draw its part, and adds the boss
 * card, hit points, rewards and refresh control. AutoUpdate is the lighter path: it swaps in the
 * newer record and redraws the hit points alone. BeforeUncovering may lead straight into the
 * opening story.
 */
#include "features/events/campaigns/UIWorldbossInfo.h"

#include <algorithm>
#include <string>

#include "battle/rules/BattleDataCache.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ProgressBar.h"
#include "features/events/campaigns/CampaignRankings.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "lobby/buttons/HelpAndInfoSystem.h"
#include "masterdata/items/GiftLines.h"
#include "masterdata/quests/BattleMapData.h"
#include "model/ClientData.h"
#include "model/features/CampaignInfo.h"
#include "story/tutorial/TutorialPage.h"
#include "ui/framework/animated/RefreshButton.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/lists/BaseUITable.h"

REGISTER_COMPONENT(UIWorldbossInfo);

// The base lookup serves only as a condition; the record handed back is the one GetWBInfo keeps
// for this displayType.
std::shared_ptr<CampaignInfo> UIWorldbossInfo::FindRecord() const {
  return UICampaignInfo::FindRecord() ? ClientData::instance().GetWBInfo(displayType) : nullptr;
}

void UIWorldbossInfo::AutoUpdate() {
  // Without a record the page keeps the one it has, so campaignInfo is not reset to null here.
  const auto record = ClientData::instance().GetWBInfo(displayType);
  if (!record) return;
  campaignInfo = record;
  ShowHitPoints();
}

void UIWorldbossInfo::RefreshUI() {
  ChooseDisplay();
  UICampaignInfo::RefreshUI();
  if (campaignInfo->GetName().empty()) SetText(title, Caption::Get("2a_worldboss_title"));
  if (bossCard) bossCard->Setup(0, Stuff(campaignInfo->bossID, 1));
  ShowHitPoints();
  ShowRewards();
  SetupRefreshButton();
}

void UIWorldbossInfo::ChooseDisplay() {
  for (const Ref<Object>& display : hpTypeTarget) {
    // A bossHPType of 2 shows the object named "2" and hides the rest; if no name matches, all are
    // hidden.
    const bool isShown = display->Name() == std::to_string(campaignInfo->bossHPType);
    display->SetActive(isShown);
    // A shown display without a RankBlock leaves rankInfo as it was.
    if (isShown && display->Get<RankBlock>()) rankInfo = display;
  }
}

void UIWorldbossInfo::ShowHitPoints() {
  const int now = campaignInfo->bossHP, most = campaignInfo->bossHPMax;
  // The casts come before the division, since 30 of 120 in whole numbers would give 0 and not
  // 0.25. A maximum of zero gives an empty bar.
  if (bossHP) bossHP->SetValue(most > 0 ? static_cast<float>(now) / static_cast<float>(most) : 0);
  SetText(bossHP_now, CountText(now));
  SetText(bossHP_max, CountText(most));
}

void UIWorldbossInfo::ShowRewards() {
  const CampaignInfo& boss = *campaignInfo;
  if (breakGiftGrid) {
    const int slots = static_cast<int>(boss.breakTimes.size());
    // An empty slot moves the later rewards up, and leaves the counts where they are.
    const auto fill = [times = boss.breakTimes](UITemplateCard& cell, const Stuff& gift, int i) {
      cell.Setup(i, gift);
      SetText(cell.stuffInfo, std::to_string(times[static_cast<size_t>(i)]));
    };
    breakGiftGrid->Show<UITemplateCard>(
        boss.breakGift ? GetGifts(*boss.breakGift, slots, "", "_gift{0}") : std::vector<Stuff>(),
        fill);
  }
  const auto lastBlow = GetGift(boss, "", "_killerGift", 0);
  if (killerGift && lastBlow) killerGift->Setup(0, *lastBlow);
  SetShown(killerGift, lastBlow.has_value());
}

// Every fetch begins its pause anew, the first one too.
void UIWorldbossInfo::SetupRefreshButton() {
  if (!refreshThings) return;
  const bool isOn = campaignInfo->IsInTime();
  // These conditions read campaignInfo when they are called, so they follow a replaced record,
  // while isOn holds only the state of this moment.
  refreshThings->Setup([this] { return campaignInfo && campaignInfo->IsInTime(); },
                       [this] { return !IsRefreshing(); }, [this] { UpdateCampaign(); }, isOn,
                       "2a_worldboss_refreshBossCD");
  refreshThings->UpdateRefreshTime();
  refreshThings->SetActive(isOn);
}

// The story comes before the help.
void UIWorldbossInfo::SetupHelperAndInfo() {
  auto* help =
      helperAndInfo ? dynamic_cast<TutorialPageTrigger*>(helperAndInfo->helpButton.Get()) : nullptr;
  // Set before the base call, so the condition is in place when the base prepares the help. A help
  // button of another type gives null and is left alone.
  if (help) {
    help->isTargetObjectOpening = [this] {
      return IsCovered() || BattleDataCache::isEnteringBattle;
    };
  }
  UICampaignInfo::SetupHelperAndInfo();
}

Routine UIWorldbossInfo::BeforeUncovering() {
  while (IsCovered() && !IsEnterFadeOutOfDuration()) co_await NextFrame();
  const auto first = BattleMapData::GetInstance().GetDataInfo_FirstQuest(campaignInfo->areaID);
  // A first quest that is missing, contains more than story or has been passed leaves the player
  // on the page.
  const bool isUntold = first && first->isPureStory && !first->IsPassedThisQuest();
  if (!enableAutoEnterFirstStory || !isUntold || !campaignInfo->IsInTime()) co_return;
  LobbyMode::instance->Battle().EnterBattleInit(PlanFor(*first));
  co_await Seconds(1);
}
