/*
 * After each frame, makes its object cover the union of the areas of the content's active
 * children, taken in the parent's space and widened by the padding on each side.
 */
#include "engine/widgets/FitAround.h"

#include "engine/widgets/Areas.h"
#include "engine/widgets/ProgressBar.h"

REGISTER_COMPONENT(FitAround);

void FitAround::afterFrame() {
  const Object& parent = *GetObject().Parent();
  std::optional<Rect> all;
  for (const Object* child : content->Children()) {
    if (!child->IsActiveSelf()) continue;
    const Rect area = AreaIn(parent, *child, AreaOf(*child));
    all = all ? Union(*all, area) : area;
  }
  const Rect wanted = all ? Rect{all->center, all->size + padding * 2} : Rect();
  if (wanted.size != GetObject().Size() || wanted.center != GetObject().Position().XY()) {
    Cover(GetObject(), wanted);
  }
}
