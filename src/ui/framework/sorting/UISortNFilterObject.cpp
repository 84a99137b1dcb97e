/*
 * Draws one key as a cell and passes a tap on it to cb. The form of the key and displayType decide
 * where its text comes from: the key itself, a data table or a caption. The owner sets
 * displayType, key and cb first and then calls Show, which redraws an active cell or enables a
 * hidden one; both ways lead to RefreshUI.
 */
#include "ui/framework/sorting/UISortNFilterObject.h"

#include <charconv>
#include <optional>
#include <string_view>

#include "core/files/DownloadImgManager.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/quests/TaskGroupData.h"

REGISTER_COMPONENT(UISortNFilterObject);

namespace {
constexpr std::string_view kEquipmentKind = "EQUIPTYPE_";

// The whole text must be one number that fits an int: "12" gives 12, while "", "12a" and a number
// too large give nothing.
std::optional<int> NumberIn(std::string_view text) {
  int number = 0;
  const char* end = text.data() + text.size();
  const auto read = std::from_chars(text.data(), end, number);
  return read.ec == std::errc() && read.ptr == end ? std::optional(number) : std::nullopt;
}

template <typename Table>
std::string NameIn(const Table& table, std::optional<int> id) {
  const auto record = id ? table.GetDataInfo(*id) : nullptr;
  // An absent id and an id without a record both end in an empty name.
  return record ? record->GetName() : "";
}
}  // namespace

void UISortNFilterObject::enabled() {
  // A cell enabled before it was filled has nothing to draw or to call, so it hides itself.
  if (displayType.empty() || key.empty() || !cb) return DisableThis();
  RefreshUI();
}

void UISortNFilterObject::OnClk() {
  // Copies, because the choice fills this cell anew.
  if (const auto choose = cb) choose(std::string(key));
}

void UISortNFilterObject::RefreshUI() {
  SetText(typeLabel, Text());

  if (typeIcon) ShowIcon();
  if (typeTexture && displayType == "taskGroup") ShowBanner();
  SetShown(isSelectThis, isThis);
}

std::string UISortNFilterObject::Text() const {
  // This test comes first, so a key with its own text needs no lookup: "12@Harbour" gives
  // "Harbour".
  if (const size_t at = key.find('@'); at != std::string::npos) return key.substr(at + 1);
  if (key.find(kEquipmentKind) != std::string::npos) {
    // The number follows the ten characters of the prefix: "EQUIPTYPE_3" asks for the name of type
    // 3.
    return NameIn(EquipTypeData::GetInstance(), NumberIn(key.substr(kEquipmentKind.size())));
  }
  if (displayType != "card") return Caption::Get("2_lobby_" + displayType + "_" + key);
  const auto card = NumberIn(key);
  // A card key that is not a number, such as "all", gets the fixed caption; a number without a
  // card record gives an empty text.
  return card ? NameIn(CardData::GetInstance(), card) : Caption::Get("ui_filter_character_0");
}

void UISortNFilterObject::ShowIcon() {
  typeIcon->SetSpriteName("icon_" + displayType + "_" + key);
  typeIcon->MakePixelPerfect();
  // Asked after the name is set, because the answer is about that sprite. A cell used again for
  // another key can thus show its icon again.
  typeIcon->SetActive(typeIcon->IsValid());
}

void UISortNFilterObject::ShowBanner() {
  const size_t at = key.find('@');
  // The id stands before the sign: "12@Harbour" gives 12. Without the sign, a number or a matching
  // group, no download starts and the picture is left alone.
  const auto id = at == std::string::npos ? std::nullopt : NumberIn(key.substr(0, at));
  if (const auto group = id ? TaskGroupData::GetInstance().GetDataInfo(*id) : nullptr) {
    DownloadImgManager::GetInstance().DownloadImg(group->bannerURL, typeTexture.Get(), nullptr,
                                                  true);
  }
}
