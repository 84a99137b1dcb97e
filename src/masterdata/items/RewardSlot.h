// One numbered slot for a reward or a drop, as quests and expeditions have several: REWARD_SLOT
// declares its members, REWARD_SLOT_FIELDS names them for FIELDS. GiftLines.h turns the filled ones
// into lines of things.
#pragma once

#define REWARD_SLOT(word, n) \
  int id_##word##n = 0;      \
  int rare_##word##n = 0;    \
  int limit_##word##n = 0;   \
  int buildID_##word##n = 0; \
  int amount_##word##n = 0;
#define REWARD_SLOT_FIELDS(word, n) \
  id_##word##n, rare_##word##n, limit_##word##n, buildID_##word##n, amount_##word##n
