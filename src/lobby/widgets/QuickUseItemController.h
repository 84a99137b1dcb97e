// Offers those of a few items that the player can use right now, the one used last in front.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/scenes/EventNote.h"
#include "core/settings/ClientConfigKey.h"
#include "engine/objects/ComponentType.h"

class BaseScrollView;
class BaseScrollViewObject;
class UITemplateCard;
struct Item;

class QuickUseItemController : public Component {
 public:
  void Refresh();

  // Shown while there is anything to use.
  Ref<Object> root;
  Ref<UITemplateCard> lastUsedItemCard;
  // Shown while there is more than one.
  Ref<Object> openListButton;
  std::vector<int> itemIDList;
  // The configuration's list, where it has one.
  std::string itemIDListConfigStringKey;
  ClientConfigKey::ForNumber::Key lastUsedItemClientConfigKey{};
  Ref<BaseScrollView> itemScrollView;
  std::vector<std::shared_ptr<Item>> canUseItemList;

  void enabled() override;
  void disabled() override;

 private:
  void OnUpdateItem(const EventNote::IEventData*) { Refresh(); }
  void ReadItemIDList();
  void ShowItemList();
  bool ShowRow(const std::shared_ptr<Item>& item, int index, BaseScrollViewObject& row);
  void Use(int itemID);

  FIELDS(QuickUseItemController, Component, root, lastUsedItemCard, openListButton, itemIDList,
         itemIDListConfigStringKey, lastUsedItemClientConfigKey, itemScrollView)
  OPERATIONS(QuickUseItemController, Refresh)
};
