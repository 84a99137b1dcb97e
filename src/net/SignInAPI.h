// What is asked about signing in, and about moving an account to another device. The replies are in
// net/APIData.h and net/LoginResult.h.
#pragma once

#include <string>

#include "net/Request.h"

class Json;

namespace ServerAPI {

// This device's memory of who the player is.
void AddLocalIdentity(RequestParameters& parameters, const char* key);
// What the portal knows of the player.
void AddPortalParameters(RequestParameters& parameters, const char*);

// ---- Signing in.
inline constexpr Query<> DownloadClientInfo{
    "GetClientInfo", {}, kFree, Tell::NobodySignedInElsewhere, 0.5f};
inline constexpr Request<std::string> Login{
    "Login",
    {{"userCache", AddLocalIdentity}, "loginCode", AddPortalParameters},
    kFree,
    Tell::Always};
// The avatar is a JSON object.
inline constexpr Request<std::string, std::string, Json> CreateAvatar{
    "CreateAvatar",
    {{"UID", AddLocalUserID}, "name", "eventName", "avatar"},
    "CreateAvatar",
    Tell::NobodySignedInElsewhere,
    0.5f};
// Reports that signing in through the portal has failed, with anything more that may help.
bool SDKFailedWarning(const std::string& failedAPI, const RequestParameters& extraParam,
                      callback_sro cb);

// ---- Moving an account.
inline constexpr Query<> GetTransferID{"GetTransferID"};
inline constexpr Request<std::string, std::string> SetTransferPassword{"SetTransferPassword",
                                                                       {"transferID", "password"}};
inline constexpr Query<std::string, std::string> CheckTransferStatus{
    "CheckTransferStatus", {{"originSeqID", AddLocalUserID}, "transferID", "password"}};
// Without a device the one that this is.
bool UseTransferID(const std::string& transferID, const std::string* deviceID,
                   const std::string& transferPassword, callback_sro cb);
inline constexpr Request<std::string, std::string> BindDeviceID{
    "BindDeviceID", {"deviceID_old", "deviceID_new", AddPortalParameters}};

}  // namespace ServerAPI
