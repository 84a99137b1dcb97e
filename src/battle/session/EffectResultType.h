// The kinds of numbers and words that float over a fighter.
#pragma once

#include <functional>

#include "engine/values/Vector.h"

enum class EffectResultType { Damage = 0, Critical = 1, Heal = 2, Miss = 3, Immunity = 4 };

// Shows one of them at a place of the battlefield; the usual size is 1.
using PopEffectResult =
    std::function<void(Vec3 position, int number, EffectResultType type, float size)>;
