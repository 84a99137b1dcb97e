/*
 * Runs the lobby's life and opens it to the rest of the program. Static port fillers hand out
 * functions that look up the running lobby only when they are called. On creation the screen goes
 * black and the dialogs and button actions are prepared; a routine then resets the interface and
 * brings in the account data over several frames. Each return ends in BackToLobbysCallback, which
 * renews the card, voice, music and waiting popups. The work itself is done by parts on the same
 * object, fetched on demand.
 */
#include "lobby/LobbyMode.h"

#include <algorithm>
#include <utility>

#include "core/Port.h"
#include "core/Ports.h"
#include "core/scenes/CoRoutineHub.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/Widget.h"
#include "lobby/AfterRefresh.h"
#include "lobby/IdleGamePanel.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyPanels.h"
#include "lobby/LobbyRewards.h"
#include "lobby/LobbyScenes.h"
#include "lobby/LobbyStories.h"
#include "lobby/buttons/LobbyActionButton.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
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

// Requires a running lobby, since the reference is taken without a check. Callers of the ports
// that use it directly have to make sure of that, for example through `hasLobby`.
LobbyMode& Lobby() { return *LobbyMode::instance; }

const FillPort<CorePorts> core([](CorePorts& ports) {
  ports.hasLobby = LobbyMode::IsInLobby;
  ports.blackenLobby = [](float seconds, std::function<void()> end) {
    Lobby().Blocker().FadeToLeave(seconds, std::move(end));
  };
  // Leaves open screens as they are, unlike `returnToLobby` below, which closes them first.
  ports.backToLobby = [] { Lobby().BackToLobby(); };
  ports.closeLobbyScreens = [] { Lobby().Screens().CloseAllUI(); };
  ports.greetAgain = LobbyMode::ResetStaticVariable;
});
const FillPort<NetPorts> net([](NetPorts& ports) {
  ports.isInLobby = LobbyMode::IsInLobby;
  ports.followUpRefresh = [] { Lobby().Refresh().MustTriggerAfterEveryGetUserData(); };
  ports.keepLastLevel = [](int level) {
    std::optional<int>& told = LobbyMode::toldLevel();
    // Keeps the lower value, so that several level-ups are told from the first one on: with
    // nothing kept, 12 is stored, and a later 13 leaves it at 12.
    told = std::min(level, told.value_or(level));
  };
});
const FillPort<UIPorts> ui([](UIPorts& ports) {
  ports.isInLobby = LobbyMode::IsInLobby;
  ports.openUI = [](const std::string& package, const std::string& asset, bool active,
                    bool isRoot) -> Object* {
    // Needs only an instance, so it also works while the lobby's interface is hidden; the sort and
    // filter screen below needs the lobby in front.
    return LobbyMode::instance ? Lobby().Screens().OpenUI(package, asset, active, isRoot) : nullptr;
  };
  ports.getSortNFilterUI = [](const std::string& package, const std::string& asset) {
    return LobbyMode::IsInLobby() ? Lobby().Panels().GetSortNFilterUI(package, asset) : nullptr;
  };
  ports.switchLobbyUI = [](bool shown) { Lobby().SwitchLobbyUI(shown); };
  ports.resetNavToggle = [] { Lobby().ResetNavToggle(); };
  ports.returnToLobby = [] { Lobby().ReturnToLobby(); };
  ports.triggerAfterRefresh = [] { Lobby().Refresh().MustTriggerAfterEveryGetUserData(); };
});

}  // namespace

bool LobbyMode::IsInLobby() {
  // Also false when the scene has no WidgetRoot, so a lobby without one never counts as being in
  // front.
  return instance && instance->WidgetRoot && instance->WidgetRoot->IsActive();
}

void LobbyMode::ResetStaticVariable() {
  LobbyDisplay::CardDisplayIndex = 0;
  LobbyDisplay::indexStatus = 0;
}

std::optional<int>& LobbyMode::toldLevel() {
  struct Told {
    std::string UID;
    std::optional<int> level;
  };
  Told& told = Singleton<Told>();
  const auto& profile = ClientData::instance().myProfile;
  // Another UID drops the level along with the old owner. A missing profile or an empty UID
  // changes nothing, which is how the value survives a new sign-in of the same player. Callers get
  // a reference and write through it.
  if (profile && !profile->UID.empty() && profile->UID != told.UID) told = {profile->UID, {}};
  return told.level;
}

// ---- Entering

void LobbyMode::created() {
  if (instance) LogWarning("WTF!? why instance not destroy.");
  // From here on the ports reach this object. A lobby still registered is only logged and then
  // replaced.
  instance = this;
  isBackLobby = true;
  if (idleGameUI) idleGameUI->SetShown(false);
  // Without a duration, so the sheet should hide the layout before the first frames of EnterLobby
  // rearrange it.
  Blocker().FadeToBlack(0);
  if (Display().CVWidget) Display().CVWidget->SetAlpha(0);
  // The dialogs share this root; without it none of them is set up here.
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
  // The actions are kept outside this object, so they hold a Ref instead of a bare pointer.
  const Ref<LobbyMode> self = this;
  const std::pair<const char*, Action> kActions[] = {
      {"ReturnToLobby", [self] { self->ReturnToLobby(); }},
      {"SwitchUIVisible", [self] { self->SwitchUIVisible(); }},
      {"ChangeLobbyDisplay", [self] { self->Display().ChangeLobbyDisplay(); }},
      {"SelectWarningTag", [] { LobbyStories::SelectWarningTag(); }},
      {"OpenMyProfile", [self] { self->Panels().OpenMyProfile(); }},
      {"ShowGemInfo", [self] { self->Panels().ShowGemInfo(); }},
      {"ChatWithWorld", [self] { self->Panels().ChatWithWorld(); }},
      {"OpenQuestMap", [self] { self->Panels().OpenQuestMap(); }},
  };
  // Removes what an earlier lobby registered, since those actions refer to that lobby.
  LobbyActionButton::Clear();
  for (const auto& [name, action] : kActions) LobbyActionButton::Register(name, action);
  if (LobbyStories::offersDebugPreview) {
    LobbyActionButton::Register("OpenDebugPreview", LobbyStories::OpenDebugPreview);
  }
}

void LobbyMode::started() { CoRoutineHub::GetInstance().StartRoutine(EnterLobby()); }

Routine LobbyMode::EnterLobby() {
  // The routine is suspended several times, and the lobby may be gone when it resumes; the Ref can
  // be tested for that, `this` cannot.
  const Ref<LobbyMode> self = this;
  co_await NextFrame();
  self->ResetUI();
  co_await NextFrame();
  // With nothing further to fetch, the follow-up of a refresh runs at once on the data already
  // there.
  if (ServerAPI::UserDataAdditionUpdateList().empty()) {
    self->Refresh().GetUserDataCB();
  } else {
    // Cleared before the request starts; a value left over from earlier would end the wait below
    // at once.
    self->Refresh().isEnterUpdateFinish = false;
    self->Refresh().TriggerUpdateUserData();
    // The player may leave before the answer comes.
    co_await Until([self] { return !self || self->Refresh().isEnterUpdateFinish; });
  }
  if (self) self->Display().ReplayBGM();
}

void LobbyMode::ResetUI() {
  UIViewFlow::ClearViewFlow(false);
  if (ProfileUI) ProfileUI->SetActive(false);
  Display().UpdateBG();
  // Entering builds everything afresh, so a mark left until now is dropped instead of causing a
  // second setup at the next return.
  needRefreshTeammate = false;
}

// ---- Coming back to its own view

void LobbyMode::ReturnToLobby() {
  Screens().CloseAllUI();
  BackToLobby();
}

void LobbyMode::BackToLobby(int overwriteManualType) {
  // Where the lobby does not keep its card, the argument is ignored and 0 picks a random one. The
  // default of -1 keeps the place in the list.
  BackToLobbysCallback(LobbyDisplay::KeepsCard() ? overwriteManualType : 0);
}

void LobbyMode::BackToLobbysCallback(int type) {
  // Reads and clears the mark in one step, even where the panel is missing, so one request causes
  // at most one setup.
  if (std::exchange(needRefreshTeammate, false) && idleGameUI) idleGameUI->Setup();
  // Comes before the voice, which has to bind to the new card.
  Display().RefreshLobbyCard(type);
  // Without automatic speech, a line still playing from before is cut off.
  LobbyDisplay::autoPlayCV() ? Display().CV() : Display().ForceStopCV();
  Display().ReplayBGM();
  ResetNavToggle();
  // Unlocked before the trigger, so that the popups are no longer held back when they are asked
  // for.
  UIPopManager::GetInstance().UnlockPopup();
  UIPopManager::GetInstance().TriggerPOPUI("BackToLobbysCallback");
}

void LobbyMode::ResetNavToggle() {
  for (const Ref<Toggle>& toggle : navigateToggle) {
    if (toggle) toggle->SetValue(false);
  }
}

// ---- Its own interface

void LobbyMode::SwitchUIVisible() {
  // The background is left alone, so that hiding the interface leaves the card in front of it.
  if (CanVisibleUIRoot) SetUIVisible(!CanVisibleUIRoot->IsActive(), false);
}

void LobbyMode::SetUIVisible(bool active, bool effectBG) {
  if (!CanVisibleUIRoot) return;
  // Marked on hiding only; the next return to the lobby then sets up the idle game's panel.
  if (!active) needRefreshTeammate = true;
  CanVisibleUIRoot->SetActive(active);
  // The button that hides the rest holds what brings it back with the back key.
  if (Object* back = visibleBtnRoot ? visibleBtnRoot->Find("back") : nullptr) {
    // Shown exactly while the rest is hidden.
    back->SetActive(!active);
  }
  if (effectBG) SetShown(lobbyCardBG, active);
}

void LobbyMode::SwitchLobbyUI(bool active) {
  for (const Ref<Object>& object : forceCloseWhenIntoQuest) SetShown(object, active);
}

void LobbyMode::CloseLobbyUIWithoutNav(bool active) {
  // Hiding the standing picture also marks the team for renewal, as SetUIVisible does. The
  // navigation is not touched.
  Display().SetLobbySpineActive(active);
  SetShown(lobbyCardBG, active);
  SetShown(lobbyTopUI, active);
}

// ---- Its parts

LobbyScreens& LobbyMode::Screens() const { return PartOf<LobbyScreens>(); }
// GetOrAdd creates a part that the scene's object lacks, so these accessors return references that
// need no null check. The first call may therefore be what brings a part into being.
LobbyBlocker& LobbyMode::Blocker() const { return PartOf<LobbyBlocker>(); }
LobbyPanels& LobbyMode::Panels() const { return PartOf<LobbyPanels>(); }
LobbyBattle& LobbyMode::Battle() const { return PartOf<LobbyBattle>(); }
LobbyScenes& LobbyMode::Scenes() const { return PartOf<LobbyScenes>(); }
LobbyDisplay& LobbyMode::Display() const { return PartOf<LobbyDisplay>(); }
LobbyRewards& LobbyMode::Rewards() const { return PartOf<LobbyRewards>(); }
AfterRefresh& LobbyMode::Refresh() const { return PartOf<AfterRefresh>(); }
