/*
 * Gives a screen's help and information buttons their pages and enables or disables them. Setup()
 * only stores the flag and the tag; created() then applies them, so a later Setup() reaches
 * neither button.
 */
#include "lobby/buttons/HelpAndInfoSystem.h"

#include "core/settings/ConfigStringData.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/widgets/Button.h"
#include "lobby/HelpPages.h"
#include "lobby/buttons/OpenWebviewButton.h"

REGISTER_COMPONENT(HelpAndInfoSystem);
REGISTER_INTERFACE(HelpPage);
REGISTER_INTERFACE(HelpPageTrigger);

void HelpAndInfoSystem::Setup(const std::string& newHelpFlag, const std::string& newInfoTag) {
  if (!newHelpFlag.empty()) helpFlag = newHelpFlag;
  if (!newInfoTag.empty()) infoTag = newInfoTag;
}

void HelpAndInfoSystem::created() {
  if (HelpPageTrigger* help = helpButton.Get()) {
    help->SetFlag(helpFlag);
    // The trigger is held as an interface, so it is cast to Component to reach the Button beside
    // it.
    if (!_helpButton) _helpButton = dynamic_cast<Component&>(*help).GetComponent<Button>();
    if (_helpButton) _helpButton->SetStateCustom(!helpFlag.empty());
  }
  if (infoButton) {
    infoButton->url = GetHelperURL(infoTag);
    if (!_infoButton) _infoButton = infoButton->GetComponent<Button>();
    if (_infoButton) _infoButton->SetStateCustom(!infoTag.empty());
  }
}

std::string HelpAndInfoSystem::GetHelperURL(const std::string& tag) {
  // "#rates" becomes the configured base, the joining text that CheckPrepos() gives for it, and
  // "tag=rates".
  if (!tag.starts_with('#')) return tag;
  const std::string base = ConfigStringData::GetInstance().GetConfig("2_lobby_helpURL");
  return base + std::string(MiscUtilities::CheckPrepos(base)) + "tag=" + tag.substr(1);
}
