// The title: makes everything ready for signing in, one step after the other, then signs the player
// in when the start button is pressed. Its steps stand in TitleStart.cpp, the sign-in in
// TitleSignIn.cpp, and what else players do with their account there in TitleAccount.cpp.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/objects/ComponentType.h"

class Arrangement;
class Button;
class Label;
class SwitchGOButton;
class UIPopUpDoubleInput;
class UIPopUpInput;
class UIPopUpNoReply;
class UIPopUpOptions;
class UIPopUp_;
class UserTreatyPanel;
class WebViewPage;

struct ServerResponseObject;
struct UserInfo;

class TitleMode : public Component {
 public:
  // Makes what sounds in every scene, at the player's volumes, and saves power if they wish.
  static void InitializeSystemSetting();

  static inline Ref<TitleMode> instance;
  // The next title keeps the account's record.
  static inline bool isFirstTime = true;
  static inline bool isLoadingClientData = true;

  // ---- Making ready.
  bool IsCurrectVersion();
  static void ForceUpdateApplication();
  void ClickUpdateApp() { ForceUpdateApplication(); }
  void RetryDownloadClientInfo();
  void RetryDownloadMasterData();
  void TitleCV();
  void OpenAnnouncement();
  // Both tell the title's menu which buttons it may show.
  bool isMasterDataDownloadFinished = false;
  bool isPreparseStartFinished = false;

  // ---- Signing in.
  void StartGame();
  void RetryLogin();
  void CanLoginNow(bool can);
  // When the fade that follows a sign-in has ended.
  void ToNextScene();

  // ---- The account.
  // Goes on once the device has stored who the player is, and asks for room until then.
  static Routine KeepIdentity(std::string seqID, std::string publicID, std::string deviceID);
  void TransferAccount() { StartRoutine(TakeAccountOver()); }
  void SDK_LogoutAccount();
  void SDK_OpenMemberCenterPage();
  void ClearCache();

  Ref<WebViewPage> webViewPage;

  void created() override;
  void enabled() override;

 private:
  // ---- TitleStart.cpp
  Routine EnterTitle();
  // From the configuration on: every new try begins here, as any address may have been wrong.
  Routine Connect();
  void TryAgain() { StartRoutine(Connect()); }
  Routine LoadConfig();
  void ResetInfo();
  void GetLocalUserDataCache();
  void UpdateUI();
  void DownloadClientInfoCB(const ServerResponseObject& response);
  Routine DownloadMasterData();
  void TellOfMissingTables();
  Routine PreparePortal(std::shared_ptr<std::string> error);
  void ShowAnnouncementOnceADay();
  void SetMessage(const std::string& captionID);
  // A dialog of the title: its button calls `then`, while the title still stands.
  void ShowSystemDialog(const std::string& message, void (TitleMode::*then)());

  // ---- TitleSignIn.cpp
  Routine OpenPortalAndLogin();
  Routine CheckUserTreaty();
  void Login();
  Routine TakeLogin(ServerResponseObject response);
  Routine CreateAvatar();
  void LoginCB_ToNextScene();

  // ---- TitleAccount.cpp
  Routine TakeAccountOver();
  void SDK_LogoutAccountCB();
  void ClearCacheYes();
  void FinishClearCache(bool isCleared);
  void ToastUnlessEmpty(const std::string& message);

  Ref<Object> UI, FadeOutGO, FadeInGO, titleCV, StartButton, announcementObject;
  Ref<SwitchGOButton> firstTime_systemSetting;
  Ref<UIPopUp_> MsgBox;
  Ref<UIPopUpInput> InputBox;
  Ref<UIPopUpDoubleInput> DoubleInputBox;
  Ref<UIPopUpNoReply> MsgNoReply;
  Ref<UIPopUpOptions> OptionBox;
  Ref<Label> UILabelMessage, PublicID, VersionInfo;
  std::string CopyrightInfo;
  Ref<Arrangement> buttonGrid;
  Ref<Button> menuButton, announcementButton;
  Ref<UserTreatyPanel> UserTreatyUI;

  void SwitchButton(const Ref<Button>& button, bool shown);

  FIELDS(TitleMode, Component, UI, FadeOutGO, FadeInGO, titleCV, StartButton, announcementObject,
         firstTime_systemSetting, MsgBox, InputBox, DoubleInputBox, MsgNoReply, UILabelMessage,
         PublicID, VersionInfo, CopyrightInfo, buttonGrid, menuButton, announcementButton,
         UserTreatyUI, OptionBox, webViewPage)
  OPERATIONS(TitleMode, StartGame, CanLoginNow, ToNextScene, ClickUpdateApp, TitleCV,
             OpenAnnouncement, TransferAccount, SDK_LogoutAccount, SDK_OpenMemberCenterPage,
             ClearCache)
};
