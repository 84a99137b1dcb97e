// A desktop follows a link into the game by starting the program once more. That second start hands
// the link to the game that runs already, and ends.
//
// Links may hold tokens, so both sides make sure that the other is the same user's.
#pragma once

#include <string>
#include <vector>

class LinkInbox {
 public:
  // Stays empty where another game with the same persistent folder was there first.
  LinkInbox();
  LinkInbox(const LinkInbox&) = delete;
  ~LinkInbox();

  // What has come since the last call. Never waits.
  std::vector<std::string> Take();

  // False when no game runs that takes it.
  static bool HandOver(const std::string& link);

 private:
  int listener_ = -1;
  // Connected, and their link is still to come.
  std::vector<int> senders_;
};
