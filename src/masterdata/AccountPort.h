// What the master data's rules ask of the signed-in account and of the screens above them. Whoever
// answers fills it in (see core/Port.h); a test fills in what it needs. Until then each question
// has the answer of a client that nobody has signed in to.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/Ports.h"

struct Asset;
struct Card;
struct Item;

struct AccountPort {
  AccountPort();
  static AccountPort& Current();

  // The server's time.
  std::function<DateTime()> serverTime = [] { return CorePorts::Current().serverTime(); };
  // The player's name in stories; none while there is no profile.
  std::function<std::string()> eventName = [] { return std::string(); };

  // What the player owns.
  std::function<const std::vector<std::shared_ptr<Card>>&()> cards;
  std::function<const std::vector<std::shared_ptr<Item>>&()> items;
  // Those of the player's assets, in the order in which they were gained.
  std::function<std::vector<std::shared_ptr<const Asset>>(const std::vector<std::string>& assetIDs)>
      assets;
  // How many of an item, a currency or a kind of equipment.
  std::function<int(int id)> amount;
};
