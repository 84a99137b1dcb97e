/*
 * Passes both operations on to CorePorts; CloseAllUI closes the screens before it goes back.
 */
#include "core/components/BackLobbyFlag.h"

#include "core/Ports.h"

REGISTER_COMPONENT(BackLobbyFlag);

void BackLobbyFlag::BackToLobby() { CorePorts::Current().backToLobby(); }

void BackLobbyFlag::CloseAllUI() {
  CorePorts::Current().closeLobbyScreens();
  BackToLobby();
}
