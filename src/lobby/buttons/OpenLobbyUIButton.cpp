/*
 * Opens a lobby screen from a button, by bundle and asset name. TriggerGetGO() first has
 * CheckInput() check the names and resolve them into process_bundle and process_asset, then
 * informs a running tutorial and opens the screen. OpenKnightUI() does without those names and
 * chooses its screen by the player's profile.
 */
#include "lobby/buttons/OpenLobbyUIButton.h"

#include <algorithm>

#include "core/Ports.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "lobby/LobbyMode.h"
#include "lobby/ScreenName.h"
#include "lobby/buttons/TutorialButtonEvent.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(OpenLobbyUIButton);

namespace {

// What a running tutorial hears when that screen opens.
constexpr std::pair<std::string_view, const char*> kTutorialEvents[] = {
    {"QuestPanel", TutorialButtonEvent::UI_DAILY_QUEST},
    {"Character", TutorialButtonEvent::UI_CHARACTER},
    {"ShopPanel", TutorialButtonEvent::UI_SHOP},
    {"TaskPanel", TutorialButtonEvent::UI_Task},
};

void TellTutorial(std::string_view asset) {
  const CorePorts& ports = CorePorts::Current();
  if (!ports.inTutorial()) return;
  // Names have to match exactly; a screen that is not in the table opens without an event.
  auto event = std::find_if(std::begin(kTutorialEvents), std::end(kTutorialEvents),
                            [asset](const auto& entry) { return entry.first == asset; });
  if (event != std::end(kTutorialEvents)) ports.tellTutorial(event->second);
}

bool Refuse(const char* reason) {
  LogWarning(reason);
  return false;
}

}  // namespace

bool OpenLobbyUIButton::CheckInput() {
  if (!LobbyMode::IsInLobby()) return Refuse("Not in lobby.");
  // With both names missing the player gets a message; with only one missing there is just a
  // warning in the log.
  if (bundleName.empty() && uiName.empty()) {
    UIPopUp_::Open(Caption::Get("uipop_system"), Caption::Get("uipop_prefabDoesntExsist"), [] {});
    return false;
  }
  if (bundleName.empty()) return Refuse("Please assign bundle name.");
  if (uiName.empty()) return Refuse("Please assign UI name.");
  // Kept apart from the configured names, which stay as they are and are resolved anew at each
  // press.
  process_bundle = ResolveName(bundleName, Hash::IsLiteral);
  process_asset = ResolveName(uiName, Hash::IsLiteral);
  return true;
}

Object* OpenLobbyUIButton::TriggerGetGO(bool active) {
  if (!CheckInput()) return nullptr;
  // Has to follow CheckInput(), which has just filled process_asset; the table is searched for the
  // resolved name, not for uiName.
  TellTutorial(process_asset);
  // The player's team has a screen for each occasion.
  if (process_asset == "TeamPanel")
    return LobbyMode::instance->Screens().OpenByConfig("2_lobby_team", active);
  return LobbyMode::instance->Screens().OpenUI(process_bundle, process_asset, active, isRoot);
}

void OpenLobbyUIButton::Trigger() { TriggerGetGO(true); }

void OpenLobbyUIButton::OpenKnightUI() {
  if (!LobbyMode::IsInLobby()) return;
  LobbyMode& lobby = *LobbyMode::instance;
  const ScreenName guilds = ScreenName::ByKey("2_lobby_knightFree");
  Object* guildList = lobby.Screens().GetUI(guilds.bundle, guilds.asset);
  // An open list is left alone for a player without a guild and hidden for one who has a guild.
  const bool isListShown = guildList && guildList->IsActive();
  const auto& profile = ClientData::instance().myProfile;
  // A missing profile is treated like an empty knightUID: the player gets the list.
  if (profile && !profile->knightUID.empty()) {
    if (isListShown) guildList->SetActive(false);
    lobby.Screens().OpenByConfig("2_lobby_knightInfo", true);
  } else if (!isListShown) {
    lobby.Screens().OpenUI(guilds.bundle, guilds.asset, true);
  }
}
