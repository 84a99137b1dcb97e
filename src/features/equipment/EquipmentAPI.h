// What is asked about locks and saved sets. Most of what is done to a piece is a DoAction
// (features/cards/CardAPI.h).
#pragma once

#include <string>
#include <vector>

#include "net/Request.h"

struct AssetLocker;
struct Preset;

namespace ServerAPI {

// The collection is "Card", or "Asset" for equipment.
inline constexpr Request<std::string, std::vector<AssetLocker>> LockAssets{
    "LockAssets", {"collection", "list"}, kBusy};
bool SetPreset(const Preset& preset, callback_sro cb);

}  // namespace ServerAPI
