// What teams, the sweep and the finder ask of other features (see core/Port.h). While one of these
// is empty, what leads there is hidden or does nothing.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/Port.h"

class Object;
struct GachaInfo;

struct TeamPorts {
  static TeamPorts& Current() { return FillPort<TeamPorts>::Current(); }

  struct Profile {
    std::string assetID;
    // The cards to page through.
    std::vector<std::string> assetIDs;
    bool isMemoryCard = false, isPreparingBattle = false;
    std::function<void()> closed;
  };
  // Of one of the player's cards. False when it could not be opened.
  std::function<bool(Profile profile)> openProfile;
  // Answers with a player's id, with the empty text for no supporter, and not at all on cancel.
  std::function<void(std::function<void(const std::string& UID)> chosen)> chooseSupporter;
  // What a box may hold, on the screen that was opened for it.
  std::function<void(Object& screen, std::shared_ptr<GachaInfo> gacha)> showBoxRates;
};
