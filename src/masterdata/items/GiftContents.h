// Up to ten rewards, as records of master data and of the server carry them: id_gift1 to
// display_gift10. A slot counts when its id and amount are above 0; the account turns those into
// lines of things, reading the members by name.
#pragma once

#include "engine/values/Fields.h"

#define GIFT_SLOT(n)              \
  int id_gift##n = 0;             \
  int rare_gift##n = 0;           \
  int limit_gift##n = 0;          \
  int buildID_gift##n = 0;        \
  int buildID_suffix_gift##n = 0; \
  int amount_gift##n = 0;         \
  bool display_gift##n = false;
#define GIFT_SLOT_FIELDS(n)                                                         \
  id_gift##n, rare_gift##n, limit_gift##n, buildID_gift##n, buildID_suffix_gift##n, \
      amount_gift##n, display_gift##n

struct GiftContents {
  GIFT_SLOT(1)
  GIFT_SLOT(2)
  GIFT_SLOT(3)
  GIFT_SLOT(4)
  GIFT_SLOT(5)
  GIFT_SLOT(6)
  GIFT_SLOT(7)
  GIFT_SLOT(8)
  GIFT_SLOT(9)
  GIFT_SLOT(10)
  FIELDS(GiftContents, void, GIFT_SLOT_FIELDS(1), GIFT_SLOT_FIELDS(2), GIFT_SLOT_FIELDS(3),
         GIFT_SLOT_FIELDS(4), GIFT_SLOT_FIELDS(5), GIFT_SLOT_FIELDS(6), GIFT_SLOT_FIELDS(7),
         GIFT_SLOT_FIELDS(8), GIFT_SLOT_FIELDS(9), GIFT_SLOT_FIELDS(10))
};

#undef GIFT_SLOT
#undef GIFT_SLOT_FIELDS
