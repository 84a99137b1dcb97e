/*
 * Builds the requests that need code at run time, with used items taken from the shared
 * UseItemCache.
 */
#include "lobby/LobbyAPI.h"

#include "model/things/UseItemCache.h"

namespace ServerAPI {

void AddUsedItems(RequestParameters& parameters, const char*) {
  parameters.Add("stuffs", UseItemCache::instance().stuffs);
  parameters.Add("assetID", UseItemCache::instance().assetID);
}

bool RecoverPoint(const std::string& key, const Numbers& paramList, callback_sro cb) {
  constexpr Request<std::string, std::unique_ptr<Numbers>> kRequest{
      "RecoverPoint", {"key", "paramList"}, kBusy};
  // An empty list goes out as null, not as a list without entries.
  return kRequest(key, paramList.empty() ? nullptr : std::make_unique<Numbers>(paramList),
                  std::move(cb));
}

}  // namespace ServerAPI
