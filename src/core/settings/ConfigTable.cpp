/*
 * Fills three tables of tunable values from JSON and answers lookups by key. SetDataInfo builds a
 * table with its index, and the GetConfig methods go through Find; they differ in what they log
 * and return for a missing key or an unloaded table. The text table also completes keys for the
 * edition and writes filled-in placeholders back into its records.
 */
#include "core/settings/ConfigTable.h"

#include "core/Ports.h"
#include "core/settings/ConfigDoubleData.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/LangMaintainData.h"
#include "core/texts/LanguageLoader.h"
#include "core/texts/ReplaceAll.h"
#include "engine/Log.h"
#include "engine/Singleton.h"

template <typename Value>
bool ConfigTable<Value>::SetDataInfo(std::string json) {
  // Parsed into a local first, so that a failed read leaves the old table and its index untouched.
  std::vector<Information> table;
  std::string problems;
  if (!json.empty() && !ReadJson(std::move(json), table, &problems)) {
    LogError("A configuration table cannot be read: " + problems);
    return false;
  }
  table_ = std::move(table);
  // The index holds views into the key strings of table_, so it must be rebuilt whenever the table
  // is replaced. emplace skips a key that is already present: with "a" at 0 and 2, Find("a") gives
  // record 0.
  byKey_.clear();
  for (size_t i = 0; i < table_.size(); ++i) {
    byKey_.emplace(table_[i].key, static_cast<uint32_t>(i));
  }
  isLoaded_ = true;
  return true;
}

template <typename Value>
ConfigInformation<Value>* ConfigTable<Value>::Find(std::string_view key) {
  auto found = byKey_.find(key);
  return found == byKey_.end() ? nullptr : &table_[found->second];
}

// The template's bodies are in this file, so a table of another value type needs its own line here
// to link.
template class ConfigTable<int>;
template class ConfigTable<double>;
template class ConfigTable<std::string>;

namespace {
void WarnNotLoaded() { LogWarning("Config still not initialize."); }
std::string Missing(std::string_view key) { return "Cannot find config: " + std::string(key); }

bool Contains(const std::string& text, std::string_view token) {
  return text.find(token) != std::string::npos;
}
}  // namespace

ConfigIntData& ConfigIntData::GetInstance() { return Singleton<ConfigIntData>(); }

int ConfigIntData::GetConfig(std::string_view key, int defaultValue) {
  if (!IsLoaded()) WarnNotLoaded();
  const Information* record = Find(key);
  return record ? record->content : defaultValue;
}
int ConfigIntData::GetConfig(std::string_view key) {
  // Before loading, the call below already warns, so no second message is logged.
  if (IsLoaded() && !Find(key)) LogError(Missing(key));
  return GetConfig(key, -1);
}

ConfigDoubleData& ConfigDoubleData::GetInstance() { return Singleton<ConfigDoubleData>(); }

double ConfigDoubleData::GetConfig(std::string_view key, double defaultValue) {
  if (!IsLoaded()) {
    WarnNotLoaded();
    return defaultValue;
  }
  const Information* record = Find(key);
  if (!record) LogWarning(Missing(key));
  return record ? record->content : defaultValue;
}

double ConfigDoubleData::GetFactor(std::string_view key, double fallback) {
  // A missing key turns into -1 and so into the fallback, while a configured 0 is kept as a
  // factor.
  const double value = GetConfig(key, -1);
  return value < 0 ? fallback : value;
}

ConfigStringData& ConfigStringData::GetInstance() { return Singleton<ConfigStringData>(); }

std::string ConfigStringData::GetConfig(std::string_view key) {
  if (!IsLoaded()) return {};
  std::string completed = ProjectConfig::ForEdition(key);
  Information* record = Find(completed);
  if (!record) {
    LogError(Missing(completed));
    return {};
  }
  // A reference, so the replacements below change the record itself and later calls find no token
  // left.
  std::string& content = record->content;
  if (Contains(content, ProjectConfig::KeyWord::LANGUAGE)) {
    content = ReplaceAll(content, ProjectConfig::KeyWord::LANGUAGE, LangMaintainData::GetLangTag());
  }
  // Before the server has named the domain, the token stays for a later reader.
  const CorePorts& ports = CorePorts::Current();
  if (Contains(content, ProjectConfig::KeyWord::CDN) && ports.hasClientInfo()) {
    content = ReplaceAll(content, ProjectConfig::KeyWord::CDN, ports.contentDomain());
  }
  return content;
}

bool ConfigStringData::HasConfig(std::string_view key) {
  // False as well while nothing is loaded, since the index is then empty; unlike GetConfig, it
  // logs nothing.
  return Find(ProjectConfig::ForEdition(key));
}

int ConfigStringData::GetConfigIntByLang(std::string_view key) {
  return LanguageLoader::ProcessStringToInt(GetConfig(key));
}
