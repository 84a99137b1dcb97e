// The one way from a name that comes from data (a package, a table, an archive's entry) to a file.
#pragma once

#include <optional>
#include <string>
#include <string_view>

// `name` below `folder`. None when it is empty or could lead out of the folder: absolute names,
// drive names and steps to the parent are refused, with either kind of slash.
std::optional<std::string> SafePath(std::string_view folder, std::string_view name);
