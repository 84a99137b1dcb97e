/*
 * Answers questions about pieces from two sources: the player's account in ClientData and the
 * tables of masterdata. A piece's id leads to its record, which is shared by all copies, while its
 * assetID leads to the one copy that is owned. The functions keep no state and build on each
 * other: Fresh on Owned, FirstFreeFitting on Fittings, SlotOf on SlotNumber. A missing record is
 * no error here; it gives null, 0, false or an empty list, or the piece is passed over.
 */
#include "features/equipment/pieces/Pieces.h"

#include <algorithm>
#include <charconv>

#include "core/settings/ConfigIntData.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "engine/values/Rounding.h"
#include "engine/values/StableSort.h"
#include "engine/values/TextFormat.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CardPotentialData.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/items/Asset.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"

namespace Pieces {
namespace Key = AttributeKey::Equip;

Record RecordOf(const Asset& piece) { return EquipmentData::GetInstance().Find(piece.id); }

Piece Owned(const std::string& assetID) { return ClientData::instance().myAssets.Get(assetID); }

List OwnedOfType(int type) {
  List pieces = ClientData::instance().GetAssets(SerialDataInfo::Type::EQUIPMENT);
  // Only this local list shrinks. Pieces without a record go too, since their type cannot be told.
  std::erase_if(pieces, [type](const Piece& piece) {
    const Record record = RecordOf(*piece);
    return !record || record->type != type;
  });
  return pieces;
}

// Looks each one up again by assetID, so a list held across a sale or a step loses what has been
// used up.
List Fresh(const List& pieces) {
  List fresh;
  for (const Piece& piece : pieces) {
    if (Piece now = Owned(piece->assetID)) fresh.push_back(std::move(now));
  }
  return fresh;
}

std::vector<std::string> IDsOf(const List& pieces) {
  std::vector<std::string> ids;
  for (const Piece& piece : pieces) ids.push_back(piece->assetID);
  return ids;
}

List CopiesOf(const Asset& piece) {
  return ClientData::instance().GetAssetForSpecifyFilter(
      [&](const Asset& other) { return other.id != piece.id || other.assetID == piece.assetID; });
}

// Only id and rare are filled in, and nothing is added to the account, so lookups by assetID do
// not lead to this piece.
Piece MadeUp(int id) {
  const Record record = EquipmentData::GetInstance().Find(id);
  if (!record) return nullptr;
  auto piece = std::make_shared<Asset>();
  piece->id = id;
  piece->rare = record->rare;
  return piece;
}

int Enhance(const Asset& piece) { return piece.GetAttribute(Key::enhance); }
int Bonus(const Asset& piece) { return piece.GetAttribute(Key::enhanceBonus); }

// Without a record or a "BP" stat the power is 0.
int Power(const Asset& piece) {
  const Record record = RecordOf(piece);
  return record ? RoundToInt(record->SortedStat("BP", piece).value_or(0)) : 0;
}

// Tries each number from 1 to max_customize, so the result is in ascending order, on which
// FirstFreeFitting relies. A number counts only when both its curve and its grade are there.
std::vector<EquipmentInformation::Customize> Fittings(const Asset& piece) {
  std::vector<EquipmentInformation::Customize> fittings;
  const Record record = RecordOf(piece);
  for (int number = 1; record && number <= record->max_customize; ++number) {
    const int* curve = piece.attribute.Find(Format(Key::customize_curveIndex, number));
    const int* grade = piece.attribute.Find(Format(Key::customize_grade, number));
    if (curve && grade) fittings.push_back({number, *curve, *grade});
  }
  return fittings;
}

int FirstFreeFitting(const Asset& piece) {
  int number = 1;
  // One pass is enough because the numbers ascend. With 1, 2 and 4 taken, number goes 1, 2, 3 and
  // stays at 3, as 4 does not match. With 1 to 3 taken and a maximum of 3 it ends at 4, which is
  // turned into 0 below.
  for (const auto& fitting : Fittings(piece)) number += fitting.slot == number;
  const Record record = RecordOf(piece);
  return record && number <= record->max_customize ? number : 0;
}

int SlotNumber(const std::string& key) {
  int number = -1;
  if (key.find(AttributeKey::Card::weaponSlot) != std::string::npos) {
    // When from_chars finds no digits it leaves number at -1. Without an '@', npos + 1 wraps round
    // to 0 and the parse starts at the key's first character.
    std::from_chars(key.data() + key.find('@') + 1, key.data() + key.size(), number);
  }
  // Any negative number in a key also becomes -1, so callers need to test for one value only.
  return std::max(number, -1);
}

int SlotOf(const Asset& piece, const Asset& wearer) {
  for (const auto& [key, worn] : wearer.reference) {
    // The reference map is keyed by text, so a match under a key that is no weapon slot is passed
    // over.
    if (worn == piece.assetID && SlotNumber(key) >= 0) return SlotNumber(key);
  }
  return -1;
}

bool IsSlotOpen(const Asset& card, int slot) {
  const auto record = CardData::GetInstance().Find(card.id);
  // The slot is checked here because it indexes equipmentType below, and SlotOf can hand on a -1.
  if (!record || slot < 0 || slot >= std::ssize(record->equipmentType)) return false;
  const auto type = EquipTypeData::GetInstance().Find(record->equipmentType[size_t(slot)]);
  if (type && type->isntEquipment) return true;
  for (const auto& node :
       CardPotentialData::GetInstance().GetDataInfosByType(record->potentialType)) {
    // The first node that names this slot decides, by comparing the card's level of that node with
    // the level needed. A slot that no node names stays closed.
    if (node->unlockEquipmentIndex != slot) continue;
    return card.GetAttribute(AttributeKey::Card::potential + std::to_string(node->id)) >=
           node->unlockEquipmentLevel;
  }
  return false;
}

std::vector<Stuff> Proceeds(const List& sold) {
  const int most = ConfigIntData::GetInstance().GetConfig("stuffMax_equipSell");
  std::vector<Stuff> totals;
  for (const Piece& piece : sold) {
    const Record record = RecordOf(*piece);
    if (!record) continue;
    for (const Stuff& line : record->GetSellResult(most)) {
      // A linear search rather than a map, to keep the order of first appearance.
      const auto total = std::ranges::find(totals, line.id, &Stuff::id);
      if (total == totals.end()) {
        totals.push_back(line);
      } else {
        // Added as doubles, which hold any sum of two ints exactly, and cut to the int range, so
        // that a huge sale stops at the largest int instead of overflowing.
        total->amount = SaturatingCast<int>(static_cast<double>(total->amount) + line.amount);
      }
    }
  }
  return totals;
}

std::vector<std::string> ExtraLines(const AbilityStatus::ForDouble& status) {
  const auto& order = ProjectConfig::ABILITY_INDEX_FOR_DISPLAY();
  const auto placeOf = [&](const std::string& key) {
    const auto found = std::ranges::find(order, key);
    // Keys that are not in the display order get -1 and so come before all others; the stable sort
    // leaves them in the order in which they were parsed.
    return found == order.end() ? -1 : found - order.begin();
  };
  std::vector<std::pair<std::string, double>> stats;
  for (const auto& [key, value] :
       AbilityStatus::ParseToDictionary(AbilityStatus::ParseForView(status))) {
    if (value != 0) stats.emplace_back(key, value);
  }
  StableSort(stats,
             [&](const auto& a, const auto& b) { return placeOf(a.first) < placeOf(b.first); });

  std::vector<std::string> lines;
  for (const auto& [key, value] : stats) {
    // These keep up to three decimals and have the value placed inside their caption; the others
    // are rounded to a whole number that follows the name.
    if (AbilityStatus::IsTargetAbilityDouble(key)) {
      lines.push_back(
          Caption::Get("2_lobby_build_extra_" + key, Format("{0:+0.###;-0.###}", value)));
    } else {
      lines.push_back(Caption::GetAbility(key) + Format(" {0:+#,##0;-#,##0}", RoundToInt(value)));
    }
  }
  return lines;
}
}  // namespace Pieces
