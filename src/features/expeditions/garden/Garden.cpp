/*
 * Looks up the player's items for a given use and opens the screen that a reply names.
 */
#include "features/expeditions/garden/Garden.h"

#include "engine/values/StableSort.h"
#include "lobby/LobbyMode.h"
#include "lobby/ScreenName.h"
#include "masterdata/items/Item.h"
#include "model/ClientData.h"
#include "net/UserDataResponse.h"

std::vector<std::shared_ptr<Item>> Garden::HeldItems(ItemUsageType usage) {
  std::vector<std::shared_ptr<Item>> held;
  for (const auto& item : ClientData::instance().myItems) {
    // Null entries, used-up items and IDs without item data all end as a null `info` and are left
    // out.
    const auto info = item && item->amount > 0 ? ItemData::GetInstance().Find(item->id) : nullptr;
    if (info && info->HasUsage(usage)) held.push_back(item);
  }
  StableSort(held, [](const auto& a, const auto& b) { return a->id > b->id; });
  return held;
}

Object* Garden::OpenResultScreen(const Answer& answer) {
  // `answer` must hold a reply, as it is read here without a check.
  const ScreenName name{answer->responsePrefab_uiBundle, answer->responsePrefab_uiAsset};
  return name.Exists() ? LobbyMode::instance->Screens().OpenUI(name.bundle, name.asset, true)
                       : nullptr;
}
