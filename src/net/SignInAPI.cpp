/*
 * Supplies the sign-in parameters that callers do not pass, and sends the two requests that need
 * more than a fixed description. The Add functions serve as fillers in request descriptions, here
 * and in the header, and write straight into the parameters being built.
 */
#include "net/SignInAPI.h"

#include "engine/device/Device.h"
#include "model/ClientData.h"
#include "model/account/LocalDataCacheObject.h"
#include "net/Ports.h"

namespace ServerAPI {

void AddLocalIdentity(RequestParameters& parameters, const char* key) {
  parameters.Add(key, ClientData::instance().myLocalDataCache);
}

// The second argument goes unused because the portal brings its own key. Without a key or values
// nothing is added.
void AddPortalParameters(RequestParameters& parameters, const char*) {
  NetPorts::PortalParameters portal = NetPorts::Current().portalParameters();
  if (!portal.key.empty() && !portal.values.IsNull()) parameters.Add(portal.key, portal.values);
}

bool SDKFailedWarning(const std::string& failedAPI, const RequestParameters& extraParam,
                      callback_sro cb) {
  // Built by hand, since extraParam can hold any number of entries, which a fixed list of names
  // cannot express.
  constexpr RequestKind kKind{.endpoint = "SDKFailedWarning", .tell = Tell::Always};
  const NetPorts::PortalAccount account = NetPorts::Current().portalAccount();
  RequestParameters parameters;
  parameters.Add("failedAPI", failedAPI);
  AddLocalIdentity(parameters, "userCache");
  parameters.Add("thirdPartyData_user_id", account.gameAccount);
  parameters.Add("thirdPartyData_isBound", account.isGuest);
  parameters.Add("thirdPartyData_token", account.token);
  parameters.AddAll(extraParam);
  return Send(kKind, std::move(parameters), std::move(cb));
}

bool UseTransferID(const std::string& transferID, const std::string* deviceID,
                   const std::string& transferPassword, callback_sro cb) {
  // The three values go in order to the names without a filler: transferID, deviceID and password.
  constexpr Request<std::string, std::string, std::string> kRequest{
      "UseTransferID",
      {{"originSeqID", AddLocalUserID}, "transferID", "deviceID", "password", AddPortalParameters}};
  return kRequest(transferID, deviceID ? *deviceID : Device::Current().ID(), transferPassword,
                  std::move(cb));
}

}  // namespace ServerAPI
