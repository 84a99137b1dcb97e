// What the shared screens and cells ask of the lobby, the tutorials and the artwork above them.
// Whoever answers fills it in (see core/Port.h); until then there is no lobby and no tutorial.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/Port.h"

class Object;
class UISortNFilter;
struct Asset;
struct Team;

struct UIPorts {
  static UIPorts& Current();
  using Action = std::function<void()>;

  // ---- The lobby.
  std::function<bool()> isInLobby = [] { return false; };
  // Opens one of its screens, which it keeps; null outside the lobby.
  std::function<Object*(const std::string& package, const std::string& asset, bool active,
                        bool isRoot)>
      openUI =
          [](const std::string&, const std::string&, bool, bool) -> Object* { return nullptr; };
  // The sort dialog of those names, or else the common one; hidden.
  std::function<UISortNFilter*(const std::string& package, const std::string& asset)>
      getSortNFilterUI =
          [](const std::string&, const std::string&) -> UISortNFilter* { return nullptr; };
  // Forgets the features that wait to be announced.
  std::function<void()> clearUnlockQueue = [] {};
  // Its own interface, which a root screen hides.
  std::function<void(bool shown)> switchLobbyUI = Unfilled{"switchLobbyUI"};
  std::function<void()> resetNavToggle = Unfilled{"resetNavToggle"};
  std::function<void()> returnToLobby = Unfilled{"returnToLobby"};
  // Looks for notices that are due, and queues them.
  std::function<void()> triggerAfterRefresh = Unfilled{"triggerAfterRefresh"};
  // Shows the account's list of rewards; false when there is nothing to show.
  struct RewardResult {
    std::string titleKey;
    int uiType = 0;
    Action closeCB, okCB;
    bool isRewardList = false;
  };
  std::function<bool(RewardResult result)> showRewardResult = Unfilled{"showRewardResult"};
  // The sparks that fly to the lobby's counter of the idle game.
  std::function<void()> playGatherEffect = [] {};
  // Shows where a thing can be had.
  std::function<void(int id, int amount)> speedAccess = Unfilled{"speedAccess"};

  // The team on the team screen; null while that is closed.
  std::function<std::shared_ptr<const Team>()> teamBeingEdited = [] { return nullptr; };

  // ---- A short sound of the interface, by its name.
  std::function<void(const std::string& name)> playSound = [](const std::string&) {};

  // ---- Scenes and artwork over the lobby.
  std::function<bool()> isGachaOpen = [] { return false; };
  std::function<void(bool shown)> showCardArtwork = [](bool) {};

  // ---- Tutorials.
  // What the running step waits for; empty when it waits for nothing.
  std::function<std::string()> awaitedEvent = [] { return std::string(); };
  // Whether a control of that id answers it.
  std::function<bool(const std::string& event, const std::string& id)> isAwaitedEvent =
      [](const std::string& event, const std::string& id) { return event == id; };
  // Tells the player that this was not it.
  std::function<void()> refuseInTutorial = Unfilled{"refuseInTutorial"};

  // ---- The details that a long press on a cell opens. Each fills the screen that was opened for
  // it and answers false when it cannot.
  std::function<bool(Object& screen, int cardID, Action updated)> fillCardProfile =
      Unfilled{"fillCardProfile"};
  std::function<bool(Object& screen, std::shared_ptr<Asset> asset)> fillEquipmentInfo =
      Unfilled{"fillEquipmentInfo"};
  std::function<void(int cardID, int skinItemID, Action refresh)> previewSkin =
      Unfilled{"previewSkin"};
  // Another player's card, with the cards to page through; null when there is no such screen.
  std::function<Object*(const std::string& assetID, const std::vector<std::string>& assetIDs,
                        Action closed)>
      openOthersCard = Unfilled{"openOthersCard"};
};
