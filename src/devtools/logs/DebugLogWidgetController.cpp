/*
 * Only registers the component; its methods are all defined in its header.
 */
#include "devtools/logs/DebugLogWidgetController.h"

#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollView.h"

REGISTER_COMPONENT(DebugLogWidgetController);
