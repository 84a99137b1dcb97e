/*
 * Turns configured names into screens and checks whether the game has them.
 */
#include "lobby/ScreenName.h"

#include "core/files/FileManager.h"
#include "core/settings/ConfigStringData.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/LangMaintainData.h"
#include "core/texts/ReplaceAll.h"

ScreenName ScreenName::ByKey(const std::string& key) {
  auto& config = ConfigStringData::GetInstance();
  return {config.GetConfig(key + "_uiBundle"), config.GetConfig(key + "_uiAsset")};
}

bool ScreenName::Exists() const {
  if (!IsComplete()) return false;
  constexpr std::string_view marker = ProjectConfig::KeyWord::LANGUAGE;
  // A bundle name with the language marker is looked up without it, and the language tag is passed
  // separately.
  if (bundle.find(marker) == std::string::npos) return FileManager::HasUI(bundle, asset);
  return FileManager::HasUI(ReplaceAll(bundle, marker, ""), asset, LangMaintainData::GetLangTag());
}

std::string ResolveName(std::string_view name, Hash hash) {
  const bool hasHash = name.starts_with('#');
  if (hasHash) name.remove_prefix(1);
  // With IsLiteral, "#Shop" gives "Shop" while "Shop" is looked up in the configuration; with
  // IsConfigKey it is the other way round.
  return hasHash == (hash == Hash::IsLiteral) ? std::string(name)
                                              : ConfigStringData::GetInstance().GetConfig(name);
}
