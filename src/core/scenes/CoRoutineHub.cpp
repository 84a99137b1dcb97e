#include "core/scenes/CoRoutineHub.h"

#include "engine/Singleton.h"

// Hands out the one hub through the engine's Singleton.
CoRoutineHub& CoRoutineHub::GetInstance() { return Singleton<CoRoutineHub>(); }
