#include "startup/platform/Reply.h"

#include "engine/values/Json.h"
#include "startup/platform/Localizer.h"

namespace VuzevaZovazidu::SDK {

Failure Failure::NoReply() {
  return Failure(Localizer::GetLocalizedString("Service temporarily unavailable"));
}

std::string ForLog(const std::exception& failure) {
  return dynamic_cast<const UnreadableReply*>(&failure) ? "(a reply that cannot be read)"
                                                        : failure.what();
}

bool ShowErrorResponseMsgBox(const std::string& errorJson, MsgBox::callback ok) {
  const Json error = Json::Parse(errorJson)["error"];
  if (!error.IsObject()) return false;
  auto translated = [&](const char* member) {
    const std::string key = error[member].ToText();
    return Localizer::GetLocalizedString(key.empty() ? "OperationFailed" : key);
  };
  MsgBox::ShowMsg(translated("code"), translated("message"), std::move(ok));
  return true;
}

void ShowFailure(std::string_view captionKey, const std::string& message, MsgBox::callback ok) {
  if (ShowErrorResponseMsgBox(message, ok)) return;
  MsgBox::ShowMsg(Localizer::GetLocalizedString(captionKey), message, std::move(ok));
}

}  // namespace VuzevaZovazidu::SDK
