/*
 * Joins a folder and a name, refusing names that could lead out of it.
 */
#include "engine/files/SafePath.h"

#include <algorithm>

namespace {
constexpr std::string_view kSlashes = "/\\";

bool HasParentStep(std::string_view name) {
  while (!name.empty()) {
    std::string_view step = name.substr(0, name.find_first_of(kSlashes));
    if (step == "..") return true;
    // Skips the slash as well, except after the last step, which has none.
    name.remove_prefix(std::min(step.size() + 1, name.size()));
  }
  return false;
}
}  // namespace

std::optional<std::string> SafePath(std::string_view folder, std::string_view name) {
  bool absolute = name.find_first_of(kSlashes) == 0;
  bool drive = name.size() > 1 && name[1] == ':';
  // System calls would end the path at a zero byte.
  bool cut = name.find('\0') != std::string_view::npos;
  if (name.empty() || absolute || drive || cut || HasParentStep(name)) return {};
  std::string path(folder);
  if (!path.empty() && !path.ends_with('/')) path += '/';
  return path.append(name);
}
