/*
 * Hands out the UIPorts that FillPort<UIPorts> holds as current.
 */
#include "ui/framework/Ports.h"

#include "core/Port.h"

UIPorts& UIPorts::Current() { return FillPort<UIPorts>::Current(); }
