/*
 * Shows a button for a url or a command and runs it on a click. A url takes precedence; the
 * command is used only while url is empty.
 */
#include "lobby/buttons/OpenWebviewButton.h"

#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/widgets/Label.h"
#include "lobby/LobbyMode.h"
#include "lobby/commands/CommandManager.h"
#include "masterdata/SerialDataInfo.h"
#include "startup/web/WebViewPage.h"

REGISTER_COMPONENT(OpenWebviewButton);

void OpenWebviewButton::enabled() {
  if (!webView && LobbyMode::instance) webView = LobbyMode::instance->webView;
  if (!webView || (url.empty() && !command)) return SetActive(false);
  if (!command) return;
  if (iconSprite) {
    SerialDataInfo::GetSprite(iconSprite.Get(), command->atlasName, command->iconName);
  }
  if (displayLabel) displayLabel->SetText(command->displayContent);
}

// The command has to be stored before the activation, because enabled() hides a button that has
// neither url nor command.
void OpenWebviewButton::Setup(CommandData newCommand) {
  command = std::move(newCommand);
  SetActive(true);
}

void OpenWebviewButton::ResolveUrl() {
  // "#news" makes "news" the title key and the configured value the url. The value replaces the
  // key, so later clicks use it directly.
  if (!url.starts_with('#')) return;
  titleKey = url.substr(1);
  url = ConfigStringData::GetInstance().GetConfig(titleKey);
}

void OpenWebviewButton::OnClk() {
  ResolveUrl();
  std::string address;
  if (MiscUtilities::IsWebviewURL(url, address)) {
    if (titleKey.empty()) titleKey = "x_webview_title";
    webView->OpenWebview(Caption::Get(titleKey), address);
  } else if (!url.empty()) {
    CommandManager::Execute(url);
  } else if (command) {
    CommandManager::Execute(*command);
  }
}
