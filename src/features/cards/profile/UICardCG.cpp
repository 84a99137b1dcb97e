/*
 * Opens a card's own artwork under a root and keeps the object for the next time. The artwork
 * shown before is hidden first, so a card without one, or a failed opening, leaves nothing on
 * view. `UICardCG` does this for its layout's card each time it is enabled.
 */
#include "features/cards/profile/UICardCG.h"

#include <utility>

#include "core/files/FileManager.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Optional.h"
#include "masterdata/cards/CardData.h"
#include "ui/display/artwork/CharacterCardCG.h"

REGISTER_COMPONENT(UICardCG);

bool CardArtworks::Show(Object& root, std::shared_ptr<const CardInformation> info,
                        const Card* card) {
  SetShown(std::exchange(hadlingcharacterCardCG, nullptr), false);
  if (info->cgPrefab1Bundle.empty() || info->cgPrefab1Asset.empty()) return false;
  Ref<Object>& kept = characterCardCGDictionary[info->cgPrefab1Bundle + "_" + info->cgPrefab1Asset];
  // A failed opening leaves the entry null, so the next call tries again. The root counts only for
  // the first opening.
  if (!kept) kept = FileManager::OpenUI(info->cgPrefab1Bundle, info->cgPrefab1Asset, &root);
  if (!kept) return false;
  hadlingcharacterCardCG = kept;
  kept->SetActive(true);
  if (CharacterCardCG* viewer = Shown()) {
    // Done on each call, because cards that name the same package and asset share one object.
    viewer->Setup(card, std::move(info), CharacterCardCG::AnimaitonType::ByPlayerCardData);
  }
  return true;
}

CharacterCardCG* CardArtworks::Shown() const {
  return hadlingcharacterCardCG ? hadlingcharacterCardCG->Get<CharacterCardCG>() : nullptr;
}

void UICardCG::enabled() {
  if (cardIDReferences) cardID = cardIDReferences->Int(GetObject(), -1);
  const auto info = CardData::GetInstance().Find(cardID);
  if (!info || !characterCardCGRoot) return SetActive(false);
  artworks_.Show(*characterCardCGRoot, info, nullptr);
}
