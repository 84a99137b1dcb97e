// What the screens of equipment need to know about a piece, apart from any widget.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/Stuff.h"

struct Asset;

namespace Pieces {
using Piece = std::shared_ptr<Asset>;
using List = std::vector<Piece>;
using Record = RecordPtr<EquipmentInformation>;

Record RecordOf(const Asset& piece);
// The player's piece as it is now; null, without a word, for one that is not theirs.
Piece Owned(const std::string& assetID);
List OwnedOfType(int type);
// Those that are still owned, as they are now, in the same order.
List Fresh(const List& pieces);
std::vector<std::string> IDsOf(const List& pieces);
// The player's other pieces of its kind.
List CopiesOf(const Asset& piece);
// One that nobody owns, to be looked at. Null without such a record.
Piece MadeUp(int id);

int Enhance(const Asset& piece);
int Bonus(const Asset& piece);
int Power(const Asset& piece);
// The customisations that it has, by their number; and the first free number, 0 for none.
std::vector<EquipmentInformation::Customize> Fittings(const Asset& piece);
int FirstFreeFitting(const Asset& piece);

// The number of "weaponslot@2"; -1 for any other key.
int SlotNumber(const std::string& key);
// Where that card wears it; -1 when she does not.
int SlotOf(const Asset& piece, const Asset& wearer);
// Whether her potential has opened the slot. What is only carried needs none.
bool IsSlotOpen(const Asset& card, int slot);

// A line for each item, in the order in which they first appear.
std::vector<Stuff> Proceeds(const List& sold);
// The stats that are not 0 as lines for the player, in the order in which they are shown.
std::vector<std::string> ExtraLines(const AbilityStatus::ForDouble& status);
}  // namespace Pieces
