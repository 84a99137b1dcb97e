/*
 * Reads and writes small files under the persistent folder, enciphering them when the caller asks.
 * Names go through PathOf, except in SaveByDirectPath, and writing ends in Write, which limits
 * access to the owner. Load can itself save: a plain file found where an enciphered one is
 * expected goes back through TrySave.
 */
#include "core/files/LocalFileHandler.h"

#include <stdexcept>

#include "core/files/DeEncode.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/files/Files.h"
#include "engine/files/SafePath.h"
#include "engine/graphics/Texture.h"

namespace {
// Names hold what players and servers chose, so one may lead nowhere.
std::string PathOf(std::string_view fileName) {
  auto path = SafePath(PersistentFolder(), fileName);
  // This is no runtime_error, so TrySave does not catch it and a refused name reaches the caller.
  if (!path) throw std::invalid_argument("No file may be called " + std::string(fileName));
  return *path;
}

// None when the text is none of ours or damaged.
std::optional<std::string> Decipher(const std::string& text) {
  try {
    return DeEncode::Decrypt(text, DeEncode::cryptKey(), DeEncode::cryptIV());
  } catch (const std::invalid_argument&) {
    return {};
  }
}

void Write(const std::string& path, std::string_view data) {
  WriteFile(path, data, FileAccess::OwnerOnly);
  LogInfo("save file " + path);
}
}  // namespace

LocalFileHandler& LocalFileHandler::instance() { return Singleton<LocalFileHandler>(); }

const std::string& LocalFileHandler::dir() const { return PersistentFolder(); }

bool LocalFileHandler::FileExsist(std::string_view fileName) const {
  return FileExists(PathOf(fileName));
}

std::string LocalFileHandler::Load(std::string_view fileName, bool needDecrypt) {
  std::string path = PathOf(fileName);
  auto text = ReadFile(path);
  if (!text) {
    LogInfo("load file " + path + " empty.");
    return {};
  }
  // An opening brace marks plain JSON. Its text is returned as read, even if enciphering the file
  // fails. Other text that is not empty goes to Decipher, and what that refuses reads as empty.
  if (needDecrypt && text->starts_with('{')) {
    TrySave(*text, fileName, true);
  } else if (needDecrypt && !text->empty()) {
    text = Decipher(*text);
    if (!text) LogWarning("The file " + path + " is damaged and reads as empty");
  }
  LogInfo("load file " + path);
  return std::move(text).value_or("");
}

void LocalFileHandler::Save(std::string_view data, std::string_view fileName, bool needEncrypt) {
  if (!needEncrypt) return Write(PathOf(fileName), data);
  // Enciphering comes before any writing, so a failure here leaves the old file as it was.
  auto secret = DeEncode::EncryptString(data, DeEncode::cryptKey(), DeEncode::cryptIV());
  if (!secret) {
    throw std::runtime_error("The file " + std::string(fileName) + " cannot be enciphered");
  }
  Write(PathOf(fileName), *secret);
}

void LocalFileHandler::Save(std::string_view data, std::string_view fileName) {
  Write(PathOf(fileName), data);
}

bool LocalFileHandler::TrySave(std::string_view data, std::string_view fileName, bool needEncrypt) {
  try {
    Save(data, fileName, needEncrypt);
    return true;
  } catch (const std::runtime_error& problem) {
    LogWarning(problem.what());
    return false;
  }
}

void LocalFileHandler::SaveByDirectPath(std::string_view data, const std::string& filePath,
                                        std::string_view fileName) {
  // The slash is added here: "/a" and "b.txt" give "/a/b.txt".
  Write(filePath + "/" + std::string(fileName), data);
}

bool LocalFileHandler::LoadLocalCachedImage(
    std::string_view fileName,
    const std::function<void(std::shared_ptr<Texture>)>& callback) const {
  std::string path = PathOf(fileName);
  auto file = ReadFile(path);
  if (!file) LogInfo(path + " load nothing.");
  // The callback runs before this method returns, with null when there is no file. Moving the
  // content out leaves the optional filled, so the answer below still tells whether the file was
  // there.
  if (callback) callback(file ? Texture::FromFile(AssetFile(std::move(*file)), path) : nullptr);
  return file.has_value();
}
