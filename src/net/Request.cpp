#include "net/Request.h"

#include <map>
#include <memory>

#include "engine/Singleton.h"
#include "engine/loop/Routine.h"
#include "model/ClientData.h"
#include "model/account/LocalDataCacheObject.h"
#include "net/ServerAPI.h"
#include "net/ServerUtil.h"

namespace ServerAPI {
namespace {
// Who has each lock, by a number that grows with every one taken; 0 for nobody.
struct Locks {
  std::map<std::string, uint64_t, std::less<>> holders;
  uint64_t last = 0;
};
Locks& Current() { return Singleton<Locks>(); }

// Lets go of what it has taken, unless another one has it by now.
class HeldLock {
 public:
  explicit HeldLock(Lock name) : name_(name) {
    if (name_) number_ = Current().holders[name_] = ++Current().last;
  }
  ~HeldLock() {
    if (!name_) return;
    uint64_t& holder = Current().holders[name_];
    if (holder == number_) holder = 0;
  }
  HeldLock(const HeldLock&) = delete;

 private:
  Lock name_;
  uint64_t number_ = 0;
};

// How many of the requests that may change the account have been answered or lost. Where it grows
// while another request is on its way, nobody knows which of the two the server has handled first.
struct Changes {
  uint64_t ended = 0;
};
Changes& Known() { return Singleton<Changes>(); }

Routine SendQuery(RequestKind kind, RequestParameters parameters,
                  std::shared_ptr<ServerResponseObject> response) {
  uint64_t ended;
  do {
    ended = Known().ended;
    co_await ServerUtil::RESTCall(kind.endpoint, parameters, response);
  } while (ended != Known().ended && !response->HasNoReply() && !response->IsDuplicateLogin);
}

Routine SendChange(RequestKind kind, RequestParameters parameters,
                   std::shared_ptr<ServerResponseObject> response) {
  const uint64_t ended = Known().ended;
  co_await ServerUtil::RESTCall(kind.endpoint, std::move(parameters), response);
  response->IsOvertaken = ended != Known().ended;
  ++Known().ended;
}

bool IsTold(Tell tell, const ServerResponseObject& response) {
  if (tell == Tell::Always) return true;
  if (response.IsDuplicateLogin) return false;
  return !response.IsPassDay || tell == Tell::NobodySignedInElsewhere;
}

Routine Run(RequestKind kind, RequestParameters parameters, std::unique_ptr<HeldLock> lock,
            callback_sro cb) {
  if (kind.delay > 0) co_await Seconds(kind.delay);
  auto response = std::make_shared<ServerResponseObject>();
  co_await (kind.isQuery ? SendQuery : SendChange)(kind, std::move(parameters), response);
  response->LeavesDoubt = kind.leavesDoubt && !kind.isQuery;
  lock.reset();
  if (cb && IsTold(kind.tell, *response)) cb(*response);
}
}  // namespace

const Parameter& RequestKind::AddKnown(RequestParameters& to, size_t& next) const {
  static constexpr Parameter kNone;
  while (next < parameters.size()) {
    const Parameter& parameter = parameters[next++];
    if (!parameter.source) return parameter;
    parameter.source(to, parameter.key);
  }
  return kNone;
}

bool Send(const RequestKind& kind, RequestParameters parameters, callback_sro cb) {
  if (kind.lock && IsAPILocked(kind.lock)) return false;
  SendAnyway(kind, std::move(parameters), std::move(cb));
  return true;
}

void SendAnyway(const RequestKind& kind, RequestParameters parameters, callback_sro cb) {
  StartRoutine(
      Run(kind, std::move(parameters), std::make_unique<HeldLock>(kind.lock), std::move(cb)),
      kind.endpoint);
}

void AddLocalUserID(RequestParameters& parameters, const char* key) {
  const auto& identity = ClientData::instance().myLocalDataCache;
  parameters.Add(key, identity ? identity->seqID : std::string());
}

bool IsDoingAPI() { return IsAPILocked(kBusy); }

bool IsAPILocked(Lock name) {
  auto lock = Current().holders.find(name);
  return lock != Current().holders.end() && lock->second != 0;
}

void SetAPILocker(Lock name, bool value) { Current().holders[name] = value ? ++Current().last : 0; }

void UnlockAPI() {
  Current().holders.clear();
  ServerUtil::BeginSignIn();
}

}  // namespace ServerAPI
