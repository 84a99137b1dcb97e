// The one way in which requests are sent. Each kind of request is a line in the catalogue of its
// feature (GiftAPI.h, GuildAPI.h ...) that says what it is called, what it tells, and when it gives
// way to others:
//
//   inline constexpr Request<std::string> UseCoupon{"UseCoupon", {"code"}, kBusy};
//   inline constexpr Query<> GetGiftList{"GetGiftList"};
//
// and is then called like a function, with a value for each plain key and at last the callback:
//
//   bool wasTaken = ServerAPI::UseCoupon(code, [](ServerResponseObject& response) { ... });
//
// A Query only reads. Requests may overlap, and answers overtake each other; so where a change was
// answered while a Query was on its way, what the Query brings may be older: it is thrown away and
// asked for again. When the answer to anything but a Query is lost, the server may have carried it
// out all the same: the account is in doubt, and is fetched anew (NoteDoubt in net/ServerAPI.h).
//
// A callback is let go as soon as its request has ended, whether it was called or not, and at once
// when the request was refused. So what must be undone on every path, such as the cover over the
// screen (UILoading::Cover), belongs into what the callback holds.
#pragma once

#include <array>
#include <functional>
#include <initializer_list>
#include <string>
#include <vector>

#include "net/RequestParameters.h"
#include "net/ServerResponseObject.h"

namespace ServerAPI {

using callback_sro = std::function<void(ServerResponseObject& response)>;
using Numbers = std::vector<int>;
using Texts = std::vector<std::string>;

// A value, as JSON, for which the key is left out: {"mode", Unless{"-1"}}.
struct Unless {
  const char* json;
};

// What a request tells under a key: the next value that it is called with, or what a function adds
// that knows where to find it.
struct Parameter {
  using Source = void (*)(RequestParameters& parameters, const char* key);
  constexpr Parameter() = default;
  constexpr Parameter(const char* key, Source source = nullptr) : key(key), source(source) {}
  constexpr Parameter(Source source) : source(source) {}
  constexpr Parameter(const char* key, Unless unless) : key(key), unless(unless.json) {}

  const char* key = nullptr;
  Source source = nullptr;
  const char* unless = nullptr;
};

// The player's user id.
void AddLocalUserID(RequestParameters& parameters, const char* key);

// While a request with the same lock is on its way, another one is refused, and Ask waits for it
// (ui/framework/screens/Ask.h). Requests without a lock go side by side.
using Lock = const char*;
inline constexpr Lock kFree = nullptr;
// For everything that changes or pays something: one at a time.
inline constexpr Lock kBusy = "busy";

// Who is told when a request ended because the player is being sent to a new sign-in.
enum class Tell {
  NobodySentAway,
  // Those that a new day has sent away are told.
  NobodySignedInElsewhere,
  Always,
};

struct RequestKind {
  // Adds what functions know, up to the next key that takes a value; answers that one.
  const Parameter& AddKnown(RequestParameters& to, size_t& next) const;

  const char* endpoint;
  std::array<Parameter, 8> parameters{};
  Lock lock = kFree;
  Tell tell = Tell::NobodySentAway;
  // Seconds before it is sent.
  float delay = 0;
  bool isQuery = false;
  // Whether a lost answer puts the account in doubt. That of a Query never does.
  bool leavesDoubt = true;
};

// False when the request was refused: nothing is sent, and `cb` is never called.
bool Send(const RequestKind& kind, RequestParameters parameters, callback_sro cb);
// Whatever is on its way.
void SendAnyway(const RequestKind& kind, RequestParameters parameters, callback_sro cb);

template <typename... Arguments>
class Request {
 public:
  constexpr Request(const char* endpoint, std::initializer_list<Parameter> parameters = {},
                    Lock lock = kFree, Tell tell = Tell::NobodySentAway, float delay = 0)
      : kind_{endpoint, {}, lock, tell, delay} {
    size_t count = 0, plain = 0;
    for (const Parameter& parameter : parameters) {
      kind_.parameters[count++] = parameter;
      plain += !parameter.source;
    }
    // Stops the compiler: there must be a key for each value.
    if (plain != sizeof...(Arguments)) throw endpoint;
  }

  bool operator()(const Arguments&... arguments, callback_sro cb = {}) const {
    RequestParameters parameters;
    size_t next = 0;
    (AddValue(parameters, kind_.AddKnown(parameters, next), arguments), ...);
    kind_.AddKnown(parameters, next);
    return Send(kind_, std::move(parameters), std::move(cb));
  }

  // For one that is sent or told again where its answer is lost.
  constexpr Request WithoutDoubt() const {
    Request harmless = *this;
    harmless.kind_.leavesDoubt = false;
    return harmless;
  }

  const RequestKind& Kind() const { return kind_; }

 protected:
  RequestKind kind_;

 private:
  template <typename T>
  static void AddValue(RequestParameters& to, const Parameter& parameter, const T& value) {
    if (!parameter.unless || WriteJson(value) != parameter.unless) to.Add(parameter.key, value);
  }
};

template <typename... Arguments>
class Query : public Request<Arguments...> {
 public:
  constexpr Query(const char* endpoint, std::initializer_list<Parameter> parameters = {},
                  Lock lock = kFree, Tell tell = Tell::NobodySentAway, float delay = 0)
      : Query(Request<Arguments...>(endpoint, parameters, lock, tell, delay)) {}
  constexpr explicit Query(Request<Arguments...> request) : Request<Arguments...>(request) {
    this->kind_.isQuery = true;
  }
};

}  // namespace ServerAPI
