/*
 * Judges from the objects themselves, not from pixels, what is shown, readable and within a
 * finger's reach. ShownObjects walks the trees of the scenes; the other functions take a single
 * object or label and look at its clipping, its alpha or what EventSystem finds at its place.
 */
#include "player/Sight.h"

#include "engine/objects/Scene.h"
#include "engine/widgets/Areas.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"

namespace {
// An inactive object ends the walk for its whole branch, so children that are active themselves
// stay out as well.
void AddShown(Object& object, std::vector<Object*>& shown) {
  if (!object.IsActive()) return;
  shown.push_back(&object);
  for (Object* child : object.Children()) AddShown(*child, shown);
}
}  // namespace

std::vector<Object*> ShownObjects() {
  std::vector<Object*> shown;
  for (Scene* scene : SceneManager::All()) {
    for (Object* root : scene->Roots()) AddShown(*root, shown);
  }
  return shown;
}

bool IsClippedAway(const Object& object) {
  // Only the middle counts: a row that is cut by the list's edge still passes while its centre is
  // in view.
  const Vec3 middle = object.ToWorld({AreaOf(object).center.x, AreaOf(object).center.y, 0});
  for (const Object* above = object.Parent(); above; above = above->Parent()) {
    const Panel* panel = above->Get<Panel>();
    // The point is brought into each panel's own space before the test, and one panel that leaves
    // it out is enough.
    if (panel && panel->clipping && !panel->FinalClip().Contains(above->ToLocal(middle).XY())) {
      return true;
    }
  }
  return false;
}

bool CanBeRead(const Label& label) {
  // At exactly 0.5 a fading label does not count yet.
  return label.IsActiveAndEnabled() && label.FinalAlpha() > 0.5f && !label.Text().empty() &&
         !IsClippedAway(label.GetObject());
}

Object* TouchedAt(const Object& object) {
  return EventSystem::ObjectAt(EventSystem::ScreenPlaceOf(object));
}

bool IsReached(const Object& object) {
  const Object* touched = TouchedAt(object);
  // An icon on a button counts for the button, and a button for the label on it, but a sibling
  // lying on top does not.
  return touched &&
         (touched == &object || touched->IsChildOf(object) || object.IsChildOf(*touched));
}
