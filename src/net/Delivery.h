// A request on its way to the game server, with all the times that it has to be sent: after an
// answer that says nothing, and with a new session once the old one has ended.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/loop/Routine.h"
#include "net/RequestParameters.h"
#include "net/ServerResponseObject.h"
#include "net/ServerUtil.h"

class WebRequest;

struct Delivery {
  // Ends when `output` says how it went.
  static Routine Send(std::shared_ptr<Delivery> delivery);

  std::string host, function;
  RequestParameters parameters;
  std::shared_ptr<ServerResponseObject> output;

  // Requests about the session itself, which have a cipher of their own.
  bool IsAboutSession() const { return function == "CreateSession" || function == "CheckCaptcha"; }
  void Fail(std::string reason, bool isDisconnect = false);
  void Succeed(std::string reply);
  // With the notice of a maintenance, as it came.
  void SucceedWithNotice(std::string_view text);
  // The player has been sent to a new sign-in meanwhile, or is on the way there. No session begins
  // for it any more, and no puzzle.
  bool IsLeftBehind() const { return signIn == 0 || signIn != ServerUtil::SignIn(); }

  // With which it was last sent; none for functions without one.
  std::optional<ServerUtil::Session> session;
  const int signIn = ServerUtil::SignIn();
  int renewals = 0, resends = 0;
  // The server is being maintained, and the reply says so.
  bool isNotice = false;
};

enum class Next { Done, SendAgain, RenewSession };
// Takes what came back into `output`, unless the request has to be sent again.
Next ReadAnswer(WebRequest& request, Delivery& delivery);
