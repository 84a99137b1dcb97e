/*
 * Reads the list of languages that ships with the program and finds the record for the language in
 * the player's settings. GetInstance builds the list on first use and Clear throws it away. Other
 * text code asks GetLangTag, which reads the setting anew at each call, so a changed setting
 * counts from the next lookup on.
 */
#include "core/texts/LangMaintainData.h"

#include <algorithm>
#include <optional>

#include "core/settings/ClientConfig.h"
#include "core/settings/ProjectConfig.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/packages/BuiltInContent.h"

namespace {
std::optional<LangMaintainData>& CurrentInstance() {
  // The optional allows the list to be destroyed and built again. References taken from
  // GetInstance, GetTable or GetDataInfo into the list must not be kept across Clear.
  return Singleton<std::optional<LangMaintainData>>();
}

std::string ReadList() {
  std::string common = "StaticData/LangMaintain";
  // With the symbol "x" the path "StaticData/LangMaintain_x" is tried first, then the common one.
  // An empty symbol leaves just the common path.
  std::string own = *ProjectConfig::SYMBOL ? common + "_" + ProjectConfig::SYMBOL : common;
  for (const std::string& path : {own, common}) {
    auto asset = BuiltInContent::Load<TextAsset>(path);
    if (asset && !asset->text.empty()) return asset->text;
  }
  return {};
}
}  // namespace

bool LangMaintainInformation::IsMatch(int deviceLanguage) const {
  return std::find(system.begin(), system.end(), deviceLanguage) != system.end();
}

LangMaintainData& LangMaintainData::GetInstance() {
  std::optional<LangMaintainData>& instance = CurrentInstance();
  return instance ? *instance : instance.emplace();
}

void LangMaintainData::Clear() { CurrentInstance().reset(); }

void LangMaintainData::InitializeDataInfo() {
  std::string json = ReadList(), problems;
  std::vector<Information> table;
  if (json.empty()) return;
  if (!ReadJson(std::move(json), table, &problems)) {
    return LogError("The list of languages cannot be read: " + problems);
  }
  table_ = std::move(table);
}

const LangMaintainInformation& LangMaintainData::GetDataInfo(int id) const {
  auto found = std::find_if(table_.begin(), table_.end(),
                            [id](const Information& language) { return language.id == id; });
  if (found != table_.end()) return *found;
  LogWarning("Missing LangMaintain Information: " + std::to_string(id));
  // Static, because the caller receives a reference that must outlive this call.
  static const Information none;
  return table_.empty() ? none : table_.front();
}

std::string LangMaintainData::GetLangTag() {
  int id = ClientConfig::Get<int>(ClientConfigKey::ForNumber::system_language);
  return GetInstance().GetDataInfo(id).tag;
}
