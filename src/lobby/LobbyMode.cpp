#include "lobby/LobbyMode.h"

#include <utility>

#include "core/Port.h"
#include "core/Ports.h"
#include "core/scenes/CoRoutineHub.h"
#include "core/settings/ConfigIntData.h"
#include "engine/Log.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/Widget.h"
#include "lobby/AfterRefresh.h"
#include "lobby/IdleGamePanel.h"
#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyRewards.h"
#include "lobby/LobbyScenes.h"
#include "lobby/LobbyScreens.h"
#include "lobby/LobbyStories.h"
#include "lobby/buttons/LobbyActionButton.h"
#include "net/Ports.h"
#include "net/ServerAPI.h"
#include "startup/web/WebViewPage.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/framework/Ports.h"
#include "ui/framework/screens/UIPopManager.h"
#include "ui/framework/screens/UIPopUpDoubleInput.h"
#include "ui/framework/screens/UIPopUpInput.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/screens/UIPopUpOptions.h"
#include "ui/framework/screens/UIPopUp_.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(LobbyMode);
REGISTER_INTERFACE(IdleGamePanel);

namespace {

LobbyMode& Lobby() { return *LobbyMode::instance; }

const FillPort<CorePorts> core([](CorePorts& ports) {
  ports.hasLobby = LobbyMode::IsInLobby;
  ports.blackenLobby = [](float seconds, std::function<void()> end) {
    Lobby().Blocker().FadeToLeave(seconds, std::move(end));
  };
  ports.backToLobby = [] { Lobby().BackToLobby(); };
  ports.closeLobbyScreens = [] { Lobby().CloseAllUI(); };
  ports.greetAgain = LobbyMode::ResetStaticVariable;
});
const FillPort<NetPorts> net([](NetPorts& ports) {
  ports.isInLobby = LobbyMode::IsInLobby;
  ports.followUpRefresh = [] { Lobby().MustTriggerAfterEveryGetUserData(); };
  ports.keepLastLevel = [](int level) { LobbyMode::tmpLastLevel = level; };
});
const FillPort<UIPorts> ui([](UIPorts& ports) {
  ports.isInLobby = LobbyMode::IsInLobby;
  ports.openUI = [](const std::string& package, const std::string& asset, bool active,
                    bool isRoot) -> Object* {
    return LobbyMode::IsInLobby() ? Lobby().OpenUI(package, asset, active, isRoot) : nullptr;
  };
  ports.getSortNFilterUI = [](const std::string& package, const std::string& asset) {
    return LobbyMode::IsInLobby() ? Lobby().GetSortNFilterUI(package, asset) : nullptr;
  };
  ports.switchLobbyUI = [](bool shown) { Lobby().SwitchLobbyUI(shown); };
  ports.resetNavToggle = [] { Lobby().ResetNavToggle(); };
  ports.returnToLobby = [] { Lobby().ReturnToLobby(); };
  ports.triggerAfterRefresh = [] { Lobby().MustTriggerAfterEveryGetUserData(); };
});

}  // namespace

bool LobbyMode::IsInLobby() {
  return instance && instance->WidgetRoot && instance->WidgetRoot->IsActive();
}

void LobbyMode::ResetStaticVariable() {
  LobbyDisplay::CardDisplayIndex = 0;
  LobbyDisplay::indexStatus = 0;
}

// ---- Entering

void LobbyMode::created() {
  if (instance) LogWarning("WTF!? why instance not destroy.");
  instance = this;
  isBackLobby = true;
  if (idleGameUI) idleGameUI->SetShown(false);
  Blocker().FadeToBlack(0);
  if (Display().CVWidget) Display().CVWidget->SetAlpha(0);
  if (Object* root = UIInputRoot.Get()) {
    UIPopUp_::InitUIPopUp(root);
    UIPopUpInput::InitUIPopUp(root);
    UIPopUpDoubleInput::InitUIPopUp(root);
    UIPopUpNoReply::InitUIPopUp(root);
    UIPopUpOptions::InitUIPopUp(root);
  }
  RegisterActions();
  SystemSFX::GetInstance().RefreshVolume();
}

// For the buttons of the lobby's own layout.
void LobbyMode::RegisterActions() {
  struct NamedAction {
    const char* name;
    void (LobbyMode::*action)();
  };
  constexpr NamedAction kActions[] = {
      {"ReturnToLobby", &LobbyMode::ReturnToLobby},
      {"ChangeLobbyDisplay", &LobbyMode::ChangeLobbyDisplay},
      {"SelectWarningTag", &LobbyMode::SelectWarningTag},
      {"OpenMyProfile", &LobbyMode::OpenMyProfile},
      {"ShowGemInfo", &LobbyMode::ShowGemInfo},
      {"ChatWithWorld", &LobbyMode::ChatWithWorld},
      {"OpenQuestMap", &LobbyMode::OpenQuestMap},
      {"SwitchUIVisible", &LobbyMode::SwitchUIVisible},
  };
  LobbyActionButton::Clear();
  for (const NamedAction& entry : kActions) {
    LobbyActionButton::Register(entry.name,
                                [self = Ref(this), action = entry.action] { (*self.*action)(); });
  }
  if (LobbyStories::offersDebugPreview) {
    LobbyActionButton::Register("OpenDebugPreview", LobbyStories::OpenDebugPreview);
  }
}

void LobbyMode::started() { CoRoutineHub::GetInstance().StartRoutine(EnterLobby()); }

Routine LobbyMode::EnterLobby() {
  const Ref<LobbyMode> self = this;
  co_await NextFrame();
  self->ResetUI();
  co_await NextFrame();
  if (ServerAPI::UserDataAdditionUpdateList().empty()) {
    self->GetUserDataCB();
  } else {
    self->Refresh().isEnterUpdateFinish = false;
    self->TriggerUpdateUserData();
    // The player may leave before the answer comes.
    co_await Until([self] { return !self || self->Refresh().isEnterUpdateFinish; });
  }
  if (self) self->ReplayBGM();
}

void LobbyMode::ResetUI() {
  UIViewFlow::ClearViewFlow(false);
  if (ProfileUI) ProfileUI->SetActive(false);
  UpdateBG();
  needRefreshTeammate = false;
}

// ---- Coming back to its own view

void LobbyMode::ReturnToLobby() {
  CloseAllUI();
  BackToLobby();
}

void LobbyMode::BackToLobby(int overwriteManualType) {
  const bool keepsCard = ConfigIntData::GetInstance().GetConfig("menu_charaDisplay_Type") == 1;
  BackToLobbysCallback(keepsCard ? overwriteManualType : 0);
}

void LobbyMode::BackToLobbysCallback(int type) {
  if (std::exchange(needRefreshTeammate, false) && idleGameUI) idleGameUI->Setup();
  RefreshLobbyCard(type);
  LobbyDisplay::autoPlayCV() ? CV() : ForceStopCV();
  ReplayBGM();
  ResetNavToggle();
  UIPopManager::GetInstance().UnlockPopup();
  UIPopManager::GetInstance().TriggerPOPUI("BackToLobbysCallback");
}

void LobbyMode::ResetNavToggle() {
  for (const Ref<Toggle>& toggle : navigateToggle) {
    if (toggle) toggle->SetValue(false);
  }
}

// ---- The parts behind the front

LobbyScreens& LobbyMode::Screens() const { return PartOf<LobbyScreens>(); }
LobbyBlocker& LobbyMode::Blocker() const { return PartOf<LobbyBlocker>(); }
LobbyScenes& LobbyMode::Scenes() const { return PartOf<LobbyScenes>(); }
LobbyDisplay& LobbyMode::Display() const { return PartOf<LobbyDisplay>(); }
LobbyRewards& LobbyMode::Rewards() const { return PartOf<LobbyRewards>(); }
AfterRefresh& LobbyMode::Refresh() const { return PartOf<AfterRefresh>(); }

Object* LobbyMode::OpenUI(const std::string& bundleName, const std::string& uiName, bool active,
                          bool isRoot, Object* overwriteRoot) {
  if (!IsInLobby()) return nullptr;
  return Screens().OpenUI(bundleName, uiName, active, isRoot, overwriteRoot);
}
Object* LobbyMode::GetUI(const std::string& bundleName, const std::string& uiName) const {
  return Screens().GetUI(bundleName, uiName);
}
void LobbyMode::ReleaseUI(const std::string& bundleName, const std::string& uiName) {
  Screens().ReleaseUI(bundleName, uiName);
}
void LobbyMode::CloseAllUI() { Screens().CloseAllUI(); }
std::vector<Object*> LobbyMode::GetActiveUIs() const { return Screens().GetActiveUIs(); }
Object* LobbyMode::GetRootTransform() const { return Screens().GetRootTransform(); }
Object* LobbyMode::OpenByConfig(const std::string& key, bool active, bool isRoot) {
  return IsInLobby() ? Screens().OpenByConfig(key, active, isRoot) : nullptr;
}
Object* LobbyMode::OpenScreen(LobbyScreen screen, bool active) {
  return IsInLobby() ? Screens().OpenScreen(screen, active) : nullptr;
}
bool LobbyMode::IsCharaProfileUIActive() const {
  return Screens().IsShown(LobbyScreen::CharaProfile);
}

void LobbyMode::CustomBlockerStart(bool isBeginingAtAlphaZero, Action endCallback,
                                   bool needCloseBlockerWhenEnd, float duration,
                                   bool isSkipUIAnimate) {
  Blocker().CustomBlockerStart(isBeginingAtAlphaZero, std::move(endCallback),
                               needCloseBlockerWhenEnd, duration, isSkipUIAnimate);
}
void LobbyMode::GetCustomBlockerState(bool& isActive, bool& isBlack) const {
  Blocker().GetCustomBlockerState(isActive, isBlack);
}

void LobbyMode::TriggerUpdateUserData() { Refresh().TriggerUpdateUserData(); }
void LobbyMode::GetUserDataCB() { Refresh().GetUserDataCB(); }
void LobbyMode::MustTriggerAfterEveryGetUserData() { Refresh().MustTriggerAfterEveryGetUserData(); }

void LobbyMode::LoadSceneIntoLobby(MySceneManager::Type target, bool closeLobby, Action cb) {
  Scenes().LoadSceneIntoLobby(target, closeLobby, std::move(cb));
}
void LobbyMode::ReleaseScene(MySceneManager::Type target, bool forceDestroy) {
  Scenes().ReleaseScene(target, forceDestroy);
}
Object* LobbyMode::GetScene(MySceneManager::Type target) const { return Scenes().GetScene(target); }

void LobbyMode::RefreshLobbyCard(int type) { Display().RefreshLobbyCard(type); }
void LobbyMode::CV() { Display().CV(); }
void LobbyMode::ForceStopCV() { Display().ForceStopCV(); }
void LobbyMode::ReplayBGM() { Display().ReplayBGM(); }
void LobbyMode::UpdateBG() { Display().UpdateBG(); }
void LobbyMode::SetLobbySpineActive(bool active) { Display().SetLobbySpineActive(active); }
void LobbyMode::ChangeLobbyDisplay() { Display().ChangeLobbyDisplay(); }
