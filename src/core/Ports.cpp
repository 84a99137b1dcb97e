/*
 * Hands out the one port that FillPort makes and fills.
 */
#include "core/Ports.h"

#include "core/Port.h"

CorePorts& CorePorts::Current() { return FillPort<CorePorts>::Current(); }
