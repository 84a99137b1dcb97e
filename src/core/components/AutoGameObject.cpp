/*
 * Each operation acts on the component's own object: it destroys it or switches its active state.
 */
#include "core/components/AutoGameObject.h"

#include "engine/objects/Object.h"

REGISTER_COMPONENT(AutoGameObject);

void AutoGameObject::DestorySelf() { GetObject().Destroy(); }
void AutoGameObject::ActiveSelf() { SetActive(true); }
void AutoGameObject::DisactiveSelf() { SetActive(false); }
