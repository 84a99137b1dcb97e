/*
 * Handles what players do with their account and downloads at the title: taking an account over,
 * logging out of the portal, opening its member page and clearing the cache. Taking over, logging
 * out and clearing enter the title afresh when they succeed. After a failure the player stays,
 * with a message where there is one. Callbacks that need the title hold a Ref and check it, since
 * the scene may have gone meanwhile.
 */
#include <filesystem>

#include "core/files/AssetBundleManager.h"
#include "core/files/DownloadImgManager.h"
#include "core/scenes/MySceneManager.h"
#include "core/texts/Caption.h"
#include "engine/packages/PackageCache.h"
#include "model/ClientData.h"
#include "startup/TakeOver.h"
#include "startup/TitleMode.h"
#include "startup/portal/PlatformSDKManager.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopUpDoubleInput.h"
#include "ui/framework/screens/UIPopUpInput.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

namespace {

void ToTitle() { MySceneManager::SwitchScene(MySceneManager::Type::TITLE); }

}  // namespace

// ---- Taking an account over from another device

Routine TitleMode::TakeAccountOver() {
  using Result = TakeOver::Result;
  // Signing in is held back while the account may change.
  CanLoginNow(false);
  const Result result = co_await TakeOver::Run(InputBox, DoubleInputBox);
  // Only for PortalFailed, since TakeOver already logs the portal out when the server refuses the
  // code.
  if (result.end == Result::PortalFailed) PlatformSDKManager::Logout({});
  // A static flag, so it outlasts the switch to the new title below.
  if (result.end == Result::Done) isFirstTime = true;
  if (result.end != Result::Declined) co_await Inform(Caption::Get("uipop_system"), result.message);
  if (result.end == Result::Done) co_return ToTitle();
  // Reached after a failure or a refusal to go on; the sign-in is retried only if the title had
  // finished making ready.
  if (isPreparseStartFinished) RetryLogin();
}

// ---- The portal's account

void TitleMode::ToastUnlessEmpty(const std::string& message) {
  if (MsgNoReply && !message.empty()) MsgNoReply->QuickMsg(message);
}

void TitleMode::SDK_LogoutAccount() {
  if (!PlatformSDKManager::CanLogout()) {
    return ToastUnlessEmpty(Caption::Get("0_title_logout_failed_noBindAccount"));
  }
  CanLoginNow(false);
  PlatformSDKManager::Logout([self = Ref(this)](std::string error) {
    if (!self) return;
    if (error.empty()) return self->SDK_LogoutAccountCB();
    self->ToastUnlessEmpty(error);
    // The player is still at this title, where the sign-in was held back above, so it has to be
    // taken up again.
    self->RetryLogin();
  });
}

void TitleMode::SDK_LogoutAccountCB() {
  // Done before the switch, so that the next title doesn't start from the old values.
  ClientData::instance().UpdateLocalDataCache("", "", "");
  ToTitle();
}

void TitleMode::SDK_OpenMemberCenterPage() {
  PlatformSDKManager::OpenMemberCenterPage([self = Ref(this)](std::string error) {
    if (self) self->ToastUnlessEmpty(error);
  });
}

// ---- The downloads on this device

void TitleMode::ClearCache() {
  UIPopUp_::Open(
      Caption::Get("uipop_system"), Caption::Get("ClearCache_Ask"),
      [self = Ref(this)] {
        if (self) self->ClearCacheYes();
      },
      [] {});
}

void TitleMode::ClearCacheYes() {
  // Loaded packages are released before the cache they came from is cleared.
  AssetBundles::AssetBundleManager::UnloadAllAssetBundle();
  FinishClearCache(PackageCache::Clear());
}

void TitleMode::FinishClearCache(bool isCleared) {
  // Given an error_code, these filesystem calls report a failure through it instead of throwing.
  std::error_code problem;
  std::string banners = DownloadImgManager::bannerDirectory();
  if (!banners.empty() && std::filesystem::exists(banners, problem)) {
    std::filesystem::remove_all(banners, problem);
    // The banner directory was removed along with its contents, so it is made again, empty.
    std::filesystem::create_directories(banners, problem);
  }
  std::string system = Caption::Get("uipop_system");
  if (!isCleared || problem)
    return UIPopUp_::Open(system, Caption::Get("ClearCache_Failed"), [] {});
  // The title is entered anew only after the player closes this dialog; after a failure the
  // current one stays.
  UIPopUp_::Open(system, Caption::Get("ClearCache_Success"), ToTitle);
}
