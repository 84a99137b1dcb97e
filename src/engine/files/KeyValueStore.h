// Small values kept by key from one run to the next: preferences, and secrets such as sign-in
// tokens where the store is a protected one.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/files/Files.h"
#include "engine/values/OrderedMap.h"

class KeyValueStore {
 public:
  virtual ~KeyValueStore() = default;

  // None when the key was never set or has been removed; an empty text is a value.
  virtual std::optional<std::string> Find(std::string_view key) = 0;
  // Kept once this returns. What the device has no room for is logged, and holds for this run.
  virtual void Set(std::string_view key, std::string_view value) = 0;
  virtual void Remove(std::string_view key) = 0;
  virtual void Clear() = 0;

  std::string GetText(std::string_view key, std::string_view fallback = {});
  int GetInt(std::string_view key, int fallback = 0);
  void SetInt(std::string_view key, int value) { Set(key, std::to_string(value)); }
};

// A store in one file of the persistent folder.
class FileStore final : public KeyValueStore {
 public:
  FileStore(std::string fileName, FileAccess access)
      : fileName_(std::move(fileName)), access_(access) {}

  std::optional<std::string> Find(std::string_view key) override;
  void Set(std::string_view key, std::string_view value) override;
  void Remove(std::string_view key) override;
  void Clear() override;

 private:
  std::string Path() const { return PersistentFolder() + "/" + fileName_; }
  OrderedMap<std::string, std::string>& Values();
  void Save();

  std::string fileName_;
  FileAccess access_;
  // Read from the file when first needed.
  std::optional<OrderedMap<std::string, std::string>> values_;
};
