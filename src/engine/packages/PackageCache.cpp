/*
 * Keeps package files on disk, each in a folder for its package's name and itself named by its
 * SHA-256 hash. Store empties that folder before it writes, and Find reads a file back and
 * compares its digest with the hash before it answers the path. Nothing is remembered in memory,
 * so the disk is the only state. Failures come back as empty strings or false.
 */
#include "engine/packages/PackageCache.h"

#include <openssl/evp.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <memory>
#include <stdexcept>
#include <vector>

#include "engine/files/Files.h"

namespace fs = std::filesystem;

namespace {
std::string Folder() { return PersistentFolder() + "/packages"; }

class Digest {
 public:
  Digest() { EVP_DigestInit_ex(context_.get(), EVP_sha256(), nullptr); }
  void Add(const char* bytes, size_t count) { EVP_DigestUpdate(context_.get(), bytes, count); }
  // Call it once, after the last Add, as the context takes no more bytes after the final step.
  // SHA-256 gives 32 bytes and so 64 digits, the length that IsHash asks for; a byte 0xA7 becomes
  // "a7".
  std::string Finish() {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned count = 0;
    EVP_DigestFinal_ex(context_.get(), digest, &count);
    std::string text;
    for (unsigned i = 0; i < count; ++i) {
      text += "0123456789abcdef"[digest[i] >> 4];
      text += "0123456789abcdef"[digest[i] & 15];
    }
    return text;
  }

 private:
  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context_{EVP_MD_CTX_new(),
                                                                   EVP_MD_CTX_free};
};

bool IsHash(std::string_view text) {
  return text.size() == 64 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

// A folder for each package. Names come from a server, so whatever could mean something in a path
// is written as its number.
fs::path FolderOf(std::string_view name) {
  std::string safe;
  for (unsigned char c : name) {
    // A leading dot is escaped, so ".." turns into "%2E." and does not lead to the folder above.
    // "a/b" becomes "a%2Fb", and "%" itself "%25".
    bool plain = std::isalnum(c) || c == '_' || c == '-' || (c == '.' && !safe.empty());
    if (plain) {
      safe += static_cast<char>(c);
    } else {
      safe += '%';
      safe += "0123456789ABCDEF"[c >> 4];
      safe += "0123456789ABCDEF"[c & 15];
    }
  }
  return fs::path(Folder()) / safe;
}
}  // namespace

std::string PackageCache::Find(std::string_view name, std::string_view hash) {
  if (!IsHash(hash)) return {};
  fs::path file = FolderOf(name) / hash;
  std::error_code error;
  if (!fs::exists(file, error)) return {};
  if (HashOfFile(file) == hash) return file;
  fs::remove(file, error);
  return {};
}

std::string PackageCache::Store(std::string_view name, std::string_view hash,
                                std::string_view bytes) {
  if (!IsHash(hash)) return {};
  fs::path folder = FolderOf(name);
  std::error_code error;
  // The earlier versions go first, so a write that fails afterwards leaves the package without
  // them too.
  fs::remove_all(folder, error);
  try {
    WriteFile(folder / hash, bytes);
    return folder / hash;
  } catch (const std::runtime_error&) {
    return {};
  }
}

bool PackageCache::Clear() {
  std::error_code error;
  fs::remove_all(Folder(), error);
  return !error;
}

std::string PackageCache::HashOf(std::string_view bytes) {
  Digest digest;
  digest.Add(bytes.data(), bytes.size());
  return digest.Finish();
}

std::string PackageCache::HashOfFile(const std::string& file) {
  std::ifstream stream(file, std::ios::binary);
  if (!stream) return {};
  Digest digest;
  std::vector<char> buffer(1 << 18);
  while (stream) {
    stream.read(buffer.data(), static_cast<std::streamsize>(buffer.size()));
    // The last read falls short and fails the stream, yet gcount still tells how many bytes came,
    // so they are added before the loop tests the stream.
    digest.Add(buffer.data(), static_cast<size_t>(stream.gcount()));
  }
  return digest.Finish();
}
