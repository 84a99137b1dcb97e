// What the core services ask of the folders above them. Until someone fills it in (see Port.h),
// each question has the answer of a client that has not reached its server yet.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "core/Port.h"
#include "engine/loop/Routine.h"
#include "engine/values/Clock.h"
#include "engine/values/DateTime.h"

struct CorePorts {
  static CorePorts& Current();

  // ---- The game server.
  // The server's time, in the device's time zone.
  std::function<DateTime()> serverTime = Clock::Now;
  // Asks for the digest of the master-data archive. `digest` stays empty when the request failed.
  std::function<Routine(std::shared_ptr<std::optional<std::string>> digest)> requestArchiveDigest =
      [](auto) -> Routine { co_return; };
  // Whether the server has told its addresses and version yet, and the domain of the content server
  // among them.
  std::function<bool()> hasClientInfo = [] { return false; };
  std::function<std::string()> contentDomain = [] { return std::string(); };

  // ---- Where a domain lookup sends the client for its configuration; none when there was none.
  struct ConfigPlace {
    std::string configPath, configSuffix, area;
  };
  std::function<std::optional<ConfigPlace>()> configPlace = [] {
    return std::optional<ConfigPlace>();
  };

  // ---- The account.
  // 1 while nobody has signed in.
  std::function<int()> playerLevel = [] { return 1; };

  // ---- The master data.
  // Whether its tables have been filled once, captions among them.
  std::function<bool()> isMasterDataSetup = [] { return false; };

  // ---- Changing the scene.
  std::function<void()> stopVoice = Unfilled{"stopVoice"};
  // The cover that hides a scene while it loads.
  std::function<void()> openSceneCover = Unfilled{"openSceneCover"};
  std::function<void()> closeSceneCover = Unfilled{"closeSceneCover"};
  std::function<void()> resetBusyOverlay = Unfilled{"resetBusyOverlay"};
  // The figures that were made ready for the next battle.
  std::function<void()> dropPreparedFigures = Unfilled{"dropPreparedFigures"};

  // ---- The lobby, while its scene is there.
  std::function<bool()> hasLobby = [] { return false; };
  // Turns its screen black over that time, then calls back.
  std::function<void(float seconds, std::function<void()> end)> blackenLobby =
      [](float, std::function<void()> end) { end(); };
  std::function<void()> backToLobby = Unfilled{"backToLobby"};
  std::function<void()> closeLobbyScreens = Unfilled{"closeLobbyScreens"};
  // The next time it is entered counts as the first.
  std::function<void()> greetAgain = Unfilled{"greetAgain"};

  // ---- Dialogs and tutorials.
  // A question by the ids of its captions. While no dialog can be shown it counts as declined.
  std::function<void(std::string title, std::string message, std::function<void()> confirm)> ask =
      Unfilled{"ask"};
  std::function<bool()> inTutorial = [] { return false; };
  std::function<void(std::string eventName)> tellTutorial = [](std::string) {};

  // ---- What texts and addresses say of the player.
  struct Player {
    std::string UID, publicID;
    // Empty until the avatar has been made.
    std::string name;
    bool isMale = false;
  };
  std::function<std::optional<Player>()> player = [] { return std::optional<Player>(); };
  // The name by which stories call the player, and those that the player gave to others.
  std::function<std::string()> eventName = [] { return std::string(); };
  std::function<std::string(std::string key)> nickName = [](std::string) { return std::string(); };
  // What is being entered while the avatar is made; none at other times.
  std::function<std::optional<std::string>()> enteredName = [] {
    return std::optional<std::string>();
  };
  // The id of the account that is kept on this device.
  std::function<std::optional<std::string>()> deviceID = [] {
    return std::optional<std::string>();
  };
  // "1.2.3"
  std::function<std::string()> gameServerVersion = [] { return std::string(); };

  // ---- What texts and icons say of the master data; none for an id that it lacks.
  using Name = std::optional<std::string>;
  std::function<Name(int areaID)> areaName = [](int) { return Name(); };
  std::function<Name(int areaID, int questID)> questName = [](int, int) { return Name(); };
  std::function<Name(int cardID)> cardName = [](int) { return Name(); };
  std::function<Name(int cardID)> cardTitle = [](int) { return Name(); };
  std::function<Name(int itemID)> itemName = [](int) { return Name(); };
  struct Icon {
    std::string atlas, name;
  };
  std::function<std::optional<Icon>(int itemID)> itemIcon = [](int) {
    return std::optional<Icon>();
  };
};
