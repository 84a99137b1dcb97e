// A request that a screen waits for:
//
//   constexpr FailureCaptions kReceive{"2_lobby_gift_receiveList", "2_lobby_gift_receiveFailed"};
//
//   const Answer answer = co_await Ask(kReceive, ServerAPI::ReceiveGifts, uuids);
//   if (answer.isLost) Close();
//   if (!answer) co_return;
//   ... the account is up to date ...
//
// It covers the screen, waits for the lock that the request needs, sends, and merges the reply into
// the account, also when the routine has ended meanwhile. It shows a failure and goes on when the
// player has read it. It ends exactly once, whatever happens to the request.
//
// When the answer is lost, the server may have carried the request out all the same, unless it is a
// Query (net/Request.h). So the account is fetched anew before the routine goes on, and every open
// screen hears of it (UIViewAnimate::AccountFetched): players see what they have before they try
// again.
//
// Any line of a catalogue can be asked, or anything else whose last argument is the callback.
// A reply that is no part of the account comes with its own record:
//
//   const auto entry = co_await AskFor<APIData::EnterBattleResult>(kEnter, ServerAPI::EnterBattle);
//   if (entry) seed = entry->randomSeed;
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/loop/Routine.h"
#include "engine/values/Fields.h"
#include "masterdata/items/Stuff.h"
#include "net/APIData.h"
#include "net/Request.h"

namespace APIData {
struct UserDataResponse;
}

// Ids of captions; an empty one says nothing.
struct FailureCaptions {
  // Stands in front of "error_connect" or "error_resultEmpty" when no answer came.
  std::string_view unanswered;
  // Stands above the server's own words when it refuses.
  std::string_view refused;
  std::string_view title = "uipop_system";
  // A refusal without the server's words then goes without `refused` too.
  bool needsWords = false;
};

// How a request ended.
struct Outcome {
  explicit operator bool() const { return !isDropped && errorCode >= 0; }
  bool IsUnanswered() const;
  // For a player who is being sent elsewhere: no screen may go on with it, or change the scene.
  void Drop();
  // The message for the player: `unanswered` or `refused`, which are texts here, and the reason.
  std::string Explain(const std::string& unanswered, const std::string& refused) const;
  std::string Explain(const FailureCaptions& captions) const;

  // Below 0 for a failure: the server's number, or one of ServerAPI::ERROR.
  int errorCode = 0;
  // What the server says to the player about it.
  std::string errorRes;
  // No answer came, or the server wants the player back in the lobby. Most screens close then.
  bool isLost = false;
  // Nobody knows whether the server has carried it out; the account has been fetched anew since.
  bool isInDoubt = false;
  // There is nothing to show: the player has declined or is being sent to another scene.
  bool isDropped = false;
  // The reply as it came.
  std::string text;
};

// There is a record after every success. One of a reply's own kind is there after a refusal too.
template <typename Record>
struct AnswerOf : Outcome {
  Record* operator->() const { return reply.get(); }
  std::shared_ptr<Record> reply;
};
using Answer = AnswerOf<APIData::UserDataResponse>;

// The reply's own lines; none when it has none.
std::vector<Stuff> RewardsOf(const Answer& answer);
std::vector<Stuff> BonusOf(const Answer& answer);

// Where the captions alone do not say it: Ask({.captions = kBuy, .followsUp = true}, ...)
struct Asking {
  FailureCaptions captions;
  // The lobby then shows what is new: a level gained, a feature that has opened.
  bool followsUp = false;
  // Off for what goes on in the background, which leaves an account in doubt to the next refresh.
  bool covers = true;
  // Off where the caller looks at the failure first; ShowFailure does the usual.
  bool showsFailure = true;
};

// Ends when the player has read it; at once after a success and for a request that was dropped.
Routine ShowFailure(FailureCaptions captions, Outcome outcome);
// What Ask does about an account in doubt, for callers who find only later that a reply says
// nothing. False when the player is being sent elsewhere, as to the title where it does not come. A
// battle goes on as if it had come.
RoutineOf<bool> FetchAnew();

// ---------------------------------------------------------------------------------------------

namespace Asked {
// False while another request has the lock; it is then called again.
using Send = std::function<bool(ServerAPI::callback_sro)>;
// Makes the record of a reply that the server has sent, and answers its head; null when it cannot.
using Read = std::function<const APIData::Response*(const std::string& text, std::string* why)>;

RoutineOf<Answer> Merged(Asking asking, Send send);
RoutineOf<Outcome> Unmerged(Asking asking, Send send, Read read);

template <typename Request, typename... Arguments>
Send Bind(Request request, Arguments... arguments) {
  return [=](ServerAPI::callback_sro cb) { return request(arguments..., std::move(cb)); };
}

template <typename Record>
RoutineOf<AnswerOf<Record>> WithRecord(Asking asking, Send send) {
  const auto record = std::make_shared<std::shared_ptr<Record>>();
  const Read read = [record](const std::string& text, std::string* why) {
    if (!ReadJson(text, *record, why)) record->reset();
    return static_cast<const APIData::Response*>(record->get());
  };
  Outcome outcome = co_await Unmerged(asking, std::move(send), read);
  co_return AnswerOf<Record>{std::move(outcome), *record};
}
}  // namespace Asked

template <typename Request, typename... Arguments>
RoutineOf<Answer> Ask(const Asking& asking, Request request, Arguments... arguments) {
  return Asked::Merged(asking, Asked::Bind(request, std::move(arguments)...));
}
template <typename Request, typename... Arguments>
RoutineOf<Answer> Ask(const FailureCaptions& captions, Request request, Arguments... arguments) {
  return Ask(Asking{captions}, request, std::move(arguments)...);
}

// The record derives from APIData::Response.
template <typename Record, typename Request, typename... Arguments>
RoutineOf<AnswerOf<Record>> AskFor(const Asking& asking, Request request, Arguments... arguments) {
  return Asked::WithRecord<Record>(asking, Asked::Bind(request, std::move(arguments)...));
}
template <typename Record, typename Request, typename... Arguments>
RoutineOf<AnswerOf<Record>> AskFor(const FailureCaptions& captions, Request request,
                                   Arguments... arguments) {
  return AskFor<Record>(Asking{captions}, request, std::move(arguments)...);
}
