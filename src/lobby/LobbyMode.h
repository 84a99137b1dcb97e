// The lobby's controller, through which all features speak to it:
//
//   if (LobbyMode::IsInLobby()) LobbyMode::instance->OpenUI("lobbyui1", "ShopPanel", true, true);
//
// It is a front. What it answers for stands in components of their own, on the same object of the
// scene: the screens (LobbyScreens), the black blocker (LobbyBlocker), scenes that are loaded into
// the lobby (LobbyScenes), the shown card with its voice (LobbyDisplay), rewards that are played
// like a draw (LobbyRewards), and what follows each refresh of the account (AfterRefresh).
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "battle/rules/BattlePlan.h"
#include "core/scenes/MySceneManager.h"
#include "engine/objects/Object.h"
#include "lobby/LobbyScreen.h"

class AfterRefresh;
class IdleGamePanel;
class LobbyBlocker;
class LobbyDisplay;
class LobbyRewards;
class LobbyScenes;
class LobbyScreens;
class Toggle;
class UISortNFilter;
class UITagSelectPanel;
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

  // ---- Screens (LobbyScreens.h). Null while the lobby is not in front, or without such a screen.
  // A hidden one waits until its caller has set it up and shows it.
  Object* OpenUI(const std::string& bundleName, const std::string& uiName, bool active,
                 bool isRoot = false, Object* overwriteRoot = nullptr);
  Object* GetUI(const std::string& bundleName, const std::string& uiName) const;
  void ReleaseUI(const std::string& bundleName, const std::string& uiName);
  void CloseAllUI();
  std::vector<Object*> GetActiveUIs() const;
  Object* GetRootTransform() const;
  // By the configuration's `key` + "_uiBundle" and `key` + "_uiAsset".
  Object* OpenByConfig(const std::string& key, bool active, bool isRoot = false);
  template <typename T>
  T* OpenUIByConfig(const std::string& key, bool active, bool isRoot = false) {
    Object* screen = OpenByConfig(key, active, isRoot);
    return screen ? screen->Get<T>() : nullptr;
  }
  // For the getters that features have for their screens:
  //   LobbyMode::instance->GetScreen<CharaProfile>(LobbyScreen::CharaProfile)
  template <typename T>
  T* GetScreen(LobbyScreen screen, bool active = false) {
    Object* object = OpenScreen(screen, active);
    return object ? object->Get<T>() : nullptr;
  }
  Object* OpenScreen(LobbyScreen screen, bool active);
  bool IsCharaProfileUIActive() const;
  // The common dialog where the names are empty or open nothing.
  UISortNFilter* GetSortNFilterUI(const std::string& bundleName, const std::string& assetName);
  UITagSelectPanel* GetTagSelectUI();

  // ---- The black blocker (LobbyBlocker.h).
  void CustomBlockerStart(bool isBeginingAtAlphaZero, Action endCallback,
                          bool needCloseBlockerWhenEnd, float duration, bool isSkipUIAnimate);
  void GetCustomBlockerState(bool& isActive, bool& isBlack) const;

  // ---- Battles (LobbyBattle.h).
  // Every battle that the player prepares begins here. `cb` follows a quest that is only a story,
  // and `recoverPointCB` the purchase of missing points. Nothing happens while another one begins.
  void EnterBattleInit(BattlePlan plan, Action cb = {}, Action recoverPointCB = {});
  // Waits for the end of a tutorial.
  void LeaveLobby(MySceneManager::Type goWhere, Action leaveLobbyCallBack = {});
  bool IsQuestMapShown() const { return questMapPanel && questMapPanel->IsActive(); }

  // ---- What follows a refresh of the account (AfterRefresh.h).
  void TriggerUpdateUserData();
  void GetUserDataCB();
  void MustTriggerAfterEveryGetUserData();

  // ---- Scenes inside the lobby (LobbyScenes.h).
  void LoadSceneIntoLobby(MySceneManager::Type target, bool closeLobby, Action cb);
  void ReleaseScene(MySceneManager::Type target, bool forceDestroy);
  Object* GetScene(MySceneManager::Type target) const;

  // ---- The shown card, its voice and the music (LobbyDisplay.h).
  void RefreshLobbyCard(int type);
  void CV();
  void ForceStopCV();
  void ReplayBGM();
  void UpdateBG();
  void SetLobbySpineActive(bool active);
  void ChangeLobbyDisplay();

  // ---- The lobby's own interface.
  void SwitchUIVisible();
  void SetUIVisible(bool active, bool effectBG);
  void SwitchLobbyUI(bool active);
  void CloseLobbyUIWithoutNav(bool active);
  void UpdateLobbyUI_campaign();

  // ---- Panels that many screens and buttons ask for.
  // The details of a card, an item or a kind of equipment; `idList` are the cards to page through.
  void ShowProfile(int id, std::vector<int> idList = {}, Action uiCloseCB = {},
                   Action profileCloseCB = {});
  void OpenMyProfile();
  // Without a place: where the idle game has come to.
  void OpenQuestMap();
  void OpenQuestMap(int areaID, int questID);
  void RefreshQuestMap();
  int GetMain_PlayerAreaID() const;
  int GetMain_PlayerQuestID() const;
  void ShowGemInfo();
  void ChatWithWorld();
  // Which stories the player wants to be warned of.
  void SelectWarningTag();
  void CopyClipboardAndNotice(const std::string& input);

  // ---- The parts behind this front.
  LobbyScreens& Screens() const;
  LobbyBlocker& Blocker() const;
  LobbyScenes& Scenes() const;
  LobbyDisplay& Display() const;
  LobbyRewards& Rewards() const;
  AfterRefresh& Refresh() const;

  // ---- What outlives it.
  // The first pass after its arrival takes the player back to where a battle was started.
  static inline bool isBackLobby = false;
  // The player's level before the latest refresh.
  static inline int tmpLastLevel = 1;
  // The player gained a level while there was no lobby.
  static inline bool isLevelUpAnimate = false;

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
  Ref<Object> questMapPanel;

  template <typename Part>
  Part& PartOf() const {
    return GetObject().GetOrAdd<Part>();
  }

  FIELDS(LobbyMode, Component, WidgetRoot, CanVisibleUIRoot, lobbyTopUI, lobbyCardBG,
         visibleBtnRoot, forceCloseWhenIntoQuest, navigateToggle, ProfileUI, UIInputRoot, webView,
         idleGameUI)
  OPERATIONS(LobbyMode, ReturnToLobby, ChangeLobbyDisplay, OpenMyProfile, ShowGemInfo,
             ChatWithWorld, SwitchUIVisible)
};
