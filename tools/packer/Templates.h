// Checks every screen against the components that the program has: unknown components, fields,
// operations, paths and assets are found here and not by a player.
#pragma once

#include <filesystem>
#include <vector>

struct PackageSource;

// Throws ContentProblem that names every problem with its file and line. What was sound before is
// read again only when something in it has changed; `memory` is the file that keeps this.
void CheckTemplates(const std::filesystem::path& content,
                    const std::vector<PackageSource>& packages,
                    const std::filesystem::path& memory);
