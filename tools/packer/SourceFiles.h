// Reading what people edit, and writing what the packer makes of it.
#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/Json.h"

// These throw ContentProblem.
std::string ReadSource(const std::filesystem::path& file);
Json ReadSourceJson(const std::filesystem::path& file);

// All files below a folder, sorted, without hidden ones; none when there is no such folder.
std::vector<std::filesystem::path> FilesBelow(const std::filesystem::path& folder);

// From now on the workshop's package and the developers' scenes ("99_...") count as hidden.
void LeaveOutDevelopersContent();

// Leaves a file alone that already holds these bytes; else writes it beside and renames it.
void WriteResult(const std::filesystem::path& file, std::string_view bytes);
