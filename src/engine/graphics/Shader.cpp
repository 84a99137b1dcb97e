/*
 * Turns the name of a look into its enum value and back through one table.
 */
#include "engine/graphics/Shader.h"

#include <algorithm>
#include <iterator>
#include <string>

#include "engine/Log.h"

namespace {
// In the order of Look, since the position is cast to the value: "flash" at 2 is Look::Flash.
constexpr std::string_view kNames[] = {"plain", "greyscale", "flash", "outline", "dissolve"};
}

Shader::Shader(std::string_view name, Color color, float amount) : color(color), amount(amount) {
  const auto* found = std::find(std::begin(kNames), std::end(kNames), name);
  if (found != std::end(kNames)) {
    look = static_cast<Look>(found - kNames);
  } else if (!name.empty()) {
    // An empty name stays plain without a message.
    LogWarning("Unknown shader: " + std::string(name));
  }
}

std::string_view Shader::Name() const { return kNames[static_cast<int>(look)]; }
