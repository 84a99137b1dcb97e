/*
 * Forwards each static call to the component that was created last, and drops it while there is
 * none. Messages pile up in the one label until they are cleared, and each one brings the panel
 * back up.
 */
#include "devtools/logs/LogSystem.h"

#include "engine/objects/Object.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"

REGISTER_COMPONENT(LogSystem);

void LogSystem::Msg(const std::string& message) {
  if (loggerUI) loggerUI->LogMsg(message);
}
void LogSystem::Open() {
  if (loggerUI) loggerUI->OpenUI();
}
void LogSystem::Close() {
  if (loggerUI) loggerUI->CloseUI();
}
void LogSystem::Clear() {
  if (loggerUI) loggerUI->ClearMsg();
}

void LogSystem::LogMsg(const std::string& message) {
  if (!logLabel) return;
  // A break anywhere in the message counts, even at its end; without one a space sets it off.
  const bool hasBreak = message.find('\n') != message.npos;
  logLabel->SetText(logLabel->Text() + (hasBreak ? "" : " ") + message);
  OpenUI();
}

void LogSystem::OpenUI() {
  SetActive(true);
  SetShown(uiRoot, true);
}

void LogSystem::CloseUI() { SetShown(uiRoot, false); }

void LogSystem::ClearMsg() { SetText(logLabel, ""); }
