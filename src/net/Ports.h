// What the requests to the game server need of the screens above them. Whoever answers fills it in
// (see core/Port.h); until then messages go to the log and no scene changes.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/Port.h"
#include "engine/values/Json.h"
#include "engine/values/OrderedMap.h"

// Where the player is sent; numbered as the scenes are.
enum class GoScene { Title = 1, Lobby = 4, Start = 201 };

struct NetPorts {
  NetPorts();
  static NetPorts& Current();

  // ---- Dialogs and scenes.
  // A dialog with one button. `closed` is called when it closes, or at once where none can be
  // shown.
  std::function<void(const std::string& title, const std::string& message,
                     std::function<void()> closed)>
      showMessage;
  std::function<void(GoScene scene)> switchScene;
  // The scene that tells the player why they have to sign in anew ("800", "CrossDays" ...) and then
  // takes them to `back`.
  std::function<void(const std::string& reason, GoScene back)> forceReLogin;

  std::function<bool()> isInBattle = [] { return false; };

  // ---- The lobby.
  std::function<bool()> isInLobby = [] { return false; };
  // Its pop-ups and news that follow a refresh of the account.
  std::function<void()> followUpRefresh = Unfilled{"followUpRefresh"};
  // The player's level as it was before the profile is replaced.
  std::function<void(int level)> keepLastLevel = Unfilled{"keepLastLevel"};
  std::function<void()> redrawProfileHeader = Unfilled{"redrawProfileHeader"};

  // ---- Stories.
  std::function<bool()> isInTutorial = [] { return false; };

  // ---- The portal through which the player signs in.
  // For every request; neither names nor values are ever logged.
  std::function<OrderedMap<std::string, std::string>()> portalHeaders = [] {
    return OrderedMap<std::string, std::string>();
  };
  // What the portal knows of the player, and the key to send it under; nothing without a key.
  struct PortalParameters {
    std::string key;
    Json values;
  };
  std::function<PortalParameters()> portalParameters = [] { return PortalParameters(); };
  struct PortalAccount {
    std::string gameAccount, token;
    bool isGuest = false;
  };
  std::function<PortalAccount()> portalAccount = [] { return PortalAccount(); };
};
