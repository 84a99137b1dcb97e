// Who the player is, as this device keeps it from one run to the next.
#pragma once

#include <string>

#include "engine/values/Fields.h"

struct LocalDataCacheObject {
  // The player's user id; empty before the first sign-in.
  std::string seqID;
  // The device, or the portal's account, that signs in.
  std::string deviceID;
  // The id that other players see.
  std::string publicID;
  FIELDS(LocalDataCacheObject, void, seqID, deviceID, publicID)
};
