/*
 * Reads typed values out of stored texts, and keeps one store as a JSON file that is loaded on
 * first use and written whole after each change.
 */
#include "engine/files/KeyValueStore.h"

#include <charconv>
#include <stdexcept>

#include "engine/Log.h"
#include "engine/values/Fields.h"

std::string KeyValueStore::GetText(std::string_view key, std::string_view fallback) {
  return Find(key).value_or(std::string(fallback));
}

// The whole text has to be a number that fits: "12a", an empty text and an overflow all give the
// fallback.
int KeyValueStore::GetInt(std::string_view key, int fallback) {
  std::string text = GetText(key);
  int value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? value : fallback;
}

std::optional<std::string> FileStore::Find(std::string_view key) {
  const std::string* value = Values().Find(key);
  return value ? std::optional(*value) : std::nullopt;
}

void FileStore::Set(std::string_view key, std::string_view value) {
  const std::string* known = Values().Find(key);
  // An unchanged value costs no write to the disk.
  if (known && *known == value) return;
  Values()[key] = value;
  Save();
}

void FileStore::Remove(std::string_view key) {
  if (Values().Remove(key)) Save();
}

void FileStore::Clear() {
  if (Values().empty()) return;
  Values().clear();
  Save();
}

OrderedMap<std::string, std::string>& FileStore::Values() {
  if (values_) return *values_;
  values_.emplace();
  auto content = ReadFile(Path());
  if (content && !ReadJson(*content, *values_)) {
    LogWarning("Damaged settings file: " + Path());
    // Drops what was read before the damage showed, so the store starts empty.
    values_.emplace();
  }
  return *values_;
}

// Needs values_ to be loaded, which callers ensure by going through Values first.
void FileStore::Save() {
  try {
    WriteFile(Path(), WriteJson(*values_), access_);
  } catch (const std::runtime_error& problem) {
    LogWarning(problem.what());
  }
}
