// What all requests to the game server have in common. Each feature has a catalogue of its own
// (net/Request.h). What a request changes comes back in its reply, which ProcessUpdateUserData
// merges into the account. A screen does not do that by hand: it waits with Ask
// (ui/framework/screens/Ask.h).
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "net/Request.h"

namespace APIData {
struct Response;
struct UserDataResponse;
}  // namespace APIData

namespace ServerAPI {

// ---- Callbacks.
using callback = std::function<void()>;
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
// daily ones until the day's announcement has been seen. `cb` is called once all is merged. What
// does not come is left to the next refresh, and the player is sent to the title. A battle goes on
// instead: there `cb` is called all the same.
struct Refresh {
  // Otherwise the first failure is the last.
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

// Takes note of how a request has ended. True when the server may have carried it out though nobody
// can know: its answer was lost, and it was no Query. The next refresh then brings whatever it may
// have changed. The number is one of ERROR, or the server's.
bool NoteDoubt(const ServerResponseObject& response, int errorCode);

// Takes a reply into ClientData and tells whoever listens. `cb` hears nothing when the server sends
// the player to the title or back to the lobby.
void ProcessUpdateUserData(const ServerResponseObject& SRO, bool triggerLobbyThings,
                           const callback_process& cb);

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

}  // namespace ServerAPI
