// An entry of the gift box: who sends it, why, until when, and up to ten rewards.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/time/TimePeriod.h"
#include "engine/values/Fields.h"
#include "masterdata/items/Stuff.h"

#define GIFT_SLOT(n) \
  int id##n = 0, rare##n = 0, limit##n = 0, buildID##n = 0, buildID_suffix##n = 0, amount##n = 0;
#define GIFT_SLOT_FIELDS(n) id##n, rare##n, limit##n, buildID##n, buildID_suffix##n, amount##n

struct Gift {
  // When it can be collected; without an end date at any time.
  TimePeriod time() const { return TimePeriod({}, endTime, 0); }
  // Slots fill from the first; one without an id ends the gift.
  int GetGiftSize() const;
  std::optional<Stuff> GetGift(int index) const;
  std::vector<Stuff> GetGiftList() const;

  // By which the server knows it.
  std::string uuid;
  std::string from, message;
  int id = 0, rare = 0, limit = 0, buildID = 0, buildID_suffix = 0, amount = 0;
  GIFT_SLOT(_1)
  GIFT_SLOT(_2)
  GIFT_SLOT(_3)
  GIFT_SLOT(_4)
  GIFT_SLOT(_5)
  GIFT_SLOT(_6)
  GIFT_SLOT(_7)
  GIFT_SLOT(_8)
  GIFT_SLOT(_9)
  std::string endTime;
  // The server's stamp, by which lists tell their rows apart.
  int64_t ticks = 0;
  FIELDS(Gift, void, uuid, from, message, id, rare, limit, buildID, buildID_suffix, amount,
         GIFT_SLOT_FIELDS(_1), GIFT_SLOT_FIELDS(_2), GIFT_SLOT_FIELDS(_3), GIFT_SLOT_FIELDS(_4),
         GIFT_SLOT_FIELDS(_5), GIFT_SLOT_FIELDS(_6), GIFT_SLOT_FIELDS(_7), GIFT_SLOT_FIELDS(_8),
         GIFT_SLOT_FIELDS(_9), endTime, ticks)
};

#undef GIFT_SLOT
#undef GIFT_SLOT_FIELDS

// A gift that the player has collected.
struct GiftReceived : Gift {
  // The largest date when the server names none.
  DateTime GetReceivedTime() const { return TimePeriod({}, receivedTime, 0).GetEndTime(); }

  std::string receivedTime;
  FIELDS(GiftReceived, Gift, receivedTime)
};
