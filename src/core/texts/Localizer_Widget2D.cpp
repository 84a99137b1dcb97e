/*
 * Builds a name from `assetName` and the player's language tag and loads what it names.
 * LoadLocalizer2D does so for a picture, ProcessSprite for a sprite within an atlas. Both look in
 * a "2D" place first and in `bundleName` second.
 */
#include "core/texts/Localizer_Widget2D.h"

#include "core/files/FileManager.h"
#include "core/texts/LangMaintainData.h"
#include "engine/objects/Object.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Sprite.h"

REGISTER_COMPONENT(Localizer_Widget2D);

void Localizer_Widget2D::LoadLocalizer2D() {
  auto* picture = target ? target->Get<Picture>() : nullptr;
  if (!picture) return;
  // "title" and the tag "en" make "title_en".
  std::string name = assetName + "_" + LangMaintainData::GetLangTag();
  std::shared_ptr<Texture> texture = FileManager::LoadTexture("2D", name);
  if (!texture) texture = FileManager::LoadTexture(bundleName, name);
  if (texture) picture->SetTexture(std::move(texture));
}

bool Localizer_Widget2D::ProcessSprite() {
  auto* sprite = target ? target->Get<Sprite>() : nullptr;
  if (!sprite) return false;
  AssetPath path(assetName);
  std::shared_ptr<Atlas> atlas;
  if (!path.package.empty()) {
    atlas = BuiltInContent::Load<Atlas>(std::string("2D/").append(path.package));
    if (!atlas) atlas = FileManager::LoadIcon(bundleName, path.package);
  }
  if (!atlas) {
    // Clears the name so that a sprite set earlier does not stay on view.
    sprite->SetSpriteName("");
    return false;
  }
  sprite->SetAtlas(std::move(atlas));
  // The language belongs to the sprite, not the atlas: "ui/logo" takes "logo_en" from the atlas
  // "ui".
  sprite->SetSpriteName(std::string(path.name) + "_" + LangMaintainData::GetLangTag());
  return sprite->IsValid();
}
