// How a widget or figure is painted: one of the special looks by name, with its colour and
// strength. "plain", "greyscale", "flash" (towards the colour), "outline" (the colour around the
// whole shape) and "dissolve" (eaten away, with the colour as glowing edge).
#pragma once

#include <cstdint>
#include <string_view>

#include "engine/values/Color.h"

struct Shader {
  enum class Look : uint8_t { Plain, Greyscale, Flash, Outline, Dissolve };

  Look look = Look::Plain;
  Color color;
  // From 0, as without a shader, to 1. An outline's width in interface units.
  float amount = 1;

  Shader() = default;
  // An unknown name paints plainly and is logged.
  explicit Shader(std::string_view name, Color color = {}, float amount = 1);
  std::string_view Name() const;
  friend bool operator==(const Shader&, const Shader&) = default;
};
