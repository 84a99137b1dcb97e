/*
 * Takes the player from typing a transfer code to an account stored on this device. Run() collects
 * the code, and where the platform can take over, first has the server check it and then the
 * portal agree. Use() finally redeems the code and stores the identity. Called() turns the
 * callbacks of dialogs and portal into waits, and each way out becomes a Result whose message the
 * caller shows.
 */
#include "startup/TakeOver.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <optional>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/loop/Called.h"
#include "net/SignInAPI.h"
#include "startup/TitleMode.h"
#include "startup/portal/PlatformSDKManager.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopUpDoubleInput.h"

namespace {
using TakeOver::Result;

// Serves as the length limit for both code and password when the configuration has no valid value.
constexpr int kUsualLength = 12;
constexpr Asking kTransfer{
    .captions = {"0_title_useTransferID", "0_title_useTransferID_resultFailed"},
    .showsFailure = false};

struct Code {
  std::string transferID, password;
};

int ConfigOr(const char* key, int fallback) {
  const int value = ConfigIntData::GetInstance().GetConfig(key);
  return ConfigIntData::IsValidConfig(value) ? value : fallback;
}

std::string Title() { return Caption::Get("2_lobby_system_TransferIDUsing"); }

UIPopUpDoubleInputData Titled(const UIPopUpInputData& rules, std::string title) {
  UIPopUpDoubleInputData titled;
  // Only the shared base part is copied; the fields that the double dialog adds keep their
  // defaults, apart from the title set below.
  static_cast<UIPopUpInputData&>(titled) = rules;
  titled.InputTitle = std::move(title);
  return titled;
}

RoutineOf<std::optional<Code>> AskOnce(Ref<UIPopUpInput> oneField,
                                       Ref<UIPopUpDoubleInput> twoFields) {
  const int limit = ConfigOr("0_title_transferIDSize", kUsualLength);
  const std::string message = Caption::Get("0_title_useTransferID_msg", std::to_string(limit));
  const UIPopUpInputData rules(Caption::Get("0_title_useTransferID_defaultHint"), "", limit,
                               TextValidation::Alphanumeric);
  // Stays empty when the dialog ends through done alone, which is how AskForCode() recognises that
  // the player gave up. It is shared because the dialog's callback writes to it.
  const auto typed = std::make_shared<std::optional<Code>>();
  co_await Called([&](std::function<void()> done) {
    // The password may be left out, so the same callback fits both dialogs. The value is stored
    // before done() lets the routine go on and read it.
    const auto take = [typed, done](const std::string& code, const std::string& password = {}) {
      *typed = Code{code, password};
      done();
    };
    if (!TakeOver::NeedsPassword()) return oneField->Msg(Title(), message, take, done, &rules);
    twoFields->Msg(
        Title(), message, take, done, Titled(rules, Caption::Get("0_title_useTransfer_ID_title")),
        Titled(TakeOver::PasswordRules(), Caption::Get("0_title_useTransfer_Password_title")));
  });
  co_return *typed;
}

// Until nothing is missing, or the player gives up.
RoutineOf<std::optional<Code>> AskForCode(Ref<UIPopUpInput> oneField,
                                          Ref<UIPopUpDoubleInput> twoFields) {
  while (true) {
    const std::optional<Code> code = co_await AskOnce(oneField, twoFields);
    if (!code) co_return code;
    const bool lacksPassword = TakeOver::NeedsPassword() && code->password.empty();
    if (!code->transferID.empty() && !lacksPassword) co_return code;
    // If both fields are empty, only the missing code is mentioned. Confirming asks again;
    // declining counts as giving up.
    const std::string missing = code->transferID.empty()
                                    ? Caption::Get("0_title_useTransferID_hint_value_empty")
                                    : Caption::Get("0_title_useTransferPassword_hint_value_empty");
    if (!co_await Confirm(Title(), missing)) co_return std::nullopt;
  }
}

// Empty when the portal agrees.
RoutineOf<std::string> AskPortal() {
  const auto error = std::make_shared<std::string>();
  const bool hasAnswered = co_await Called([&](std::function<void()> done) {
    PlatformSDKManager::OpenTakeoverPage([error, done](std::string text) {
      *error = std::move(text);
      done();
    });
  });
  // An empty text means agreement, so a missing answer must be given a text of its own.
  co_return hasAnswered ? *error : Caption::Get("0_title_useTransferID_resultFailed");
}

RoutineOf<Result> Use(Code code) {
  const auto answer = co_await AskFor<APIData::UseTransferResult>(
      kTransfer, ServerAPI::UseTransferID, code.transferID, nullptr, code.password);
  if (answer.isDropped) co_return Result{};
  // A success that names no account would only make the device forget its own.
  if (!answer || answer->seqID.empty()) {
    // Where the platform can take over, the portal has already agreed by now, so a refusal from
    // the game server logs it out again.
    if (PlatformSDKManager::CanTakeOver()) PlatformSDKManager::Logout({});
    co_return Result{Result::Refused, answer.Explain(kTransfer.captions)};
  }
  // Waited for, so that Done is not reported before the identity is kept.
  co_await TitleMode::KeepIdentity(answer->seqID, answer->publicID,
                                   PlatformSDKManager::GetGameAccount());
  co_return Result{Result::Done, Caption::Get("0_title_useTransferID_resultSuccess")};
}
}  // namespace

bool TakeOver::NeedsPassword() {
  return ConfigIntData::GetInstance().GetConfig("0_title_transferPasswordNeeded") == 1;
}

UIPopUpInputData TakeOver::PasswordRules() {
  UIPopUpInputData rules(Caption::Get("0_title_useTransferPassword_defaultHint"), "",
                         ConfigOr("0_title_transferPasswordSize", kUsualLength),
                         TextValidation::Alphanumeric);
  // Keeps the least length between 0 and the limit, as a higher one could never be met. With a
  // limit of 12, a configured 20 becomes 12 and -3 becomes 0.
  rules.least =
      std::max(std::min(ConfigOr("0_title_transferPasswordLeastSize", 0), rules.limit), 0);
  return rules;
}

RoutineOf<Result> TakeOver::Run(Ref<UIPopUpInput> oneField, Ref<UIPopUpDoubleInput> twoFields) {
  const std::optional<Code> code = co_await AskForCode(oneField, twoFields);
  if (!code) co_return Result{};
  if (PlatformSDKManager::CanTakeOver()) {
    // The server is asked before the portal, so a code it rejects never opens the portal's page.
    const auto status = co_await AskFor<APIData::Response>(
        kTransfer, ServerAPI::CheckTransferStatus, code->transferID, code->password);
    // A dropped request ends as Declined without a message, so the title shows no dialog for it.
    if (status.isDropped) co_return Result{};
    if (!status) co_return Result{Result::CheckFailed, status.Explain(kTransfer.captions)};
    const std::string error = co_await AskPortal();
    if (!error.empty()) co_return Result{Result::PortalFailed, error};
  }
  co_return co_await Use(*code);
}
