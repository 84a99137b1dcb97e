// Lets the controls of a lobby screen lead back to the lobby.
#pragma once

#include "engine/objects/ComponentType.h"

class BackLobbyFlag : public Component {
 public:
  void BackToLobby();
  void CloseAllUI();

 private:
  FIELDS(BackLobbyFlag, Component)
  OPERATIONS(BackLobbyFlag, BackToLobby, CloseAllUI)
};
