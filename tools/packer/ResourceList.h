// The catalogue that the asset viewer lists (ResourceListData), made from what the packages hold.
#pragma once

#include <filesystem>
#include <vector>

#include "PackageSource.h"

// Adds it to the package "workshop" as the text "ResourceList". Players have neither.
void AddResourceList(const std::filesystem::path& content, std::vector<PackageSource>& packages);
