/*
 * Runs the settings menu and decides at each opening which buttons, sub-panels and dialogs it has,
 * depending on the lobby, the portal and the configuration. It also sets quality and frame rate,
 * which the startup code reaches through StartPorts. The power saving flag is read in two ways:
 * ApplyQualityLevel asks ClientConfig directly, while the switch displays cachePowerSaving, the
 * value at the last call of CachePowerSavingSetting.
 */
#include "settings/menu/UISystem.h"

#include <algorithm>
#include <string_view>

#include "core/scenes/MySceneManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/loop/Quality.h"
#include "engine/loop/Time.h"
#include "engine/values/Rounding.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Optional.h"
#include "lobby/LobbyMode.h"
#include "lobby/popups/LobbyPopUps.h"
#include "lobby/ports/StoryPorts.h"
#include "settings/menu/Switches.h"
#include "startup/StartPorts.h"
#include "startup/TitleMode.h"
#include "startup/portal/PlatformSDKManager.h"
#include "startup/web/WebViewPage.h"
#include "ui/framework/screens/UIPopUpDoubleInput.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/screens/UIPopUpOptions.h"
#include "ui/framework/widgets/SwitchGOButton.h"

REGISTER_COMPONENT(UISystem);

namespace {
// A global object, so the ports are filled during static initialisation and no other code has to
// call this menu to register it.
const FillPort<StartPorts> filled([](StartPorts& ports) {
  ports.applyPowerSaving = [] {
    UISystem::ApplyQualityLevel();
    UISystem::CachePowerSavingSetting();
  };
  ports.offersFirstSettings = ports.offersDailyNotices = [] { return true; };
});

bool SavesPower() {
  return ClientConfig::Get<bool>(ClientConfigKey::ForBool::system_powerSavingMode);
}
}  // namespace

void UISystem::ApplyQualityLevel() {
  constexpr int kSaving = 30, kUsual = 60, kMost = 120;
  Quality& quality = Quality::Current();
  // A refresh rate of zero or less is taken as unknown and replaced by 60.
  const int display = quality.refreshRate > 0 ? RoundToInt(quality.refreshRate) : kUsual;
  quality.level = SavesPower() ? Quality::kLow : Quality::kFull;
  // Power saving sets 30 whatever the display. Otherwise the display's rate counts up to the
  // limit: 60 stays 60, while 144 becomes 120.
  quality.targetFrameRate = SavesPower() ? kSaving : std::min(display, kMost);
}

void UISystem::CachePowerSavingSetting() { cachePowerSaving = SavesPower(); }

void UISystem::RefreshMODEUI(SwitchGOButton* button, bool isOn) {
  // Switch flips the button, so it may be called only when the state differs. A null button is
  // accepted, as the looks are optional.
  if (button && button->active != isOn) button->Switch();
}

void UISystem::RestartAtTitle() { MySceneManager::SwitchScene(MySceneManager::Type::TITLE); }

// ---- Opening and closing

void UISystem::enabled() {
  UIViewFlow::enabled();
  // The first menu to be enabled keeps this place; a later one does not replace it while it is
  // set.
  if (!instance) instance = this;
  HideSubPanels();
  ProvideDialogs();
  ShowAccountButtons();
  ShowInsetPortrait();
  ApplyQualityLevel();
  // Shows the cached mode rather than the flag as it now stands.
  if (powerSaving) powerSaving->Show(cachePowerSaving);

  // A story can run while the lobby exists, and the lobby's buttons are hidden then too.
  const bool isOverLobby = LobbyMode::instance && !StoryPorts::Current().isStoryRunning();
  for (const Ref<Object>& button : lobbyOnly) SetShown(button, isOverLobby);
  SetShown(updateAppBtn, MiscUtilities::CheckClientVersionIs({-1}));
  SetShown(CheckResource, false);
  SetShown(notificationNotSupportedHint, false);
  MiscUtilities::UpdateWidget(btnGrid);
  MiscUtilities::UpdateWidget(tableList);
  // Switches that hide themselves do so after this.
  for (const Ref<Object>& table : tableList) {
    // Entries that are missing or have no Arrangement are passed over.
    if (auto* rows = table ? table->Get<Arrangement>() : nullptr) rows->RepositionLater();
  }
}

void UISystem::Close() {
  HideSubPanels();
  UIViewFlow::Close();
}

void UISystem::HideSubPanels() {
  for (const Ref<Object>& panel : closeAtChangePageOrClose) SetShown(panel, false);
  for (const Ref<SwitchGOButton>& button : closeAtChangePageOrClose_goBtn) {
    if (button) button->ForceClose();
  }
}

// A battle brings only the plain message box along.
void UISystem::ProvideDialogs() {
  if (LobbyMode::instance) return;
  // The dialogs go under the menu's parent, which makes them its siblings and not its children.
  Object* root = GetObject().Parent();
  UIPopUpInput::InitUIPopUp(root);
  UIPopUpDoubleInput::InitUIPopUp(root);
  UIPopUpNoReply::InitUIPopUp(root);
  UIPopUpOptions::InitUIPopUp(root);
}

void UISystem::ShowAccountButtons() {
  const bool hasPortal = !std::string_view(ProjectConfig::SYMBOL).empty();
  // Transfer needs a number above zero; zero and negative ones keep both of its buttons hidden.
  const bool isOpen = ConfigIntData::GetInstance().GetConfig("0_title_transferButtonOpen") > 0;
  SetShown(bindAccountBtn, hasPortal && CanBindAccountBtn());
  SetShown(memberCenterBtn, hasPortal && PlatformSDKManager::CanOpenMemberCenter());
  // When transfer is open and there is no portal, both buttons show. With a portal the one for
  // using a code is hidden, and this one depends on the SDK manager.
  SetShown(transferBtn_get,
           isOpen && (!hasPortal || PlatformSDKManager::CanDisplayTakeOverButton()));
  SetShown(transferBtn_use, isOpen && !hasPortal);
}

// ---- Other features

void UISystem::OpenAnnouncement() {
  // Outside the lobby the press has no effect.
  if (LobbyMode::instance) LobbyPopUps::Current().TriggerAnnouncement(LobbyPopUps::Show::Now);
}

void UISystem::ContactUs() {
  // The page belongs to the lobby, so both the lobby and its web view have to exist.
  if (!LobbyMode::instance || !LobbyMode::instance->webView) return;
  LobbyMode::instance->webView->OpenWebview(
      Caption::Get("2_lobby_system_ContactUs@"),
      ConfigStringData::GetInstance().GetConfig("0_title_supportURL@"));
}

void UISystem::UpdateApp() { TitleMode::ForceUpdateApplication(); }
