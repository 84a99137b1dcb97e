/*
 * Builds the request for a battle against another player; the short form adds no castle and no
 * practice.
 */
#include "battle/session/EventAPI.h"

namespace ServerAPI {

bool EnterPVP(const std::string& type, const std::string& targetUID, callback_sro cb) {
  return EnterPVP(type, targetUID, -1, false, std::move(cb));
}

bool EnterPVP(const std::string& type, const std::string& targetUID, int castleID, bool isSimulate,
              callback_sro cb) {
  constexpr Request<std::string, std::string, bool, int> kRequest{
      "EnterPVP", {"type", "targetUID", "isSimulate", {"castleID", Unless{"-1"}}}};
  // A castle counts in practice alone: with castleID 5 a real fight still gives -1.
  return kRequest(type, targetUID, isSimulate, isSimulate ? castleID : -1, std::move(cb));
}

}  // namespace ServerAPI
