// What a campaign's page draws, and where its buttons lead.
#include <algorithm>

#include "core/files/FileManager.h"
#include "core/texts/Caption.h"
#include "core/texts/Localizer_Widget2D.h"
#include "core/texts/ReplaceAll.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "features/events/campaigns/CampaignRankings.h"
#include "features/events/campaigns/CampaignRules.h"
#include "features/events/campaigns/UICampaignInfo.h"
#include "features/events/tasks/UITaskGroupViewer.h"
#include "features/gacha_shop/points/UIRecoverPointButton.h"
#include "features/gacha_shop/shop/UIShopPanel.h"
#include "lobby/LobbyMode.h"
#include "lobby/ScreenName.h"
#include "lobby/buttons/HelpAndInfoSystem.h"
#include "lobby/commands/CommandManager.h"
#include "masterdata/quests/TaskData.h"
#include "model/account/UserInfo.h"
#include "story/tutorial/TutorialPage.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/cells/UIItem.h"
#include "ui/framework/lists/BaseUITable.h"

namespace {
constexpr char kRankRewards[] = "ui_activityRankReward";
constexpr char kGuildRankRewards[] = "ui_campaignRankReward_knight";

// 0 beyond the end.
int IDAt(const std::vector<int>& ids, int position) {
  // The signed size lets a negative position compare properly. With ids {7, 9}, position 1 gives
  // 9, while 2 and -1 give 0; callers take 0 as nothing there.
  return position >= 0 && position < std::ssize(ids) ? ids[static_cast<size_t>(position)] : 0;
}

std::string Percent(float share) { return std::to_string(RoundToInt(share * 100)); }

// Button and ID belong together by position. With ids {5, 0, 8} and four buttons, the first and
// third are shown, the second and fourth hidden.
void SetupButtonList(const std::vector<Ref<Button>>& buttons, const std::vector<int>& ids) {
  for (int i = 0; const Ref<Button>& button : buttons) SetShown(button, IDAt(ids, i++) > 0);
}

void ApplyTransformOffset(Object& target, const TransformOffset& offset) {
  // Back to the neutral pose first, so that each drawing applies the offset from the same start
  // and not on top of the last one.
  target.SetPosition({});
  target.SetRotation({});
  target.SetScale({1, 1, 1});
  MiscUtilities::SetLocalTransformOffset(target, offset);
}

void OpenTasks(CommandData command, const std::vector<int>& ids, const ScreenName& screen) {
  if (ids.empty()) return;
  command.pArray1 = ids;
  // An incomplete name leaves both strings of the command unset, which stands for the lobby's own
  // screen.
  if (screen.IsComplete()) {
    command.strParam1 = screen.bundle;
    command.strParam2 = screen.asset;
  }
  CommandManager::Execute(command);
}
}  // namespace

// ---- Drawing

void UICampaignInfo::RefreshUI() {
  // campaignInfo must be set here: Draw and AccountFetched check it before they call. This can run
  // again on a page already drawn, so the parts also hide what the record does not have.
  SetText(title, campaignInfo->GetName());
  SetText(activityTime, CampaignRules::TimeText(*campaignInfo));
  ShowScenery();
  ShowItems();
  ShowExtras();
  ShowRankings();
  ShowWays();
  ShowPoints();
  ShowBonusCards();
  SetupHelperAndInfo();
  ShowIntroductions();
}

void UICampaignInfo::ShowScenery() {
  const CampaignInfo& campaign = *campaignInfo;
  SetShown(bgTex, !campaign.bg.empty());
  if (bgTex && !campaign.bg.empty()) bgTex->SetTexture(FileManager::LoadBG(campaign.bg));
  if (logo) {
    logo->bundleName = campaign.bannerBundle;
    logo->assetName = campaign.bannerAsset;
    logo->LoadLocalizer2D();
    ApplyTransformOffset(logo->GetObject(), campaign.logoOffset);
  } else {
    // The banner of the last drawing is handed in, and the result is kept for the next one.
    banner = campaign.banner().SetBanner(bannerTransform.Get(), banner.Get(), bannerTexture.Get());
  }
  const auto decorate = [](const Ref<Object>& root, const auto& decorations, int sortOrder) {
    if (root) MiscUtilities::SetIconDecorations(root.Get(), decorations, {}, nullptr, sortOrder);
  };
  decorate(bgCGRoot, campaign.bgCGDecorate, bgCGSortOrder);
  decorate(bgParticleRoot, campaign.bgParticleDecorate, bgParticleSortOrder);
  RefreshViewFlowPanels();
}

void UICampaignInfo::ShowWays() {
  const CampaignInfo& campaign = *campaignInfo;
  // Only the way into battle depends on the campaign's time; the other buttons follow from what
  // the record lists.
  SetShown(btn_enterBattle, campaign.IsInTime());
  SetupButtonList(btn_shop, campaign.shops);
  SetupButtonList(btn_gacha, campaign.gachas);
  SetShown(entrance_task, !campaign.tasks.empty());
  SetShown(entrance_taskGroup, !campaign.taskGroups.empty());
  SetShown(btn_extraArea, !campaign.extraAreaID.empty());
  // The layouts come after the buttons have been shown or hidden, since they have to arrange the
  // outcome.
  for (const Ref<Arrangement>& layout : {btnGrid, btnTable}) {
    if (layout) layout->RepositionLater();
  }
}

void UICampaignInfo::ShowItems() {
  // Null for a position beyond the list, for an ID of 0 or less, and where the account's lookup
  // finds nothing; the cell is then hidden.
  const auto itemAt = [this](int position) {
    const int id = IDAt(campaignInfo->items, position);
    return id > 0 ? ClientData::instance().GetItem(id) : nullptr;
  };
  // The position advances for a missing cell too, so the cells after it keep their own items. Both
  // kinds of cell count from 0 and thus show the same items.
  for (int i = 0; const Ref<UITemplateCard>& cell : displayItem) {
    const auto item = itemAt(i++);
    if (cell && item) cell->Setup(0, item);
    SetShown(cell, item != nullptr);
  }
  for (int i = 0; const Ref<UIItem>& cell : displayItem_updateSelfVer) {
    const auto item = itemAt(i++);
    if (cell && item) cell->PreSetup(item, 0);
    SetShown(cell, item != nullptr);
  }
  const bool featuresCard = campaignInfo->displayID > 0;
  if (displayCard && featuresCard) displayCard->Setup(0, Stuff(campaignInfo->displayID, 1));
  SetShown(displayCard, featuresCard);
}

void UICampaignInfo::ShowExtras() {
  // The shop gets its ID before it is shown, so that it does not appear with an earlier one.
  if (extraShop) extraShop->shopID = campaignInfo->extraShop;
  SetShown(extraShop, campaignInfo->extraShop > 0);
  const std::vector<int>& tasks = campaignInfo->extraTasks;
  SetShown(extraTaskGroupViewer, !tasks.empty());
  if (extraTaskGroupViewer && !tasks.empty()) {
    extraTaskGroupViewer->Init(TaskData::GetInstance().GetTaskDataInfos(tasks), [](int) {});
  }
}

void UICampaignInfo::ShowRankings() {
  const CampaignInfo& campaign = *campaignInfo;
  const ClientData& account = ClientData::instance();
  // Null when the campaign does not rank or the account has no ranking for it. MopUp and the
  // reward button rely on this value, so it is reset with each drawing.
  myRanking = campaign.canRank ? account.GetRanking(campaign.type, campaign.id) : nullptr;
  auto* block = campaign.canRank && rankInfo ? rankInfo->Get<RankBlock>() : nullptr;
  // In a campaign that ranks, the block is drawn even when myRanking is null, so ShowRank has to
  // cope with that. Without a block or a ranking campaign, the whole object is hidden.
  block ? block->ShowRank(myRanking, campaign.rewardPointType) : SetShown(rankInfo, false);
  SetShown(btn_activityRankReward, myRanking != nullptr);

  knightRanking = campaign.knight_canRank ? account.GetKnightRanking(displayType, campaign.id,
                                                                     account.myProfile->knightUID)
                                          : nullptr;
  SetShown(btn_campaignRankReward_knight, knightRanking != nullptr);
}

void UICampaignInfo::ShowPoints() {
  const std::string& key = campaignInfo->defPointKey;
  const auto points = key.empty() ? nullptr : DefPointData::GetInstance().GetDataInfo(key);
  const Ref<UIRecoverPointButton>& gauge = btn_addPointScript;
  // With points of its own, the campaign decides what the gauge counts. Otherwise a gauge that is
  // already initialized keeps its type and only gets the usual caption as its name.
  if (gauge && points) {
    gauge->type = static_cast<DefPointData::Type>(points->id);
    gauge->InitializeData();
  } else if (gauge && gauge->checkInitializedFinished()) {
    SetText(gauge->pointName, Caption::Get("2_lobby_apTitle"));
  }
  // Needs all three: a running campaign, known points and a gauge. Outside the campaign's time the
  // button is off even if the points exist.
  if (btn_addPoint) btn_addPoint->SetStateCustom(campaignInfo->IsInTime() && points && gauge);
}

void UICampaignInfo::ShowBonusCards() {
  using CampaignRules::BonusCard;
  // Without a table there is nowhere to list the cards, so the list stays empty and the entrance
  // is hidden as well.
  const auto cards =
      bonusCard_table ? CampaignRules::BonusCards(*campaignInfo) : std::vector<BonusCard>();
  SetShown(bonusCard_entrance, !cards.empty());
  const auto fill = [](UICard& cell, const BonusCard& card, int index) {
    cell.Setup(index, Stuff(card.cardID, 1));
    if (!cell.bonusIconHint) return;
    cell.bonusIconHint->SetActive(true);
    // The rate is a factor, and only what exceeds 1 is the bonus: 1.5 is shown as 50.
    SetText(cell.bonusIconHint->GetInChildren<Label>(true),
            Caption::Get("x_bonusHint", Percent(card.rate - 1)));
  };
  if (bonusCard_table) bonusCard_table->Show<UICard>(cards, fill);

  // The hint has room for one item and takes that of the last card; without cards the ID is 0 and
  // the hint is emptied.
  const int itemID = cards.empty() ? 0 : cards.back().itemID;
  const auto item = itemID > 0 ? ItemData::GetInstance().GetDataInfo(itemID) : nullptr;
  if (!item) return SetText(bonusHint, "");
  const std::string hint = Caption::Get("2a_worldboss_breakReward_hint_type3",
                                        {Percent(campaignInfo->bonusMax), item->GetName()});
  // The marker is filled in after the caption has been composed: for item 1203, <ID> becomes
  // <1203>, with the angle brackets kept.
  SetText(bonusHint, ReplaceAll(hint, "<ID>", Format("<{0}>", itemID)));
}

void UICampaignInfo::SetupHelperAndInfo() {
  if (helperAndInfo) helperAndInfo->Setup(campaignInfo->infoFlag, "");
  SetShown(helperAndInfo, !campaignInfo->infoFlag.empty());
}

void UICampaignInfo::ShowIntroductions() {
  const std::vector<std::string>& flags = campaignInfo->extraFlag;
  // Entrances and pages are walked separately, as a layout may have more of one than of the other.
  // With two flags and three entrances, the third is hidden.
  for (size_t i = 0; i < intro_entrance.size(); ++i) SetShown(intro_entrance[i], i < flags.size());
  for (size_t i = 0; i < intro_page.size(); ++i) {
    if (i >= flags.size()) {
      SetShown(intro_page[i], false);
    } else if (intro_page[i]) {
      // A page with a flag is only told the flag; showing it is not done here.
      intro_page[i]->SetPassiveFlag(flags[i]);
    }
  }
}

// ---- The buttons

void UICampaignInfo::ClickBtnShop(int position) {
  // Reads the same list by the same position as ShowWays, so a button opens the shop it was shown
  // for. No record or no such position gives 0, and nothing opens.
  const int id = campaignInfo ? IDAt(campaignInfo->shops, position) : 0;
  if (id > 0) CommandManager::Execute(CommandData(CommandType::SHOP_ABOVE, id, -1));
}

void UICampaignInfo::ClickBtnGacha(int position) {
  const int id = campaignInfo ? IDAt(campaignInfo->gachas, position) : 0;
  if (id > 0) CommandManager::Execute(CommandData(CommandType::GACHA, id, -1));
}

void UICampaignInfo::ClickBtnTask() {
  if (!campaignInfo) return;
  // The layout's own bundle and asset, if both are set, replace the usual task screen.
  OpenTasks(CommandData(CommandType::TASK, static_cast<int>(TaskType::Limit), -1),
            campaignInfo->tasks, {task_uiBundle, task_uiAsset});
}

void UICampaignInfo::ClickBtnTaskGroup() {
  if (!campaignInfo) return;
  OpenTasks(CommandData(CommandType::TASK_GROUP, -1, -1), campaignInfo->taskGroups,
            {taskGroup_uiBundle, taskGroup_uiAsset});
}

void UICampaignInfo::ClickBtnExtraArea() {
  // Only the first extra area is used. Its ID is read before CloseAllUI, since this page may be
  // among the screens that close.
  const int areaID = campaignInfo ? IDAt(campaignInfo->extraAreaID, 0) : 0;
  if (areaID <= 0) return;
  LobbyMode::instance->Screens().CloseAllUI();
  CommandManager::Execute(CommandData(CommandType::QUEST, areaID, -1));
}

void UICampaignInfo::ClickActivityRankReward() {
  if (!campaignInfo) return;
  auto* screen =
      LobbyMode::instance->Screens().OpenUIByConfig<RankRewardScreen>(kRankRewards, false);
  // Hands over the ranking that ShowRankings found last, without asking the server again.
  if (screen) screen->Initialize(myRanking, campaignInfo);
}

void UICampaignInfo::ClickCampaignRankReward_knight() {
  if (!campaignInfo) return;
  LobbyMode& lobby = *LobbyMode::instance;
  auto* screen = lobby.Screens().OpenUIByConfig<GuildRankRewardScreen>(kGuildRankRewards, false);
  if (screen) screen->InitializeKnight(knightRanking, campaignInfo);
}
