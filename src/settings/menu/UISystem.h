// The settings menu, the same in the lobby, over a story and in the battle in turns. Volumes,
// language and switches are components inside it, which the title's panel has as well; this one
// decides which buttons are offered and does what they say. What they do with the account stands
// in AccountActions.cpp. Any of the widgets may be missing.
#pragma once

#include <string>
#include <vector>

#include "ui/framework/screens/UIViewFlow.h"

class PowerSavingSwitch;
class SwitchGOButton;
class Toggle;
struct Outcome;

class UISystem : public UIViewFlow {
 public:
  // The first one that was shown, while its scene lasts.
  static UISystem* GetInstance() { return instance.Get(); }

  // Quality level and frame rate, by the stored power-saving mode.
  static void ApplyQualityLevel();
  // The menu shows the mode with which the title began.
  static void CachePowerSavingSetting();
  // Brings the button to that state; it may be null.
  static void RefreshMODEUI(SwitchGOButton* button, bool isOn);
  // Also out of a battle that stands still.
  static void RestartAtTitle();

  void Close() override;

  // ---- Other features.
  void OpenAnnouncement();
  void ContactUs();
  void UpdateApp();

  // ---- The account.
  void GetTransferID() { StartRoutine(IssueCode()); }
  void UseTransferID() { StartRoutine(TakeAccountOver()); }
  void UseCoupon() { StartRoutine(RedeemCoupon()); }
  void ChangeEventName() { StartRoutine(RenameInStories()); }
  void SwitchDisplayMainCharWipe() { StartRoutine(SendInsetPortrait()); }
  void SDK_BindAccount();
  static bool CanBindAccountBtn();

  void enabled() override;

 private:
  void HideSubPanels();
  void ShowAccountButtons();
  void ShowInsetPortrait();
  void ProvideDialogs();

  Routine IssueCode();
  Routine ProtectCode(std::string password);
  void CopyCode();
  Routine TakeAccountOver();
  Routine RedeemCoupon();
  Routine RenameInStories();
  Routine SendInsetPortrait();
  void CloseIfLost(const Outcome& outcome);

  static inline Ref<UISystem> instance;
  static inline bool cachePowerSaving = false;

  Ref<PowerSavingSwitch> powerSaving;
  Ref<Toggle> mainCharWipeToggle;
  Ref<Object> transferBtn_get, transferBtn_use, bindAccountBtn, memberCenterBtn, updateAppBtn,
      CheckResource, notificationNotSupportedHint;
  // Buttons that lead into the lobby; hidden in a battle and over a story.
  std::vector<Ref<Object>> lobbyOnly;
  // Hidden whenever the menu opens or closes.
  std::vector<Ref<Object>> closeAtChangePageOrClose;
  std::vector<Ref<SwitchGOButton>> closeAtChangePageOrClose_goBtn;
  // Laid out anew once it is known what is offered.
  std::vector<Ref<Object>> btnGrid, tableList;

  std::string myTransferID;

  FIELDS(UISystem, UIViewFlow, powerSaving, mainCharWipeToggle, transferBtn_get, transferBtn_use,
         bindAccountBtn, memberCenterBtn, updateAppBtn, CheckResource, notificationNotSupportedHint,
         lobbyOnly, closeAtChangePageOrClose, closeAtChangePageOrClose_goBtn, btnGrid, tableList)
  OPERATIONS(UISystem, OpenAnnouncement, ContactUs, UpdateApp, GetTransferID, UseTransferID,
             UseCoupon, ChangeEventName, SwitchDisplayMainCharWipe, SDK_BindAccount)
};
