// By how much a background or a logo is moved, turned and enlarged from where the screen has it.
#pragma once

#include "engine/values/Fields.h"
#include "engine/values/VectorFields.h"

struct TransformOffset {
  Vec3 localPosition, localScale, localRotate;

  FIELDS(TransformOffset, void, localPosition, localScale, localRotate)
};
