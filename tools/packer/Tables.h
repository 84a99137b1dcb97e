// The master data that the client downloads: an archive of tables, each enciphered with the key of
// local files.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

std::vector<std::filesystem::path> TableFiles(const std::filesystem::path& content);
// The bytes of "table/clientData.zip". Throws ContentProblem.
std::string PackTables(const std::filesystem::path& content);
