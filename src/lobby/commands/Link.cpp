/*
 * Sorts a link by its form: what MiscUtilities takes for a web address opens in the lobby's web
 * view, and any other text that is not empty runs as a navigation command.
 */
#include "lobby/commands/Link.h"

#include "core/Ports.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/ReplaceAll.h"
#include "core/utilities/MiscUtilities.h"
#include "lobby/LobbyMode.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "startup/web/WebViewPage.h"

void Link::Follow(const std::string& link) {
  std::string address;
  if (MiscUtilities::IsWebviewURL(link, address)) {
    // The address may name the CDN keyword in place of a domain, and the domain is asked for only
    // when the link is followed.
    const auto& domain = CorePorts::Current().contentDomain;
    LobbyMode::instance->webView->OpenWebview(
        {}, ReplaceAll(address, ProjectConfig::KeyWord::CDN, domain()));
  } else if (!link.empty()) {
    CommandManager::Execute(link);
  }
}

bool Link::IsWebPage(const std::string& link) {
  std::string address;
  return MiscUtilities::IsWebviewURL(link, address);
}

bool Link::LeadsSomewhere(const std::string& link) {
  if (link.empty()) return false;
  CommandData command;
  // A web page needs no parsing. Other text must read as a command first, so malformed JSON gives
  // false.
  return IsWebPage(link) || (ReadJson(link, command) && CommandManager::HasScreen(command));
}
