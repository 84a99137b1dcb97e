// Starts in the workshop and opens one of its pages: the template "workshop/page-NAME".
//
//   PlayerOnPage player("clips");
#pragma once

#include <string>

#include "player/Player.h"

class PlayerOnPage : public Player {
 public:
  explicit PlayerOnPage(const std::string& name) : Player({.scene = "99_Workshop"}) {
    WaitFor("workshop_pages", 60);
    Tap("workshop_pages");
    Open(name);
  }

  void TurnTo(const std::string& name) {
    Tap("workshop_back");
    Open(name);
  }

 private:
  void Open(const std::string& name) {
    WaitFor("workshop_page_" + name);
    Wait(0.05f);
    Tap("workshop_page_" + name);
  }
};
