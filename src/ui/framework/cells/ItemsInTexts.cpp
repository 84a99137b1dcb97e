// An item's id in angle brackets, "<20001>", stands for its icon in every text with marks.
#include <charconv>
#include <optional>

#include "core/files/FileManager.h"
#include "engine/graphics/Atlas.h"
#include "engine/widgets/RichText.h"
#include "masterdata/items/ItemData.h"

namespace {
// Turns the text of a mark into a picture. An unknown item, an item without an atlas or a sprite
// that is not found gives nullopt.
std::optional<TextPicture> IconOf(std::string_view token) {
  int id = 0;
  const char* end = token.data() + token.size();
  // Anything left after the number rejects the token: "20001x" stops at the x.
  if (std::from_chars(token.data(), end, id).ptr != end) return std::nullopt;
  const auto item = ItemData::GetInstance().Find(id);
  if (!item || item->atlasName.empty()) return std::nullopt;
  const std::shared_ptr<Atlas> atlas = FileManager::LoadIcon(item->atlasName);
  const AtlasSprite* sprite = atlas ? atlas->Find(item->iconName) : nullptr;
  if (!sprite) return std::nullopt;
  const auto at = [sprite](size_t i) { return static_cast<float>(sprite->area[i]); };
  return TextPicture{atlas->texture, {at(0), at(1)}, {at(2), at(3)}};
}

// Registers the lookup while static objects are initialized, before main uses any text; the
// variable exists only to run that call.
[[maybe_unused]] const bool isSet = (RichText::SetPictureLookup(IconOf), true);
}  // namespace
