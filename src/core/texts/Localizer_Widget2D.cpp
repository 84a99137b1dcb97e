#include "core/texts/Localizer_Widget2D.h"

#include "core/files/FileManager.h"
#include "core/texts/LangMaintainData.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Picture.h"

REGISTER_COMPONENT(Localizer_Widget2D);

void Localizer_Widget2D::LoadLocalizer2D() {
  auto* picture = target ? target->Get<Picture>() : nullptr;
  if (!picture) return;
  std::string name = assetName + "_" + LangMaintainData::GetLangTag();
  std::shared_ptr<Texture> texture = FileManager::LoadTexture("2D", name);
  if (!texture) texture = FileManager::LoadTexture(bundleName, name);
  if (texture) picture->SetTexture(std::move(texture));
}
