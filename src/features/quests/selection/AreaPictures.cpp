/*
 * Puts an area's background and logo into the given widgets, with a default for an area that names
 * no background and the logo's path adapted to the current language.
 */
#include "features/quests/selection/AreaPictures.h"

#include <utility>

#include "core/files/FileManager.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/LangMaintainData.h"
#include "core/texts/ReplaceAll.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Picture.h"
#include "masterdata/quests/AreaInformation.h"

namespace {
void ShowTexture(Picture& picture, std::shared_ptr<Texture> texture,
                 const std::optional<TransformOffset>& offset) {
  // Must come before the move below, which leaves `texture` empty.
  picture.SetActive(texture != nullptr);
  picture.SetTexture(std::move(texture));
  // Clears the offset of the area shown before; a record without an offset would otherwise keep
  // it.
  MiscUtilities::ResetLocalTransformation(picture.GetObject());
  if (offset) MiscUtilities::SetLocalTransformOffset(picture.GetObject(), *offset);
}
}  // namespace

void ShowAreaPictures(const AreaInformation& area, Picture* background, Picture* logo,
                      const std::string& defaultBackground) {
  if (background) {
    const std::string& name = area.bgTexture.empty() ? defaultBackground : area.bgTexture;
    ShowTexture(*background, FileManager::LoadBG(name), area.bgOffset);
  }
  if (logo) {
    const std::string path = ReplaceAll(area.logoTexture, ProjectConfig::KeyWord::LANGUAGE,
                                        LangMaintainData::GetLangTag());
    ShowTexture(*logo, FileManager::LoadTexture(path), area.logoOffset);
  }
}
