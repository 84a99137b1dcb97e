// One draw in the gacha history.
#pragma once

#include <string>
#include <vector>

#include "engine/values/DateFields.h"
#include "masterdata/items/Stuff.h"

struct Log_Gacha {
  std::string name;
  std::vector<Stuff> result, extraResult;
  DateTime createdAt;
  FIELDS(Log_Gacha, void, name, result, extraResult, createdAt)
};
