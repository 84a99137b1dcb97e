// How a movement gathers and loses speed on its way from 0 to 1. The "Back" and "Elastic" kinds
// leave that range for a moment.
#pragma once

#include <cstdint>
#include <string_view>

enum class Ease : uint8_t {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InExpo,
  OutExpo,
  InOutExpo,
  InBack,
  OutBack,
  InOutBack,
  InElastic,
  OutElastic,
  InOutElastic,
  InBounce,
  OutBounce,
  InOutBounce,
};

constexpr std::string_view kEaseNames[] = {
    "linear",       "inSine",   "outSine",   "inOutSine",  "inQuad",    "outQuad",
    "inOutQuad",    "inCubic",  "outCubic",  "inOutCubic", "inExpo",    "outExpo",
    "inOutExpo",    "inBack",   "outBack",   "inOutBack",  "inElastic", "outElastic",
    "inOutElastic", "inBounce", "outBounce", "inOutBounce"};
constexpr auto& NamesOf(Ease) { return kEaseNames; }

float Apply(Ease ease, float factor);
