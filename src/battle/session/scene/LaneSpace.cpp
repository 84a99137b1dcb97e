/*
 * Copies an object into a scene as an inactive child and gives the whole copy its new parent's
 * layer.
 */
#include "battle/session/scene/LaneSpace.h"

#include "battle/rules/BattleDataCache.h"
#include "engine/sound/AudioSource.h"

namespace {
void SetLayerBelow(Object& object, int layer) {
  object.SetLayer(layer);
  for (Object* child : object.Children()) SetLayerBelow(*child, layer);
}
}  // namespace

Object& LaneSpace::CopyInto(const Object& original, Object& parent) {
  Object& copy = Object::Copy(original, {&parent, Object::CopyOptions::Active::No});
  SetLayerBelow(copy, parent.Layer());
  if (BattleDataCache::isLobbyMode) {
    // The copy is still inactive here, so the clips are gone before a caller shows it.
    for (AudioSource* source : copy.GetAllInChildren<AudioSource>(true)) source->SetClip(nullptr);
  }
  return copy;
}
