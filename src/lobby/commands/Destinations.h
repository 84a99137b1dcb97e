// What navigation commands ask of the screens that they open. The screen's own component derives
// from what it answers, beside UIViewFlow, and is told before it is shown.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "masterdata/items/ItemData.h"
#include "masterdata/quests/BattleAreaData.h"

struct ShopOpenContext;
struct Stuff;

// The shop among its neighbours.
class CommerceScreen {
 public:
  virtual ~CommerceScreen() = default;
  virtual void PresetSelect(const std::string& tab, int shopID, int goodsID, int param) = 0;
};

// The shop alone. `context` may be null.
class ShopScreen {
 public:
  virtual ~ShopScreen() = default;
  virtual void PresetSelect(int shopID, int goodsID, const std::string& tab,
                            std::shared_ptr<ShopOpenContext> context) = 0;
};

// One pack. Both show the screen themselves, if at all.
class PackScreen {
 public:
  virtual ~PackScreen() = default;
  virtual void Offer(int packID) = 0;
  virtual void OfferWhileForSale(int packID) = 0;
};

class TaskScreen {
 public:
  virtual ~TaskScreen() = default;
  virtual void PresetSelect(int tab, int taskID, const std::vector<int>& taskIDs) = 0;
};

class TaskGroupScreen {
 public:
  virtual ~TaskGroupScreen() = default;
  // -1 and an empty list for all.
  virtual void PresetSelect(int taskGroupID, std::vector<int> taskGroupIDs) = 0;
};

class GachaScreen {
 public:
  virtual ~GachaScreen() = default;
  virtual void PresetSelect(int gachaID) = 0;
};

// Quests by area: the quest screen, the memories, a campaign's map. -1 leaves the choice open.
class QuestScreen {
 public:
  virtual ~QuestScreen() = default;
  virtual void PresetSelect(int areaID, int questID) = 0;
  virtual void PresetSelect(BattleAreaData::Category category) = 0;
};

class CardScreen {
 public:
  virtual ~CardScreen() = default;
  virtual void InitialData(const std::string& assetID) = 0;
};

// Among the characters whom the player can get to know.
class CharacterSelectorScreen {
 public:
  virtual ~CharacterSelectorScreen() = default;
  // A choice leads to that character's own screen.
  virtual void SetupForProfiles() = 0;
};

class BagScreen {
 public:
  enum class Page { Equipment, Items };
  virtual ~BagScreen() = default;
  virtual void PresetPage(Page page) = 0;
};

class ExpeditionScreen {
 public:
  virtual ~ExpeditionScreen() = default;
  // Shows itself with the expeditions of that character alone.
  virtual void SpecifyCharacterID(int baseCardID) = 0;
};

class IdleMapScreen {
 public:
  virtual ~IdleMapScreen() = default;
  virtual void Setup(int expeditionID) = 0;
};

// Where a thing can be had. With `use` the player can also use it there.
class ItemFinder {
 public:
  using Use = std::function<void(RecordPtr<ItemInformation> item)>;

  virtual ~ItemFinder() = default;
  virtual void Setup(const Stuff& wanted, RecordPtr<ItemInformation> item, Use use) = 0;
};

// A campaign's pages, and the map of its quests behind them.
class CampaignScreen {
 public:
  virtual ~CampaignScreen() = default;
  virtual void SetupCampaign(const std::string& campaign) = 0;
  // Called once, the next time the screen is shown.
  virtual void SetEnableCB(std::function<void()> action) = 0;
  // Null for a campaign without a map.
  virtual QuestScreen* Map() = 0;
  virtual bool IsRefreshing() const = 0;
  virtual void EnterMapMode() = 0;
};

// The page of one campaign, which it knows by its display type.
class CampaignPage {
 public:
  virtual ~CampaignPage() = default;
};

class CampaignTaskScreen {
 public:
  virtual ~CampaignTaskScreen() = default;
  virtual void SetQualifyID(int qualifyID) = 0;
};

class LoginBonusScreen {
 public:
  virtual ~LoginBonusScreen() = default;
  // Shows itself; false when there is nothing to show. `closed` may be empty.
  virtual bool Open(const std::string& campaign, std::function<void()> closed) = 0;
};
