// The names and icons that texts and decorations take from the master data.
#include "core/Port.h"
#include "core/Ports.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"

namespace {
// A missing record gives nullopt instead of an empty text, so the caller can tell an unknown id
// from a record whose name is empty.
template <typename Record>
CorePorts::Name NameIn(const RecordPtr<Record>& record) {
  return record ? CorePorts::Name(record->GetName()) : std::nullopt;
}

// Each lookup fetches its table when it is called, not when it is installed, so it sees the
// records loaded by then.
const FillPort<CorePorts> filled([](CorePorts& ports) {
  ports.areaName = [](int area) { return NameIn(BattleAreaData::GetInstance().GetDataInfo(area)); };
  ports.questName = [](int area, int quest) {
    return NameIn(BattleMapData::GetInstance().GetDataInfo(area, quest));
  };
  ports.cardName = [](int card) { return NameIn(CardData::GetInstance().GetDataInfo(card)); };
  // Spelled out because NameIn asks for GetName, and this needs the title.
  ports.cardTitle = [](int card) {
    auto record = CardData::GetInstance().GetDataInfo(card);
    return record ? CorePorts::Name(record->GetTitle()) : std::nullopt;
  };
  ports.itemName = [](int item) { return NameIn(ItemData::GetInstance().GetDataInfo(item)); };
  // Atlas and icon name travel together, as the icon is found by both.
  ports.itemIcon = [](int item) {
    auto record = ItemData::GetInstance().GetDataInfo(item);
    return record ? std::optional(CorePorts::Icon{record->atlasName, record->iconName})
                  : std::nullopt;
  };
});
}  // namespace
