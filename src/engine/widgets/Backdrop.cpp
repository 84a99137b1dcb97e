/*
 * Takes the widget on its own object when no picture is named.
 */
#include "engine/widgets/Backdrop.h"

#include "engine/objects/Object.h"
#include "engine/widgets/Widget.h"

REGISTER_COMPONENT(Backdrop);

void Backdrop::created() {
  if (!picture) picture = GetComponent<Widget>();
}
