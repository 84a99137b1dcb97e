// The stretches of the road from the first picture to the lobby that many tests walk.
#pragma once

#include "core/settings/ProjectConfig.h"
#include "model/ClientData.h"
#include "player/Player.h"

// Through the portal's question and the splash.
inline void GoToTitle(Player& player, const char* name = "Yun Hai") {
  player.WaitFor("portal_enter");
  player.Tap("name");
  player.Type(name);
  player.Tap("portal_enter");
}

// Past the start button and the treaty, as far as the size of the download.
inline void GoFromTitleToDownload(Player& player) {
  player.WaitFor("title_start", 40);
  player.Tap("title_start");
  player.WaitFor("treaty_ok");
  player.Tap("treaty_agree");
  player.Tap("treaty_ok");
  player.WaitFor("popup_ok", 20);
}

inline void GoToDownload(Player& player) {
  GoToTitle(player);
  GoFromTitleToDownload(player);
}

// From the size of the download into the lobby.
inline void GoToLobby(Player& player) {
  player.Tap("popup_ok");
  player.WaitFor("download_goOn", 60);
  player.Tap("download_goOn");
  player.WaitFor("lobby_setOut");
}

// Only then does a card stand in the hall, and a new day end the session.
inline void GoToLobbyPastTheTutorials(Player& player) {
  ClientData& account = ClientData::instance();
  account.SetFlag(ProjectConfig::TUTORIAL_FLAG_END);
  player.WaitUntil([&] { return account.HasFlag(ProjectConfig::TUTORIAL_FLAG_END); }, "flag");
  GoToLobby(player);
}
