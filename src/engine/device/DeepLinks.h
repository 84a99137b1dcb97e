// Links that lead from outside into the game, as a sign-in page uses to send the player back. The
// platform hands them over, on the main thread.
#pragma once

#include <string>

#include "engine/values/Signal.h"

class DeepLinks {
 public:
  // The link that started the program; empty when none did.
  std::string launchLink;

  // The number takes the listener out again.
  int Listen(Signal<const std::string&>::Listener listener) {
    return followed_.Add(std::move(listener));
  }
  void StopListening(int number) { followed_.Remove(number); }
  void Deliver(const std::string& link) {
    followed_.Tell([] { return "a link into the game"; }, link);
  }

 private:
  Signal<const std::string&> followed_;
};
