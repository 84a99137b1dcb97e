// Everything that the client asks of the game server. The catalogue below has a line for each
// request; net/Request.h says how to call them. What a request changes comes back in its reply,
// which is merged into the account by ProcessUpdateUserData, or at once by Merge:
//
//   ServerAPI::UseCoupon(code, ServerAPI::Merge("coupon", [](APIData::UserDataResponse& reply) {
//     ... the account is up to date ...
//   }));
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "net/Request.h"

class Component;
class Json;
struct Notify;
struct UserInfo;
struct UserInfoPrivate;

namespace APIData {
struct Response;
struct UserDataResponse;
}  // namespace APIData

namespace ServerAPI {

// ---- Callbacks.
using callback = std::function<void()>;
using callback_json = std::function<void(const std::string& json)>;
// `errorRes` is the server's text for the player. There is a record only after a success.
using callback_process =
    std::function<void(bool isFailed, int errorCode, const std::string& errorRes,
                       const std::shared_ptr<APIData::UserDataResponse>& userDataRes)>;

// What the client itself reports in place of the server's numbers.
struct ERROR {
  static constexpr int NO_ERROR = 0;
  static constexpr int WARNING = -1;
  static constexpr int BACK_LOBBY = -2;
  static constexpr int BACK_TITLE = -3;
  static constexpr int BIND_GUEST_FAILED = -5;
  static constexpr int BIND_GUEST_SDK_FAILED = -6;
  // The request failed, its reply was empty, was no record, or could not be read.
  static constexpr int CONNECT = -10;
  static constexpr int RESULT_EMPTY = -11;
  static constexpr int RESULT_NULL = -12;
  static constexpr int RESULT_UNREADABLE = -13;
  static constexpr int NOT_ENOUGH_DEF_POINT = -20;
  static constexpr int OUT_OF_LIMIT_PLAYLOG = -21;
  static constexpr int ALREADY_TRANSFERRED = -30;
  static constexpr int CREATE_AVATAR_NAME_ERROR = -110;
};

// ---- The account's data.
// Asks for those collections, for what others have put into UserDataAdditionUpdateList, and for the
// daily ones until the day's announcement has been seen. `cb` is called once all is merged.
struct Refresh {
  // Otherwise a failure takes the player to the title.
  bool needRetryWhenFailed = false;
  // Lets the lobby show what is new.
  bool triggerLobbyThings = false;
  // Off: gives way to a refresh that is on its way already.
  bool forceRequest = true;
  bool isClientCrossDay = false;
};
bool GetUserData(std::vector<std::string> collectionList, Refresh how, callback cb = {});
// Collections that the next refresh brings along.
std::vector<std::string>& UserDataAdditionUpdateList();

// Takes a reply into ClientData and tells whoever listens. `cb` hears nothing when the server sends
// the player to the title or back to the lobby.
void ProcessUpdateUserData(const ServerResponseObject& SRO, bool triggerLobbyThings,
                           const callback_process& cb);

// The usual end of a screen's request, for where a callback is wanted. Covers the screen until the
// request has ended, merges the reply and calls `done`. A failure is shown with the captions
// "2_lobby_" + key, and `closed` follows when it is one that a new try may mend. With a screen in
// front, nothing is called once that screen is gone.
using MergeDone = std::function<void(APIData::UserDataResponse& reply)>;
callback_sro Merge(std::string key, MergeDone done = {}, callback closed = {});
callback_sro Merge(const Component& screen, std::string key, MergeDone done = {},
                   callback closed = {});

// ---- Replies that are no part of the account.
// Answers whether the server agreed, with the reply's text. Nothing is called when the player has
// to sign in again.
using CheckedReply = std::function<void(bool isSuccess, const std::string& json)>;
void ProcessResponse(const ServerResponseObject& response, const CheckedReply& endCB);
// Shows why a request failed. The record may be null.
void ProcessResponseFailed(const ServerResponseObject& response, const APIData::Response* record,
                           std::string_view key, callback closeCB = {});
void ProcessResponseFailed(int errorCode, const std::string& errorRes, std::string_view key,
                           callback closeCB = {});

// ---- Requests that stand in each other's way.
bool IsDoingAPI();
bool IsAPILocked(Lock name);
void SetAPILocker(Lock name, bool value);
// For a new start at the title.
void UnlockAPI();

// ---- Sources of what many requests tell.
// This device's memory of who the player is, or its user id alone.
void AddLocalIdentity(RequestParameters& parameters, const char* key);
void AddLocalUserID(RequestParameters& parameters, const char* key);
// What the portal knows of the player.
void AddPortalParameters(RequestParameters& parameters, const char*);
void AddPortalAccount(RequestParameters& parameters, const char*);

// ---- Signing in. The replies are in net/APIData.h and net/LoginResult.h.
inline constexpr Request<> DownloadClientInfo{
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

// ---- Moving an account to another device.
inline constexpr Request<> GetTransferID{"GetTransferID"};
inline constexpr Request<std::string, std::string> SetTransferPassword{"SetTransferPassword",
                                                                       {"transferID", "password"}};
inline constexpr Request<std::string, std::string> CheckTransferStatus{
    "CheckTransferStatus", {{"originSeqID", AddLocalUserID}, "transferID", "password"}};
// Without a device the one that this is.
bool UseTransferID(const std::string& transferID, const std::string* deviceID,
                   const std::string& transferPassword, callback_sro cb);
inline constexpr Request<std::string, std::string> BindDeviceID{
    "BindDeviceID", {"deviceID_old", "deviceID_new", AddPortalParameters}};

// ---- The player's profile.
inline constexpr Request<std::shared_ptr<UserInfo>, std::shared_ptr<UserInfoPrivate>> ChangeProfile{
    "ChangeProfile", {"userdata", "userdataprivate"}};
inline constexpr Request<std::shared_ptr<UserInfo>, std::shared_ptr<UserInfoPrivate>>
    ChangeProfileFirst{"ChangeProfileFirst", {"userdata", "userdataprivate"}};

// ---- The system.
// Never asked twice at once, and again until it is answered.
bool GetServerTime(callback_json cb);
// Flags are sent one after the other.
void SetFlag(const std::string& flag, callback_sro cb = {});
inline constexpr Request<std::string> UseCoupon{"UseCoupon", {"code"}, kBusy};
inline constexpr Request<Notify> SetNotifyFinish{"SetNotifyFinish", {"notify"}};
// Numbers of WebViewParam.
inline constexpr Request<int, int> GetWebviewContent{"GetWebviewContent", {"type", "state"}};
inline constexpr Request<> GetAnnouncement{"GetAnnouncement"};
inline constexpr Request<std::string> CheckCaptcha{"CheckCaptcha", {"captcha"}};

}  // namespace ServerAPI
