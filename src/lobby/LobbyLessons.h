// The tutorials that wait in the hall, by how far the player has come. Each begins when nothing
// lies over the hall, and leaves the player wherever it has led. The next one waits until she has
// played a quest.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class LobbyLessons : public Component {
 public:
  // Begins the one that is due. False for none, and for one that has to wait.
  bool TriggerTutorial();
  // Nothing lies over the hall, or nothing but the quests' map.
  bool LiesOpen(bool isMapEnough = false) const;

  void afterFrame() override;

 private:
  bool Open(const char* uiName);

  bool isOpen_ = false, isOneWaiting_ = false;
  // One of them does not wait for the player to leave the map.
  bool isMapEnough_ = false;
  // How many quests she had won when the last one began. None since she entered the lobby: she may
  // come from a battle.
  std::optional<size_t> wonBefore_;
  // Those that are due and had nothing to show.
  std::vector<std::string> passedOver_;

  FIELDS(LobbyLessons, Component)
};
