/*
 * Sets the sprites and labels that cells of different things share. Rarity pictures are looked up
 * in the config by kind and number, while a frame of the record's own comes from the record. The
 * bool results let a caller fall back to another picture or learn whether a value is shown.
 */
#include "ui/framework/cells/ThingPictures.h"

#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/values/Contains.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/SerialDataInfo.h"

namespace {
// Kind "border" with rarity 3 reads ui_border_rare_atlas_3 and ui_border_rare_sprite_3. A missing
// sprite is skipped.
void ShowByRarity(Sprite* sprite, const std::string& kind, int rare, bool pixelSize) {
  if (!sprite) return;
  auto& config = ConfigStringData::GetInstance();
  const std::string number = std::to_string(rare);
  SerialDataInfo::GetSprite(sprite, config.GetConfig("ui_" + kind + "_rare_atlas_" + number),
                            config.GetConfig("ui_" + kind + "_rare_sprite_" + number), pixelSize);
}
}  // namespace

void ThingPictures::ShowRareIcon(Sprite* icon, int rare) {
  ShowByRarity(icon, "alphabet", rare, true);
}
void ThingPictures::ShowBorder(Sprite* border, int rare) {
  ShowByRarity(border, "border", rare, false);
}

// The sprite's name is the prefix and the rarity; where that gives no valid sprite, the one for
// rarity 1 takes its place.
bool ThingPictures::ShowRankBorder(Sprite* border, const std::string& prefix, int rare) {
  if (!border || prefix.empty()) return false;
  border->SetSpriteName(prefix + std::to_string(rare));
  // Some things have no rarity.
  if (!border->IsValid()) border->SetSpriteName(prefix + "1");
  // The sprite may have been switched off by Hide.
  border->SetActive(true);
  return true;
}

bool ThingPictures::ShowOwnBorder(Sprite* border, const SerialDataInfo& info) {
  // Both atlas and name are needed; on false the sprite is left untouched, so the caller can draw
  // the rarity's frame instead.
  if (info.borderAtlas.empty() || info.borderName.empty()) return false;
  info.GetBorder(border);
  return true;
}

void ThingPictures::ShowSecondIcons(const std::vector<Ref<Sprite>>& icons,
                                    const SerialDataInfo& info) {
  for (const Ref<Sprite>& icon : icons) {
    SerialDataInfo::GetSprite(icon.Get(), info.atlasName_sec, info.iconName_sec);
  }
}

void ThingPictures::Hide(Sprite* sprite) {
  if (sprite) sprite->SetActive(false);
}

bool ThingPictures::ShowSortValue(Label* nameLabel, Label* valueLabel, const std::string& sortType,
                                  double value) {
  constexpr std::string_view kMereOrders[] = {"ROLE", "BONUSCARD", "USAGE"};
  // -1 means that there is no value. Both labels are then emptied, which also clears what a reused
  // cell showed before.
  const bool hasValue = value != -1 && !Contains(kMereOrders, sortType);
  SetText(nameLabel, hasValue ? Caption::Get("2_lobby_sort_" + sortType) : "");
  SetText(valueLabel, hasValue ? Format("{0:#,##0.####}", value) : "");
  return hasValue;
}
