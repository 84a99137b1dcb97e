#include <algorithm>
#include <filesystem>

#include "core/files/AssetBundleManager.h"
#include "core/files/DownloadImgManager.h"
#include "core/scenes/MySceneManager.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/packages/PackageCache.h"
#include "engine/widgets/InputField.h"
#include "model/ClientData.h"
#include "net/APIData.h"
#include "net/ServerAPI.h"
#include "startup/TitleMode.h"
#include "startup/portal/PlatformSDKManager.h"
#include "ui/framework/screens/UIPopUpDoubleInput.h"
#include "ui/framework/screens/UIPopUpInput.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

namespace {

void ToTitle() { MySceneManager::SwitchScene(MySceneManager::Type::TITLE); }

int ConfigOr(const char* key, int fallback) {
  int value = ConfigIntData::GetInstance().GetConfig(key);
  return ConfigIntData::IsValidConfig(value) ? value : fallback;
}

// What the player reads of a reply to a transfer; empty when it succeeded.
std::string TransferProblem(const ServerResponseObject& response, const APIData::Response& reply,
                            bool isReadable) {
  std::string operation = Caption::Get("0_title_useTransferID");
  if (response.HasNoReply()) return operation + Caption::Get("error_connect");
  if (response.Result.empty()) return operation + Caption::Get("error_resultEmpty");
  std::string failed = Caption::Get("0_title_useTransferID_resultFailed");
  if (!isReadable) return failed;
  return reply.errorCode < 0 ? failed + "\n" + reply.result : "";
}

}  // namespace

// ---- Taking an account over from another device

void TitleMode::TransferAccount() {
  CanLoginNow(false);
  ToTransferAccount();
}

void TitleMode::ToTransferAccount() {
  constexpr int kLength = 12;
  int idLimit = ConfigOr("0_title_transferIDSize", kLength);
  std::string title = Caption::Get("2_lobby_system_TransferIDUsing");
  std::string message = Caption::Get("0_title_useTransferID_msg", std::to_string(idLimit));
  std::string idHint = Caption::Get("0_title_useTransferID_defaultHint");
  auto cancel = [self = Ref(this)] {
    if (self) self->RetryLogin();
  };
  if (ConfigIntData::GetInstance().GetConfig("0_title_transferPasswordNeeded") != 1) {
    UIPopUpInputData id(idHint, "", idLimit, TextValidation::Alphanumeric);
    auto confirm = [self = Ref(this)](const std::string& text) {
      if (self) self->TransferAccountYes(text, nullptr);
    };
    return InputBox->Msg(title, message, confirm, cancel, &id);
  }
  int limit = ConfigOr("0_title_transferPasswordSize", kLength);
  int least = std::clamp(ConfigOr("0_title_transferPasswordLeastSize", 0), 0, limit);
  UIPopUpDoubleInputData id(idHint, "", idLimit, TextValidation::Alphanumeric, false,
                            Caption::Get("0_title_useTransfer_ID_title"));
  UIPopUpDoubleInputData password(Caption::Get("0_title_useTransferPassword_defaultHint"), "",
                                  limit, TextValidation::Alphanumeric, false,
                                  Caption::Get("0_title_useTransfer_Password_title"), 2, least);
  auto confirm = [self = Ref(this)](const std::string& first, const std::string& second) {
    if (self) self->TransferAccountYes(first, &second);
  };
  DoubleInputBox->Msg(title, message, confirm, cancel, id, password);
}

void TitleMode::TransferAccountYes(const std::string& transferID, const std::string* password) {
  const char* missing = transferID.empty() ? "0_title_useTransferID_hint_value_empty"
                        : password && password->empty()
                            ? "0_title_useTransferPassword_hint_value_empty"
                            : nullptr;
  if (!missing) return HandleTakeOver(transferID, password);
  auto again = [self = Ref(this)] {
    if (self) self->ToTransferAccount();
  };
  auto leave = [self = Ref(this)] {
    if (self) self->TransferAccountNo();
  };
  UIPopUp_::Open(Caption::Get("2_lobby_system_TransferIDUsing"), Caption::Get(missing), again,
                 leave);
}

void TitleMode::HandleTakeOver(const std::string& transferID, const std::string* password) {
  if (!PlatformSDKManager::CanTakeOver()) return UseTransferID(transferID, password);
  auto kept = password ? std::make_shared<std::string>(*password) : nullptr;
  ServerAPI::CheckTransferStatus(
      transferID, password ? *password : "",
      [self = Ref(this), transferID, kept](ServerResponseObject& response) {
        if (self) self->CheckTransferStatusCB(response, transferID, kept);
      });
}

void TitleMode::CheckTransferStatusCB(const ServerResponseObject& response,
                                      const std::string& transferID,
                                      std::shared_ptr<std::string> password) {
  APIData::Response reply;
  bool isReadable = ReadJson(response.Result, reply);
  std::string problem = TransferProblem(response, reply, isReadable);
  if (!problem.empty()) return ShowSystemDialog(problem, &TitleMode::RetryLogin);
  PlatformSDKManager::OpenTakeoverPage([self = Ref(this), transferID, password](std::string error) {
    if (!self) return;
    if (error.empty()) return self->UseTransferID(transferID, password.get());
    PlatformSDKManager::Logout({});
    self->ShowSystemDialog(error, &TitleMode::TransferAccountNo);
  });
}

void TitleMode::UseTransferID(const std::string& transferID, const std::string* password) {
  ServerAPI::UseTransferID(transferID, nullptr, password ? *password : "",
                           [self = Ref(this)](ServerResponseObject& response) {
                             if (self) self->StartRoutine(self->UseTransferIDCB(response));
                           });
}

Routine TitleMode::UseTransferIDCB(ServerResponseObject response) {
  APIData::UseTransferResult reply;
  // A success that names no account would only make the device forget its own.
  bool isReadable =
      ReadJson(response.Result, reply) && (reply.errorCode < 0 || !reply.seqID.empty());
  std::string problem = TransferProblem(response, reply, isReadable);
  if (!problem.empty()) {
    if (PlatformSDKManager::CanTakeOver()) PlatformSDKManager::Logout({});
    co_return ShowSystemDialog(problem, &TitleMode::RetryLogin);
  }
  co_await KeepIdentity(reply.seqID, reply.publicID, PlatformSDKManager::GetGameAccount());
  isFirstTime = true;
  UIPopUp_::Open(Caption::Get("uipop_system"), Caption::Get("0_title_useTransferID_resultSuccess"),
                 ToTitle);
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
    self->RetryLogin();
  });
}

void TitleMode::SDK_LogoutAccountCB() {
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
  AssetBundles::AssetBundleManager::UnloadAllAssetBundle();
  FinishClearCache(PackageCache::Clear());
}

void TitleMode::FinishClearCache(bool isCleared) {
  std::error_code problem;
  std::string banners = DownloadImgManager::bannerDirectory();
  if (!banners.empty() && std::filesystem::exists(banners, problem)) {
    std::filesystem::remove_all(banners, problem);
    std::filesystem::create_directories(banners, problem);
  }
  std::string system = Caption::Get("uipop_system");
  if (!isCleared || problem)
    return UIPopUp_::Open(system, Caption::Get("ClearCache_Failed"), [] {});
  UIPopUp_::Open(system, Caption::Get("ClearCache_Success"), ToTitle);
}
