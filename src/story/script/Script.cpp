/*
 * Gives scripts what depends on the running game: the edition, the text in a suitable language,
 * and the change to another scene.
 */
#include "story/script/Script.h"

#include <utility>

#include "core/files/FileManager.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/LangEmptyRedirectData.h"
#include "core/texts/LangMaintainData.h"
#include "engine/objects/Scene.h"
#include "engine/packages/Asset.h"

std::string_view ScriptNode::adualtFlag() {
  return ProjectConfig::isAdult == ProjectConfig::EVENT_TYPE::ADULT ? "ADULT" : "NORMAL";
}

std::string_view ScriptNode::EditionJump() const {
  // In the normal edition "NORMAL" gives no jump, so the story goes on in order; in the adult
  // edition the same text is a tag to find.
  return adualtTo.starts_with(adualtFlag()) ? std::string_view() : adualtTo;
}

std::optional<std::string> ScriptText(std::string_view name) {
  const std::string own = LangMaintainData::GetLangTag();
  auto file = FileManager::LoadTextAsset(name, own);
  if (!file) {
    file = FileManager::LoadTextAsset(name, LangEmptyRedirectData::GetLangEmptyRedirectTag(own));
  }
  return file ? std::optional(file->text) : std::nullopt;
}

bool ChangeScene(const std::string& buildIndex) {
  int64_t index = -1;
  if (!buildIndex.empty() && !ParseJsonKey(buildIndex, index)) {
    LogError("\"" + buildIndex + "\" is no number.");
    // A failed parse may have left something in `index`; -1 keeps the range checks below from
    // reaching Load.
    index = -1;
  }
  // Loading a scene that the build lacks is over at once.
  const bool isLoading = index >= 0 && std::in_range<int>(index) &&
                         !SceneManager::Load(static_cast<int>(index)).IsDone();
  if (!isLoading) LogError("Invalid change scene command!!");
  return isLoading;
}
