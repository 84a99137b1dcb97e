// Links that lead from outside into the game, as a sign-in page uses to send the player back. The
// platform hands them over, on the main thread.
#pragma once

#include <functional>
#include <string>
#include <vector>

class DeepLinks {
 public:
  using Listener = std::function<void(const std::string& link)>;

  // The link that started the program; empty when none did.
  std::string launchLink;

  // The number takes the listener out again.
  int Listen(Listener listener);
  void StopListening(int number);
  void Deliver(const std::string& link);

 private:
  std::vector<std::pair<int, Listener>> listeners_;
  int lastNumber_ = 0;
};
