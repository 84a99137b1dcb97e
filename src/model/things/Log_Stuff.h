// One change of a currency in its history.
#pragma once

#include "engine/values/DateFields.h"

struct Log_Stuff {
  // The kind of change; it ends the id of a caption.
  int type = 0;
  int id = 0;
  int amount = 0;
  // The balance after it.
  int after = 0;
  DateTime createdAt;
  FIELDS(Log_Stuff, void, type, id, amount, after, createdAt)
};
