// The server's time, what a new day there means for a request, and the notice of its maintenance.
#include <algorithm>
#include <initializer_list>
#include <stdexcept>

#include "core/files/Base64.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/settings/SystemConfig.h"
#include "core/texts/LanguageLoader.h"
#include "core/time/RetryPause.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/values/Clock.h"
#include "engine/values/Json.h"
#include "engine/values/SteadyClock.h"
#include "model/ClientData.h"
#include "net/APIData.h"
#include "net/AccountAPI.h"
#include "net/Ports.h"
#include "net/ServerAPI.h"
#include "net/ServerUtil.h"

namespace {
// In UTC and by the steady clock; the smallest date before the server has told its time.
struct State {
  DateTime serverTime, syncedAt;
  DateTime lastRequest;
  bool timeSynchronizing = false;
};
State& Current() { return Singleton<State>(); }

struct Synchronizing {
  Synchronizing() { Current().timeSynchronizing = true; }
  ~Synchronizing() { Current().timeSynchronizing = false; }
};

constexpr TimeSpan kSyncInterval{1800 * TimeSpan::kPerSecond};

Routine AskServerTime(ServerAPI::callback_json cb) {
  Synchronizing synchronizing;
  // Another request may have read the clock to learn of a new day, and must be the one to do so.
  co_await NextFrame();
  RetryPause pause;
  while (true) {
    auto response = std::make_shared<ServerResponseObject>();
    co_await ServerUtil::RESTCall("GetServerTime", {}, response);
    if (response->IsDuplicateLogin) co_return;
    if (!response->HasNoReply() && !response->Result.empty()) {
      if (cb) cb(response->Result);
      co_return;
    }
    LogWarning("Get server time failed, retry...");
    co_await pause.Next();
  }
}

// Notices are short. Longer texts are not searched: an account may well hold the words in some
// chat.
constexpr size_t kLongestNotice = 1 << 14;
}  // namespace

DateTime ServerUtil::serverTime() {
  const State& state = Current();
  if (state.syncedAt == DateTime::MinValue) {
    SyncServerTime();
    return Clock::Now();
  }
  TimeSpan elapsed = std::max(SteadyClock::Now() - state.syncedAt, TimeSpan());
  if (elapsed > kSyncInterval) SyncServerTime();
  return Clock::ToLocal(state.serverTime + elapsed);
}

void ServerUtil::SetServerTime(int64_t timeTicks) {
  Current().serverTime = DateTime::FromUnixMilliseconds(timeTicks);
  Current().syncedAt = SteadyClock::Now();
  LogInfo("Sync server time success, now time is " + serverTime().ToString());
}

void ServerUtil::SyncServerTime() {
  // Before the settings have come there is nobody to ask.
  if (!SystemConfig::instance().global().Contains("game_server_address")) return;
  ServerAPI::GetServerTime([](const std::string& json) {
    APIData::Response reply;  // sets the clock as it is read
    ReadJson(json, reply);
  });
}

bool ServerAPI::GetServerTime(callback_json cb) {
  if (Current().timeSynchronizing) return false;
  StartRoutine(AskServerTime(std::move(cb)), "GetServerTime");
  return true;
}

void APIData::Response::SetTimeTicks(int64_t milliseconds) {
  // A damaged number lies beyond the calendar, where no time goes on.
  const bool isInside = DateTime::FromUnixMilliseconds(milliseconds).Year() < 9999;
  if (milliseconds > 0 && isInside) ServerUtil::SetServerTime(milliseconds);
}

// ---- A new day.

bool ServerUtil::isCrossDays(DateTime d1, DateTime d2, int timeZone) {
  if (d1 == DateTime::MinValue || d2 == DateTime::MinValue) return false;
  TimeSpan offset = TimeSpan::FromHours(timeZone);
  DateTime midnight = (Clock::ToUtc(d1) + offset).Date() + TimeSpan::FromDays(1);
  return midnight <= Clock::ToUtc(d2) + offset;
}

bool ServerUtil::HasDayChanged() {
  DateTime now = serverTime();
  DateTime last = std::exchange(Current().lastRequest, now);
  ConfigIntData& config = ConfigIntData::GetInstance();
  return config.IsLoaded() && isCrossDays(last, now, config.GetConfig("_timeZone"));
}

bool ServerUtil::CanActiveCrossDayProcess(std::string_view functionName) {
  std::string name(functionName);
  std::transform(name.begin(), name.end(), name.begin(),
                 [](char letter) { return letter >= 'A' && letter <= 'Z' ? letter + 32 : letter; });
  if (name.find("cashier") != name.npos) return false;
  const NetPorts& ports = NetPorts::Current();
  if (!ports.isInLobby() || ports.isInTutorial()) return false;
  std::string flag = ConfigStringData::GetInstance().GetConfig("2_lobby_crossDay_TutorialFlag");
  return flag.empty() || ClientData::instance().HasFlag(flag);
}

// ---- Maintenance.

bool ServerUtil::CheckMaintenanceKeyword(std::string_view text) {
  if (text.size() > kLongestNotice) return false;
  return text.find("伺服器維修中") != text.npos || text.find("伺服器維護中") != text.npos;
}

std::string ServerUtil::GetMaintenaceFakeResponse(std::string_view text) {
  if (text.size() > kLongestNotice) return {};
  try {
    return FromBase64(Json::Parse(FromBase64(text))["output"].ToText());
  } catch (const std::invalid_argument&) {
    return {};
  }
}

bool ServerUtil::IsInMaintenance(std::string_view text) {
  return CheckMaintenanceKeyword(text) || CheckMaintenanceKeyword(GetMaintenaceFakeResponse(text));
}

std::string ServerUtil::ReadNotice(std::string_view text) {
  std::string decoded = GetMaintenaceFakeResponse(text);
  Json notice = Json::Parse(decoded.empty() ? text : decoded);
  // Some notices are the bare words.
  if (!notice.IsObject()) notice = Json::Object({{"errorCode", -1}, {"result", text}});
  std::string message = notice["result"].ToText();
  if (message.starts_with("@{")) notice.Set("result", LanguageLoader::ProcessString(message));
  return notice.Write();
}
