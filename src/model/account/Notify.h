// Something that the server wants the player to be told or shown in the lobby.
#pragma once

#include <cstdint>
#include <string>

#include "engine/values/Fields.h"

struct Notify {
  // "event", "msg", "quickmsg", "prefab", "upgrade"; "hint" reports a badge as seen.
  std::string type;
  // The title, the content package of a "prefab", or the key of a "hint".
  std::string title;
  std::string msg;
  // The story of an "event", or the asset of a "prefab".
  std::string param1;
  int intParam1 = 0;
  // Also tells it apart from others.
  int64_t stamp = 0;
  bool read = false;
  FIELDS(Notify, void, type, title, msg, param1, intParam1, stamp, read)
};
