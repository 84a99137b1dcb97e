// A layer belongs to one object alone; what is put below it has to be given the same one.
#pragma once

#include "engine/objects/Object.h"

inline void SetLayerOfAll(Object& top, int layer) {
  top.SetLayer(layer);
  for (Object* child : top.Children()) SetLayerOfAll(*child, layer);
}
