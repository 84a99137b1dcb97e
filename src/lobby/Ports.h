// What the lobby asks of the stories, tutorials and features above it. Whoever answers fills it in
// (see core/Port.h); until then there is nothing to show, and the lobby goes on without it.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/Port.h"
#include "engine/values/DateTime.h"

class Object;
struct Asset;
struct Stuff;
struct UserInfo;
struct UserInfoPrivate;

struct LobbyPorts {
  static LobbyPorts& Current();
  using Action = std::function<void()>;

  // ---- Stories and tutorials.
  std::function<bool()> isStoryRunning = [] { return false; };
  // Whether that screen is a tutorial.
  std::function<bool(const Object& screen)> isTutorial = [](const Object&) { return false; };
  // Lets players say who they are, on the screen that was opened for it.
  using Profiles =
      std::function<void(std::shared_ptr<UserInfo> profile, std::shared_ptr<UserInfoPrivate> own)>;
  std::function<void(Object& screen, Profiles confirm)> editFirstProfile =
      Unfilled{"editFirstProfile"};
  // A feature is being presented that has just opened.
  std::function<bool()> isShowingUnlock = [] { return false; };

  // ---- The lobby's notices. Each is only put into the queue (UIPopManager.h).
  std::function<void(int levelBefore)> queueLevelUp = [](int) {};
  Action queueAnnouncement = [] {};
  Action queueLoginBonus = [] {};
  Action queueNotice = [] {};
  Action queueBanners = [] {};

  // ---- Panels.
  std::function<void(const std::string& UID)> openProfile = Unfilled{"openProfile"};
  Action openWorldChat = Unfilled{"openWorldChat"};
  // Opens that card's profile, on its screen, at her own stories.
  std::function<void(Object& screen, const std::string& assetID,
                     const std::vector<std::string>& cards, Action closed)>
      openCardStory = Unfilled{"openCardStory"};
  // Sets up and shows the details of that thing on the screen that was opened for them.
  std::function<void(Object& screen, int id, std::vector<int> idList, Action closed)> showDetails =
      Unfilled{"showDetails"};
  // Lets the player choose among cards.
  struct CardChoice {
    std::vector<std::string> cards, chosen;
    int limit = 0;
    std::string hintKey;
    std::function<void(const std::vector<std::string>& chosen)> confirm;
  };
  std::function<void(Object& selector, CardChoice choice)> chooseCards = Unfilled{"chooseCards"};
  // The screen that presents a reward as if it were drawn; null when it has none.
  std::function<Object*(const Stuff& reward, Action end, Action skipAll)> presentReward =
      [](const Stuff&, const Action&, const Action&) -> Object* { return nullptr; };

  // ---- Pages of tab hosts.
  // Shows the team screen for no quest, with its usual kinds of team and without a supporter.
  std::function<void(Object& screen)> showTeamPage = Unfilled{"showTeamPage"};
  // The task screen opens on that tab next, with no task picked.
  std::function<void(Object& screen, int tab)> presetTaskTab = Unfilled{"presetTaskTab"};
  // Sets the list of equipment up as "EquipLibraryPanel": one of every kind, one to be picked.
  using PickedAssets = std::function<void(const std::vector<std::shared_ptr<Asset>>& assets)>;
  std::function<void(Object& list, PickedAssets picked)> showEquipmentCatalogue =
      Unfilled{"showEquipmentCatalogue"};

  // ---- Commands, small buttons and points.
  // Prepares a sweep of the quests in which that item is found.
  std::function<void(int itemID)> prepareSweep = Unfilled{"prepareSweep"};
  // Uses the item; `used` follows a success.
  std::function<void(int itemID, Action used)> useItem = Unfilled{"useItem"};
  // A hint that is given once has served.
  std::function<void(const std::string& hint)> finishHint = [](const std::string&) {};
  // For the device's reminder; the smallest date while no action point is missing.
  std::function<void(DateTime time)> tellWhenPointsAreFull = [](DateTime) {};
};
