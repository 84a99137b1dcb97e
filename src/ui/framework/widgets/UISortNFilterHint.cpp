/*
 * Registers a component that holds data and does nothing itself.
 */
#include "ui/framework/widgets/UISortNFilterHint.h"

REGISTER_COMPONENT(UISortNFilterHint);
