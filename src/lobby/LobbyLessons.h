// The tutorials that wait in the hall, by how far the player has come. Each begins when nothing
// lies over the hall, and leaves the player wherever it has led. The next one waits until she has
// come back from there and done something of her own.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class LobbyLessons : public Component {
 public:
  // Begins the one that is due. False for none, and for one that has to wait.
  bool TriggerTutorial();

  void afterFrame() override;

 private:
  // Whoever enters the lobby comes from something of her own.
  static constexpr int kAfterADeed = 2;

  bool LiesOpen() const;
  bool Open(const char* uiName);

  bool isOpen_ = false, isOneWaiting_ = false;
  // How often she has come back to the open hall since the last one.
  int returns_ = kAfterADeed;
  // Those that are due and had nothing to show.
  std::vector<std::string> passedOver_;

  FIELDS(LobbyLessons, Component)
};
