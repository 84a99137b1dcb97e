/*
 * Sends a request once the lock is free and turns its reply into an Outcome. Merged and Unmerged
 * differ in the `take` they hand to Carry: one merges the reply into the account, the other reads
 * a record of its own. Carry then shows a failure and, for an account in doubt, fetches it anew.
 * Request and routine share the outcome by pointer, so a late reply still has a place to go. An
 * outcome starts as dropped, and only Conclude lifts that.
 */
#include "ui/framework/screens/Ask.h"

#include <string>

#include "core/scenes/EventNote.h"
#include "core/texts/Caption.h"
#include "core/texts/LanguageLoader.h"
#include "engine/Log.h"
#include "engine/loop/Called.h"
#include "net/CollectionName.h"
#include "net/Ports.h"
#include "net/ServerAPI.h"
#include "net/ServerUtil.h"
#include "net/UserDataResponse.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UILoading.h"
#include "ui/framework/screens/UIPopUp_.h"

namespace {
using Error = ServerAPI::ERROR;

std::string CaptionOrNothing(std::string_view id) {
  return id.empty() ? std::string() : Caption::Get(std::string(id));
}

void Conclude(Outcome& outcome, const ServerResponseObject& response, int errorCode,
              std::string errorRes = {}) {
  outcome.isDropped = false;
  outcome.errorCode = errorCode;
  outcome.errorRes = std::move(errorRes);
  outcome.isLost = outcome.IsUnanswered() || errorCode == Error::BACK_LOBBY;
  outcome.isInDoubt = ServerAPI::NoteDoubt(response, errorCode);
}

// Waits until no other request has the lock. One that the player has left behind is not sent.
Routine SendInTurn(Asked::Send send, ServerAPI::callback_sro answered) {
  // A new sign-in while waiting for the lock ends the loop with nothing sent, and the outcome
  // stays dropped.
  const int signIn = ServerUtil::SignIn();
  for (bool isTaken = false; !isTaken && signIn == ServerUtil::SignIn();) {
    co_await Called([&](std::function<void()> done) {
      // `answered` and `done` are held by value, as the reply may come after this routine has
      // ended. The outcome is filled before `done` lets the routine go on.
      isTaken = send([answered, done](ServerResponseObject& response) {
        answered(response);
        done();
      });
    });
    if (!isTaken) co_await NextFrame();
  }
}

// `take` concludes the outcome. It runs whether or not anybody still waits.
Routine Carry(Asking asking, Asked::Send send, std::shared_ptr<Outcome> outcome,
              ServerAPI::callback_sro take) {
  outcome->isDropped = true;
  {
    // Both hold it: the request while it is on its way, the routine until it goes on.
    const auto cover = asking.covers ? UILoading::Cover() : nullptr;
    co_await SendInTurn(std::move(send), [cover, outcome, take](ServerResponseObject& response) {
      // Nothing is concluded here, so the outcome stays dropped: no message is shown and the
      // caller does not go on.
      if (response.IsDuplicateLogin) return;
      if (!response.HasNoReply()) outcome->text = response.Result;
      take(response);
    });
  }
  // The block above has ended, so the routine no longer holds its cover while the player reads the
  // message.
  if (asking.showsFailure) co_await ShowFailure(asking.captions, *outcome);
  // Fetched only after the message has been read. Where the fetch does not come the outcome is
  // dropped, so that the caller does not act on an old account.
  if (outcome->isInDoubt && asking.covers && !co_await FetchAnew()) outcome->Drop();
}

void TakeRecord(const ServerResponseObject& response, const Asked::Read& read, Outcome& outcome) {
  if (response.HasNoReply()) return Conclude(outcome, response, Error::CONNECT);
  if (response.Result.empty()) return Conclude(outcome, response, Error::RESULT_EMPTY);
  std::string problems;
  const APIData::Response* head = read(response.Result, &problems);
  // No record and no reason is a reply that holds nothing; no record with a reason is one that
  // cannot be read, and only that is logged.
  if (!head && problems.empty()) return Conclude(outcome, response, Error::RESULT_NULL);
  if (!head) {
    LogError("A reply of " + std::to_string(response.Result.size()) +
             " bytes cannot be read: " + problems);
    return Conclude(outcome, response, Error::RESULT_UNREADABLE);
  }
  std::string words = LanguageLoader::ProcessString(head->result);
  // With `reLogin` set this is passed by: the outcome stays dropped and the pop-up leads to the
  // title scene.
  if (!head->reLogin) return Conclude(outcome, response, head->errorCode, std::move(words));
  UIPopUp_::Open(Caption::Get("uipop_system"), words,
                 [] { NetPorts::Current().switchScene(GoScene::Title); });
}
}  // namespace

// Clears the error and the doubt as well; the outcome still counts as no success, since its
// operator bool looks at isDropped.
void Outcome::Drop() { *this = {.isDropped = true}; }

bool Outcome::IsUnanswered() const {
  return errorCode == Error::CONNECT || errorCode == Error::RESULT_EMPTY;
}

std::string Outcome::Explain(const std::string& unanswered, const std::string& refused) const {
  if (IsUnanswered()) {
    return unanswered +
           Caption::Get(errorCode == Error::CONNECT ? "error_connect" : "error_resultEmpty");
  }
  // The line break stands only between two texts that both exist. If neither does, the error's
  // number is shown, or "error_jsonParse" for a reply without a usable record.
  const std::string words = refused + (refused.empty() || errorRes.empty() ? "" : "\n") + errorRes;
  if (!words.empty()) return words;
  const bool isReadable = errorCode != Error::RESULT_NULL && errorCode != Error::RESULT_UNREADABLE;
  return isReadable ? Caption::Get("errorCode", std::to_string(errorCode))
                    : Caption::Get("error_jsonParse");
}

std::string Outcome::Explain(const FailureCaptions& captions) const {
  if (IsUnanswered()) return Explain(CaptionOrNothing(captions.unanswered), {});
  const bool isBare = captions.needsWords && errorRes.empty();
  return Explain({}, isBare ? "" : CaptionOrNothing(captions.refused));
}

std::vector<Stuff> RewardsOf(const Answer& answer) {
  // `reply` is tested first because the arrow operator goes through it, and it is null when no
  // reply was merged.
  return answer.reply && answer->rewardList ? *answer->rewardList : std::vector<Stuff>();
}

std::vector<Stuff> BonusOf(const Answer& answer) {
  return answer.reply && answer->bonusList ? *answer->bonusList : std::vector<Stuff>();
}

Routine ShowFailure(FailureCaptions captions, Outcome outcome) {
  if (outcome || outcome.isDropped) co_return;
  co_await Inform(CaptionOrNothing(captions.title), outcome.Explain(captions));
}

RoutineOf<bool> FetchAnew() {
  const auto cover = UILoading::Cover();
  const bool hasCome = co_await Called([](std::function<void()> done) {
    // By name: a refresh on its way may have taken what NoteDoubt has left for the next.
    ServerAPI::GetUserData(APIData::CollectionName::GetChangeableCollection(),
                           {.needRetryWhenFailed = true}, std::move(done));
  });
  using EventNote::EventName;
  // Told only after the new data has come, and still under the cover, which lasts until this
  // routine ends.
  if (hasCome) EventNote::EventNote::TriggerEvent(EventName::AccountFetched);
  co_return hasCome;
}

RoutineOf<Answer> Asked::Merged(Asking asking, Send send) {
  const auto answer = std::make_shared<Answer>();
  const auto merge = [answer, followsUp = asking.followsUp](ServerResponseObject& response) {
    // The inner callback borrows `response` and `answer` by reference, so it has to run before
    // ProcessUpdateUserData returns.
    ServerAPI::ProcessUpdateUserData(
        response, followsUp, [&](bool, int errorCode, const std::string& errorRes, auto reply) {
          Conclude(*answer, response, errorCode, errorRes);
          answer->reply = std::move(reply);
        });
  };
  co_await Carry(asking, std::move(send), answer, merge);
  co_return *answer;
}

RoutineOf<Outcome> Asked::Unmerged(Asking asking, Send send, Read read) {
  const auto outcome = std::make_shared<Outcome>();
  const auto take = [outcome, read](ServerResponseObject& response) {
    TakeRecord(response, read, *outcome);
  };
  co_await Carry(asking, std::move(send), outcome, take);
  co_return *outcome;
}
