// Whole files in one go, and the folder where the program keeps what must outlive it. Names that
// come from data go through SafePath.h first.
#pragma once

#include <optional>
#include <string>
#include <string_view>

// Without a slash at its end. By default the user's own data folder.
const std::string& PersistentFolder();
void SetPersistentFolder(std::string folder);

// None when there is no such file or it cannot be read.
std::optional<std::string> ReadFile(const std::string& path);

enum class FileAccess { Shared, OwnerOnly };

// Replaces the file at once and as a whole: whoever reads it, or whatever fails, there is the old
// content or the new. Makes missing folders. Throws std::runtime_error when it cannot be done.
void WriteFile(const std::string& path, std::string_view content,
               FileAccess access = FileAccess::Shared);

bool FileExists(const std::string& path);
// A missing file counts as removed.
bool RemoveFile(const std::string& path);
