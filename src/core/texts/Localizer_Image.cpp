/*
 * Looks once, at creation, for an image under the player's language tag and sets it if the target
 * has a picture to carry it.
 */
#include "core/texts/Localizer_Image.h"

#include "core/texts/LangMaintainData.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Picture.h"

REGISTER_COMPONENT(Localizer_Image);

void Localizer_Image::created() {
  auto* picture = target ? target->Get<Picture>() : nullptr;
  std::shared_ptr<Texture> image = images.Get(LangMaintainData::GetLangTag());
  if (picture && image) picture->SetTexture(std::move(image));
}
