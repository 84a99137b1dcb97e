// How many pieces the player has room for: a configured number, what was bought on top, and what
// the VIP level gives. Equipment and the things that are only kept like it are counted apart.
#pragma once

namespace HoldingCaps {
int maxsize_equip();
int maxsize_isntEquip();
// How many more pieces of that kind fit in; below 0 when the player has too many.
int RoomLeft(bool isntEquipment);
// How many of that kind the player may buy at once, if it fits in.
int MostAtOnce(bool isntEquipment);
}  // namespace HoldingCaps
