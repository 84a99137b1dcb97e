/*
 * Refreshes the player's account from the server, part by part, and deals with refreshes that
 * fail. Parts still owed wait in one shared list: each refresh that is sent takes it over whole,
 * and Wanted puts the names back if they do not come. A failure leads either to Retry, which calls
 * GetUserData again after a pause, or to GiveUp. The retry count is shared by all refreshes and
 * goes back to zero only when GetUserData finds it used up, not after a success.
 */
#include "core/settings/ClientConfig.h"
#include "core/texts/Caption.h"
#include "core/time/RetryPause.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/values/Contains.h"
#include "engine/values/TextFormat.h"
#include "model/ClientData.h"
#include "net/CollectionName.h"
#include "net/Ports.h"
#include "net/ServerAPI.h"
#include "net/ServerUtil.h"

namespace ServerAPI {
namespace {
constexpr RequestKind kGetUserData{
    .endpoint = "GetUserData", .lock = "GetUserData", .isQuery = true};
constexpr int kMaxRetries = 3;

struct State {
  std::vector<std::string> additions;
  // Since the player was last sent to the title for it.
  int retryGetUserDataCount = 0;
  RetryPause pause;
};
State& Current() { return Singleton<State>(); }

void ReturnToTitle(const std::string& message) {
  // The scene changes when the dialog is closed, not before.
  NetPorts::Current().showMessage(Caption::Get("uipop_system"), message,
                                  [] { NetPorts::Current().switchScene(GoScene::Title); });
}

// A battle goes on without it: what has not come, the hall asks for.
void GiveUp(const std::string& message, const callback& cb) {
  // Outside a battle `cb` is never called, as the title takes over. In a battle the message is not
  // shown and `cb` runs although the data is missing.
  if (!NetPorts::Current().isInBattle()) return ReturnToTitle(message);
  if (cb) cb();
}

// Keeps the order of the list and adds no name twice. The names are taken by value because they
// are moved out one by one.
void AddMissing(std::vector<std::string> names, std::vector<std::string>& list) {
  for (std::string& name : names) {
    if (!Contains(list, name)) list.push_back(std::move(name));
  }
}

void AddDailyCollections(std::vector<std::string>& list) {
  // Until this mark counts as watched, each refresh asks for the daily parts as well.
  if (ClientConfig::AlreadyWatched(ClientConfigKey::ForString::lastUpdate_announcement)) return;
  AddMissing(APIData::CollectionName::GetDailyUpdateCollection(), list);
}

std::string Explain(int errorCode, const std::string& errorRes) {
  switch (errorCode) {
    case ERROR::RESULT_NULL:
      return Caption::Get("2_lobby_getUserData");
    case ERROR::RESULT_EMPTY:
      return Caption::Get("error_resultEmpty");
    case ERROR::CONNECT:
      return Caption::Get("error_connect");
    default:
      // The server's own text, if there is one, gets a line of its own above the code.
      return (errorRes.empty() ? "" : errorRes + "\n") +
             Caption::Get("errorCode", std::to_string(errorCode)) + "\n" +
             Caption::Get("uipop_returnTitle");
  }
}

// The parts that a refresh asks for. Those that do not come are left to the next one.
class Wanted {
 public:
  explicit Wanted(std::vector<std::string> names) : names(std::move(names)) {}
  // Runs once the last holder lets go, so the names also return when the answer's callback is
  // dropped without being called.
  ~Wanted() {
    if (!haveCome) AddMissing(names, UserDataAdditionUpdateList());
  }
  // A copy would keep its own haveCome and could put back names that have arrived.
  Wanted(const Wanted&) = delete;

  const std::vector<std::string> names;
  bool haveCome = false;
};

// After a while, unless it has been tried often enough.
Routine Retry(std::vector<std::string> collectionList, Refresh how, callback cb) {
  const int signIn = ServerUtil::SignIn();
  // Failures 1 to 3 each wait for the next pause. The fourth raises the count to 4 and does not
  // wait, because GetUserData then gives up at once.
  if (++Current().retryGetUserDataCount <= kMaxRetries) co_await Current().pause.Next();
  // Another sign-in has begun during the pause: the old refresh ends here without calling `cb`.
  if (signIn != ServerUtil::SignIn()) co_return;
  // Lets the retry past the check of the lock. The change of day is not reported a second time.
  how.forceRequest = true;
  how.isClientCrossDay = false;
  GetUserData(std::move(collectionList), how, std::move(cb));
}
}  // namespace

std::vector<std::string>& UserDataAdditionUpdateList() { return Current().additions; }

// Notes the parts that a lost answer may have changed, so that the next refresh asks for them.
// True if it did.
bool NoteDoubt(const ServerResponseObject& response, int errorCode) {
  const bool isLost = errorCode == ERROR::CONNECT || errorCode == ERROR::RESULT_EMPTY ||
                      errorCode == ERROR::RESULT_NULL || errorCode == ERROR::RESULT_UNREADABLE;
  // Before the sign-in there is no account that could be.
  if (!isLost || !response.LeavesDoubt || !ClientData::instance().myProfile) return false;
  AddMissing(APIData::CollectionName::GetChangeableCollection(), UserDataAdditionUpdateList());
  return true;
}

// False means that nothing was sent, either because the lock is held, where `cb` is not called, or
// because the retries are used up.
bool GetUserData(std::vector<std::string> collectionList, Refresh how, callback cb) {
  if (!how.forceRequest && IsAPILocked(kGetUserData.lock)) return false;
  if (Current().retryGetUserDataCount > kMaxRetries) {
    Current().retryGetUserDataCount = 0;
    Current().pause = {};
    SetAPILocker(kGetUserData.lock, false);
    // Put back before GiveUp, so that a refresh started from `cb` already finds them.
    AddMissing(std::move(collectionList), UserDataAdditionUpdateList());
    GiveUp(
        Caption::Get("2_lobby_getUserData_tooManyTimes") + "\n" + Caption::Get("uipop_returnTitle"),
        cb);
    return false;
  }
  // Empties the shared list before sending, so names noted while this request is under way are
  // kept for the next one.
  AddMissing(std::exchange(UserDataAdditionUpdateList(), {}), collectionList);
  AddDailyCollections(collectionList);

  RequestParameters parameters;
  parameters.Add("isClientCrossDay", how.isClientCrossDay);
  // Has to come before the list is moved into Wanted.
  parameters.Add("collectionList", collectionList);
  const auto wanted = std::make_shared<Wanted>(std::move(collectionList));
  auto finish = [wanted, how, cb](bool isFailed, int errorCode, const std::string& errorRes,
                                  const std::shared_ptr<APIData::UserDataResponse>&) {
    wanted->haveCome = !isFailed;
    if (!isFailed) {
      if (cb) cb();
    } else if (how.needRetryWhenFailed) {
      LogWarning(
          Format("isFailed?{0}, errorCode:{1}, errorRes:{2}", isFailed, errorCode, errorRes));
      // Retry gets a copy of the names. Wanted puts them back too, but AddMissing keeps them from
      // being asked for twice.
      StartRoutine(Retry(wanted->names, how, cb), "GetUserData");
    } else {
      GiveUp(Explain(errorCode, errorRes), cb);
    }
  };
  SendAnyway(kGetUserData, std::move(parameters),
             [finish = std::move(finish), how](ServerResponseObject& response) {
               ProcessUpdateUserData(response, how.triggerLobbyThings, finish);
             });
  return true;
}

}  // namespace ServerAPI

std::vector<std::string> APIData::CollectionName::GetDailyUpdateCollection() {
  return {USER_DATA, ITEM,     CARD,     ASSET,   QUALIFY,  SUPPORT, LOGIN_BONUS,
          FLAG,      FLAGTIME, PLAY_LOG, BENEFIT, CAMPAIGN, PRESET};
}

// NoteDoubt adds the whole set, since a lost answer does not tell which parts it changed.
std::vector<std::string> APIData::CollectionName::GetChangeableCollection() {
  return {USER_DATA, ITEM, QUALIFY, CARD, ASSET, FLAG,       PLAY_LOG, BENEFIT,
          PRESET,    SHOP, CASHIER, GIFT, TASK,  EXPEDITION, Farming,  KNIGHT_DATA};
}
