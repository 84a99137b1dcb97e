// The colours of the lines and numbers of a battle in turns.
#pragma once

#include "engine/values/Color.h"

namespace TurnColors {
constexpr Color kBlack{0, 0, 0}, kWhite{1, 1, 1};
constexpr Color kRed{1, 0, 0}, kGreen{0, 1, 0}, kBlue{0, 0, 1};
constexpr Color kYellow{1, 235 / 255.f, 4 / 255.f};
constexpr Color kMP{0.5f, 0.5f, 1}, kDrainedHP{1, 1, 0.3f};
constexpr Color kElementPlain{0.314f, 0.271f, 1}, kElementStrong{0.5f, 0.5f, 1},
    kElementWeak{1, 0.5f, 0.5f};
}  // namespace TurnColors
