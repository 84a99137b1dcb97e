// What the lobby asks of the features (see core/Port.h).
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/Port.h"
#include "masterdata/quests/DefPointData.h"

class Object;
struct Asset;
struct Stuff;

struct FeaturePorts {
  static FeaturePorts& Current() { return FillPort<FeaturePorts>::Current(); }
  using Action = std::function<void()>;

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

  // ---- Quests.
  // Offers more of those points for sale; `bought` follows a purchase.
  std::function<void(DefPointData::Type kind, Action bought)> offerPoints = Unfilled{"offerPoints"};
  // Prepares a sweep of the quests in which that item is found.
  std::function<void(int itemID)> prepareSweep = Unfilled{"prepareSweep"};
  // Lets the player prepare for that quest, and then enters it.
  std::function<void(int areaID, int questID)> forceIntoQuest = Unfilled{"forceIntoQuest"};
};
