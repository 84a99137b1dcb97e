#include "net/ServerAPI.h"

#include <algorithm>
#include <deque>

#include "core/scenes/TrackLogController.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "core/texts/LanguageLoader.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/device/Device.h"
#include "engine/loop/FrameLoop.h"
#include "model/ClientData.h"
#include "model/account/LocalDataCacheObject.h"
#include "net/APIData.h"
#include "net/Ports.h"
#include "net/ServerUtil.h"

namespace ServerAPI {

// ---- Flags of the account.

namespace {
constexpr RequestKind kSetFlag{.endpoint = "SetFlag", .lock = "SetFlag", .tell = Tell::Always};

struct WaitingFlag {
  std::string flag, player;
  callback_sro cb;
};
std::deque<WaitingFlag>& WaitingFlags() { return Singleton<std::deque<WaitingFlag>>(); }

std::string Player() {
  const auto& identity = ClientData::instance().myLocalDataCache;
  return identity ? identity->seqID : std::string();
}

void SendNextFlag() {
  std::deque<WaitingFlag>& waiting = WaitingFlags();
  // Another one may have signed in meanwhile.
  std::erase_if(waiting, [](const WaitingFlag& entry) { return entry.player != Player(); });
  if (IsAPILocked(kSetFlag.lock) || waiting.empty()) return;
  const auto [flag, player, cb] = std::move(waiting.front());
  waiting.pop_front();
  bool isTutorialEnd = flag == ProjectConfig::TUTORIAL_FLAG_END;
  if (isTutorialEnd && !ClientData::instance().HasFlag(flag)) {
    TrackLogController::GetInstance().LogEvent({TrackLogType::newguidance});
  }
  RequestParameters parameters;
  parameters.Add("flag", flag);
  Send(kSetFlag, std::move(parameters), [cb](ServerResponseObject& response) {
    if (cb) FrameLoop::Guard([&] { cb(response); }, [] { return "the callback of SetFlag"; });
    SendNextFlag();
  });
}
}  // namespace

void SetFlag(const std::string& flag, callback_sro cb) {
  std::deque<WaitingFlag>& waiting = WaitingFlags();
  const bool isWaiting = std::ranges::any_of(waiting, [&](const WaitingFlag& other) {
    return other.flag == flag && other.player == Player();
  });
  if (!flag.empty() && !isWaiting) waiting.push_back({flag, Player(), std::move(cb)});
  SendNextFlag();
}

// ---- Replies.

namespace {
void ShowSystemMessage(const std::string& message, callback closed = {}) {
  NetPorts::Current().showMessage(Caption::Get("uipop_system"), message, std::move(closed));
}
}  // namespace

void ProcessResponse(const ServerResponseObject& response, const CheckedReply& endCB) {
  std::shared_ptr<APIData::Response> reply;
  std::string problems;
  if (!response.HasNoReply() && !response.Result.empty() &&
      !ReadJson(response.Result, reply, &problems)) {
    LogError("A reply of " + std::to_string(response.Result.size()) +
             " bytes cannot be read: " + problems);
    reply = nullptr;
  }
  if (reply && reply->reLogin) {
    return ShowSystemMessage(LanguageLoader::ProcessString(reply->result),
                             [] { NetPorts::Current().switchScene(GoScene::Title); });
  }
  bool isSuccess = reply && reply->errorCode >= 0;
  if (endCB) endCB(isSuccess, isSuccess ? response.Result : std::string());
}

void ProcessResponseFailed(const ServerResponseObject& response, const APIData::Response* record,
                           std::string_view key, callback closeCB) {
  if (response.HasNoReply()) return ProcessResponseFailed(ERROR::CONNECT, "", key, closeCB);
  if (response.Result.empty()) return ProcessResponseFailed(ERROR::RESULT_EMPTY, "", key, closeCB);
  if (!record) return ProcessResponseFailed(ERROR::NO_ERROR, "", key, closeCB);
  ProcessResponseFailed(record->errorCode, LanguageLoader::ProcessString(record->result), key,
                        closeCB);
}

void ProcessResponseFailed(int errorCode, const std::string& errorRes, std::string_view key,
                           callback closeCB) {
  std::string caption = "2_lobby_" + std::string(key);
  if (errorCode == ERROR::CONNECT || errorCode == ERROR::RESULT_EMPTY) {
    const char* reason = errorCode == ERROR::CONNECT ? "error_connect" : "error_resultEmpty";
    return ShowSystemMessage(Caption::Get(caption) + Caption::Get(reason), std::move(closeCB));
  }
  std::string message = Caption::Get(caption + "_failed");
  if (!errorRes.empty()) message += "\n" + errorRes;
  ShowSystemMessage(message, errorCode == ERROR::BACK_LOBBY ? std::move(closeCB) : callback());
}

}  // namespace ServerAPI
