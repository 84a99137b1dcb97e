/*
 * Reads the numbered reward members of a gift as if they were an array, by building each member's
 * name and looking it up through Gift::Info().
 */
#include "model/things/Gift.h"

#include "masterdata/items/GiftLines.h"

namespace {
constexpr int kSlots = 10;

// The members of the first slot have the bare names.
int Get(const Gift& gift, std::string name, int slot) {
  // Slot 3 of "id" reads id_3.
  if (slot > 0) name += "_" + std::to_string(slot);
  return GetNumber(&gift, Gift::Info(), name);
}
}  // namespace

int Gift::GetGiftSize() const {
  // An id of 0 in slot 2 gives size 2, even if later slots are filled.
  int size = 0;
  while (size < kSlots && Get(*this, "id", size) != 0) ++size;
  return size;
}

std::optional<Stuff> Gift::GetGift(int index) const {
  if (index >= GetGiftSize()) return {};
  Stuff line(Get(*this, "id", index), Get(*this, "amount", index));
  line.rare = Get(*this, "rare", index);
  line.limit = Get(*this, "limit", index);
  line.buildID = Get(*this, "buildID", index);
  line.buildID_suffix = Get(*this, "buildID_suffix", index);
  return line;
}

std::vector<Stuff> Gift::GetGiftList() const {
  std::vector<Stuff> list;
  // i stays below the size, so GetGift has a value to dereference.
  for (int i = 0; i < GetGiftSize(); ++i) list.push_back(*GetGift(i));
  return list;
}
