/*
 * Draws the lobby's campaign entrances, pass shortcuts, task group entrance and benefits from the
 * account and the master tables. LobbyCampaignUI decides which campaign goes to which button, and
 * CampaignButton then looks up its own campaign by key whenever it is refreshed or clicked. A
 * button therefore holds no campaign data, and hides itself once its key leads nowhere. Both draw
 * themselves when they are enabled.
 */
#include "features/events/campaigns/LobbyCampaignUI.h"

#include <utility>

#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Sprite.h"
#include "features/events/campaigns/CampaignRules.h"
#include "lobby/LobbyMode.h"
#include "lobby/benefits/UIBenefitList.h"
#include "lobby/buttons/OpenWebviewButton.h"
#include "lobby/commands/CommandManager.h"
#include "masterdata/quests/TaskGroupData.h"
#include "net/ServerUtil.h"
#include "startup/web/WebViewPage.h"
#include "ui/framework/lists/BaseUITable.h"
#include "ui/framework/widgets/HintUI.h"

REGISTER_COMPONENT(CampaignButton);
REGISTER_COMPONENT(LobbyCampaignUI);

namespace {
// Two days or more give the plural caption, one day the singular, and less than a day the finer
// rest time. A period without an end gives an empty text.
std::string TimeLeft(const TimePeriod& period) {
  if (!period.HasEndDate()) return {};
  const int days = period.GetRestTime().Days();
  if (days < 1) return period.GetTC_RestTime();
  return Caption::Get(days > 1 ? "campaign_days" : "campaign_day", std::to_string(days));
}
}  // namespace

// ---- One entrance

void CampaignButton::Setup(std::string key, LobbyType variant) {
  type = std::move(key);
  lobbyType = variant;
  // Showing a hidden button refreshes it through enabled, so only one that is already active has
  // to be refreshed by hand. The key is set before either.
  IsActive() ? RefreshUI() : SetActive(true);
}

void CampaignButton::RefreshUI() {
  // A list shows its rows before it fills them.
  if (type.empty()) return;
  const auto info = ClientData::instance().campaignInfo.Get(type);
  const DateTime now = ServerUtil::serverTime();
  // An ended campaign stays while its viewing time lasts, but both time labels are then empty.
  if (!info || (info->time().IsExpiredTime(now) && info->viewTime().IsExpiredTime(now))) {
    return DisableButton();
  }
  SetText(restTime, info->IsInTime() ? info->time().GetTC_DateEnd() : "");
  SetText(timeLeft, info->IsInTime() ? TimeLeft(info->time()) : "");
  if (icon && !info->atlasName.empty() && !info->iconName.empty()) {
    SerialDataInfo::GetSprite(icon.Get(), info->atlasName, info->iconName);
  }
  SetText(iconName, info->GetName());
  ShowBanner(*info);
  // A negative progress means that the campaign has none to show.
  SetShown(progress, info->lobby_progress >= 0);
  if (progress) progress->SetValue(info->lobby_progress);
  SetText(displayMsg, info->lobby_message);
  // A running alternation is left alone, so that frequent refreshes do not keep throwing it back
  // to the name. TakeTurns needs the message label, and is not started without it.
  if (!displayMsg || (turns_.IsRunning() && !displayMsg->Text().empty())) return;
  // Without a message the name has to be there at once.
  turns_.Stop();
  turns_ = StartRoutine(TakeTurns());
}

Routine CampaignButton::TakeTurns() {
  constexpr float kSeconds = 5;
  // The text is read again at each turn: name, message, name, and so on, or the name throughout
  // while the message is empty.
  for (bool isMessage = false;; isMessage = !isMessage && !displayMsg->Text().empty()) {
    SetShown(iconName, !isMessage);
    SetShown(displayMsg, isMessage);
    co_await Seconds(kSeconds);
  }
}

void CampaignButton::ShowBanner(const CampaignInfo& info) {
  BannerInfo shown = info.lobbyBanner();
  std::string& asset = shown.bannerAsset;
  // "spring" becomes "spring_v1" on the main button and "spring_v2" on the others. A name that
  // already has "_v" anywhere in it is taken as it stands. The suffix goes onto a local copy, not
  // into the campaign.
  if (lobbyType != LobbyType::None && !asset.empty() && asset.find("_v") == std::string::npos) {
    asset += lobbyType == LobbyType::Main ? "_v1" : "_v2";
  }
  banner = shown.SetBanner(&GetObject(), banner.Get(), texture.Get());
}

void CampaignButton::OnClk() {
  const auto info = ClientData::instance().campaignInfo.Get(type);
  // The campaign may have gone from the account since the button was drawn.
  if (!info) return DisableButton();
  // A web address goes before the campaign's own screen. Otherwise the command carries bundle,
  // asset and key, in that order.
  if (std::string address; MiscUtilities::IsWebviewURL(info->webURL, address)) {
    return LobbyMode::instance->webView->OpenWebview(info->GetName(), address);
  }
  CommandData command(CommandType::CAMPAIGN_UI, -1, -1);
  command.strParam1 = info->uiPrefabBundle;
  command.strParam2 = info->uiPrefabAsset;
  command.strParam3 = type;
  CommandManager::Execute(command);
}

// ---- The strip

void LobbyCampaignUI::RefreshUI() {
  ShowCampaigns();
  ShowPasses();
  SetTaskGroupEntranceState();
  if (benefitList) benefitList->ForceRefresh();
}

void LobbyCampaignUI::ShowCampaigns() {
  using Variant = CampaignButton::LobbyType;
  for (const Campaign& fixed : campaignUI) {
    if (fixed.ui && !fixed.type.empty()) fixed.ui->Setup(fixed.type);
  }
  std::vector<std::string> keys =
      CampaignRules::Listed(ClientData::instance().campaignInfo, ServerUtil::serverTime());
  SetShown(autoCampaign_ground, !keys.empty());
  if (keys.empty()) {
    SetShown(autoCampaign_main, false);
  } else if (autoCampaign_main) {
    autoCampaign_main->Setup(keys.front(), Variant::Main);
    // The main button has taken the first key, so the table must not repeat it. With keys A, B and
    // C the table gets B and C as Sub; without a main button it gets all three, and A is drawn as
    // Main.
    keys.erase(keys.begin());
  }
  if (!autoCampaign_table) return;
  const auto fill = [hasMain = bool(autoCampaign_main)](CampaignButton& button,
                                                        const std::string& key, int index) {
    button.Setup(key, hasMain || index > 0 ? Variant::Sub : Variant::Main);
    button.GetObject().SetName("campaign_" + key);
  };
  autoCampaign_table->Show<CampaignButton>(std::move(keys), fill, kListStays);
}

void LobbyCampaignUI::ShowPasses() {
  if (!qualify_table) return;
  std::vector<CommandData> shortcuts = CampaignRules::PassShortcuts();
  // A shortcut whose screen is not there would lead nowhere, so it gets no row.
  std::erase_if(shortcuts, [](const auto& command) { return !CommandManager::HasScreen(command); });
  const auto fill = [](OpenWebviewButton& button, const CommandData& command) {
    // It draws itself when it is shown.
    button.SetActive(false);
    button.Setup(command);
    auto* badge = dynamic_cast<HintUISetByKey*>(button.hint.Get());
    if (!badge) return;
    const std::string key = ConfigStringData::GetInstance().GetConfig("z_hintKey_taskForQualify");
    const bool hasTasks = CampaignRules::Mentions(command.strParam2, "task");
    // The key is written in both cases, so a row that is filled again does not keep the badge of
    // its former pass.
    badge->key = hasTasks ? Format(key, command.param1) : "";
  };
  qualify_table->Show<OpenWebviewButton>(std::move(shortcuts), fill);
}

void LobbyCampaignUI::SetTaskGroupEntranceState() {
  SetShown(taskGroupEntrance, !TaskGroupData::GetInstance().GetDataInfos_active().empty());
}
