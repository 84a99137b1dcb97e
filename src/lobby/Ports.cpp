/*
 * Hands callers the LobbyPorts that FillPort keeps for everyone.
 */
#include "lobby/Ports.h"

#include "core/Port.h"

LobbyPorts& LobbyPorts::Current() { return FillPort<LobbyPorts>::Current(); }
