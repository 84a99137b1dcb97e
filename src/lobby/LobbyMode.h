// The lobby's controller. It knows how the lobby is entered, left for a while and come back to;
// what it can do besides stands in parts, components of their own on the same object of the scene:
//
//   if (LobbyMode::IsInLobby()) {
//     LobbyMode::instance->Screens().OpenUI("lobbyui1", "ShopPanel", true, true);
//   }
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/objects/Object.h"
#include "lobby/LobbyScreens.h"

class AfterRefresh;
class IdleGamePanel;
class LobbyBattle;
class LobbyBlocker;
class LobbyDisplay;
class LobbyPanels;
class LobbyRewards;
class LobbyScenes;
class Toggle;
class WebViewPage;

class LobbyMode : public Component {
 public:
  using Action = std::function<void()>;

  // The running one. While a loaded scene covers the lobby it is there, but not in front.
  static inline Ref<LobbyMode> instance;
  static bool IsInLobby();
  // The next lobby shows its cards from the first one on.
  static void ResetStaticVariable();

  // ---- Entering it, and coming back to its own view.
  Routine EnterLobby();
  void ResetUI();
  // Closes all screens first.
  void ReturnToLobby();
  // `overwriteManualType` is how the shown card is chosen where the lobby keeps it
  // (LobbyDisplay.h).
  void BackToLobby(int overwriteManualType = -1);
  void BackToLobbysCallback(int type);
  void ResetNavToggle();
  // The next return shows the team of the idle game anew.
  void SetRefreshTeaammate() { needRefreshTeammate = true; }
  bool IsNeededRefreshTeammate() const { return needRefreshTeammate; }
  // Runs after the next return from a battle.
  void SetCallbackNoParam(Action action) { btCB = std::move(action); }

  // ---- The lobby's own interface.
  void SwitchUIVisible();
  void SetUIVisible(bool active, bool effectBG);
  void SwitchLobbyUI(bool active);
  void CloseLobbyUIWithoutNav(bool active);

  // ---- Its parts; each is described in a header of its own.
  // The screens of all features.
  LobbyScreens& Screens() const;
  // What many screens and buttons ask for: details of a thing, the story map, the own profile.
  LobbyPanels& Panels() const;
  // The way into a battle, and out of the lobby.
  LobbyBattle& Battle() const;
  // The card that stands there, her voice, and the music.
  LobbyDisplay& Display() const;
  // The black sheet that hides great changes.
  LobbyBlocker& Blocker() const;
  // Scenes that are loaded into the lobby, such as the draw.
  LobbyScenes& Scenes() const;
  // Shows what the player has been given.
  LobbyRewards& Rewards() const;
  // What follows a refresh of the account.
  AfterRefresh& Refresh() const;

  // ---- What outlives it.
  // The first pass after its arrival takes the player back to where a battle was started.
  static inline bool isBackLobby = false;
  // The lowest level that the player has not been told beyond; none before the first refresh. It
  // outlasts a new sign-in, and is forgotten for another player.
  static std::optional<int>& toldLevel();

  // ---- The scene. Any of these may be missing.
  // The whole interface; the lobby is in front while it is shown.
  Ref<Object> WidgetRoot;
  // What the player can hide to see the card alone, and what full screens hide.
  Ref<Object> CanVisibleUIRoot, lobbyTopUI, lobbyCardBG;
  // Holds the button that hides the rest.
  Ref<Object> visibleBtnRoot;
  std::vector<Ref<Object>> forceCloseWhenIntoQuest;
  std::vector<Ref<Toggle>> navigateToggle;
  Ref<Object> ProfileUI;
  // Above everything else, for the dialogs.
  Ref<Object> UIInputRoot;
  Ref<WebViewPage> webView;
  Ref<IdleGamePanel> idleGameUI;

  Action btCB;

  void created() override;
  void started() override;

 private:
  void RegisterActions();

  bool needRefreshTeammate = false;

  template <typename Part>
  Part& PartOf() const {
    return GetObject().GetOrAdd<Part>();
  }

  FIELDS(LobbyMode, Component, WidgetRoot, CanVisibleUIRoot, lobbyTopUI, lobbyCardBG,
         visibleBtnRoot, forceCloseWhenIntoQuest, navigateToggle, ProfileUI, UIInputRoot, webView,
         idleGameUI)
  OPERATIONS(LobbyMode, ReturnToLobby, SwitchUIVisible)
};
