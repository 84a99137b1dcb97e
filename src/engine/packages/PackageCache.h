// The packages that this device has downloaded, kept by name and hash in the persistent folder. The
// hash is the SHA-256 digest of a package's bytes in lower-case hexadecimal. Any thread may call
// this.
#pragma once

#include <string>
#include <string_view>

namespace PackageCache {
// The file of that package, its bytes checked against the hash; empty when there is none. A damaged
// file is deleted.
std::string Find(std::string_view name, std::string_view hash);
// Keeps the package in place of its earlier versions and answers its file; empty when it could not
// be written.
std::string Store(std::string_view name, std::string_view hash, std::string_view bytes);
// False where something would not go.
bool Clear();

std::string HashOf(std::string_view bytes);
// Empty when the file cannot be read.
std::string HashOfFile(const std::string& file);
}  // namespace PackageCache
