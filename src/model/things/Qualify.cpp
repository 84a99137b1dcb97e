#include "model/things/Qualify.h"

#include "core/Ports.h"

bool Qualify::HasQualify() const { return GetEndTime() > CorePorts::Current().serverTime(); }
