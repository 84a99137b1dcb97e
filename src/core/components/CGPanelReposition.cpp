/*
 * Puts its object at its starting place while Sidechain is active, else at Position, also without
 * a Sidechain.
 */
#include "core/components/CGPanelReposition.h"

#include "engine/objects/Object.h"

REGISTER_COMPONENT(CGPanelReposition);

void CGPanelReposition::started() { pos_ = GetObject().Position(); }

void CGPanelReposition::frame() {
  GetObject().SetPosition(Sidechain && Sidechain->IsActive() ? pos_ : Position);
}
