/*
 * Carries what records with a serial id share: captions, sort texts, the kind behind an id, and
 * pictures. The kinds rest on a list of id ranges, shared by all records and built from
 * ConfigIntData at the first question; GetDataTypeByID searches it, and GetDataInfoByID uses the
 * answer to pick the table to ask. The configuration therefore has to be loaded before the first
 * such question. ClearStaticData empties the list so that it is built anew.
 */
#include "masterdata/SerialDataInfo.h"

#include "core/files/FileManager.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/LanguageLoader.h"
#include "core/texts/ReplaceAll.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Picture.h"
#include "masterdata/AccountPort.h"
#include "masterdata/SortKey.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/items/QualificationData.h"

namespace {
using Type = SerialDataInfo::Type;

struct Range {
  Type type;
  int start, end;
};
// Empty until the first question about a kind.
struct Ranges {
  std::vector<Range> list;
};
std::vector<Range>& dataTypeTable() { return Singleton<Ranges>().list; }
}  // namespace

// The profile is ignored here; it is there for overriding records.
std::string SerialDataInfo::GetName(const UserInfo*) const {
  std::string text = LanguageLoader::GetInstance().GetCaption(name);
  constexpr std::string_view kPlayer = "<name>";
  if (text.find(kPlayer) == std::string::npos) return text;
  std::string player = AccountPort::Current().eventName();
  // While the player has no name yet, the placeholder stays in the text.
  return player.empty() ? text : ReplaceAll(std::move(text), kPlayer, player);
}

std::string SerialDataInfo::GetInfo() const {
  return LanguageLoader::GetInstance().GetCaption(info);
}

// "GAIN" builds the text from the place in the list and the id. Other sort types fall back to
// `order` and the id, with the place added last to separate equal records. It is padded to four
// digits, 7 as "_0007", because texts compare digit by digit.
std::string SerialDataInfo::GetSortUID(std::string_view sortType, int index,
                                       double& abilityValue) const {
  abilityValue = -1;
  if (sortType == "GAIN") return SortKey(index, id);
  return SortKey(order, id) + Format("_{0:0000}", index);
}

// Counts start at 1, so a count of 2 reads id_extraRequire2, while 0 and 7 give -1. An override of
// 0 or less doesn't block the record's own value; the search goes on to it.
int SerialDataInfo::GetExtraRequireByCount(int extraCount,
                                           const std::map<int, int>* overrides) const {
  if (overrides) {
    auto found = overrides->find(extraCount);
    if (found != overrides->end() && found->second > 0) return found->second;
  }
  // The underscore is needed because `requires` is a keyword since C++20.
  const int requires_[] = {id_extraRequire1, id_extraRequire2, id_extraRequire3,
                           id_extraRequire4, id_extraRequire5, id_extraRequire6};
  bool isCount = extraCount >= 1 && extraCount <= static_cast<int>(std::size(requires_));
  return isCount && requires_[extraCount - 1] > 0 ? requires_[extraCount - 1] : -1;
}

// ---------------------------------------------------------------------------------------------

Type SerialDataInfo::GetDataType() const {
  // UNKNOWN doubles as "not asked yet", so an id outside the ranges is searched for at each call.
  // A kind once found is kept, even if the id changes or ClearStaticData runs.
  if (dataType_ == Type::UNKNOWN) dataType_ = GetDataTypeByID(id);
  return dataType_;
}

Type SerialDataInfo::GetDataTypeByID(int id) {
  InitializeDataRange();
  for (const Range& range : dataTypeTable()) {
    // The end is exclusive, so ranges can adjoin without sharing an id. Where two overlap, the
    // earlier one in kKinds wins.
    if (range.start <= id && id < range.end) return range.type;
  }
  return Type::UNKNOWN;
}

std::pair<int, int> SerialDataInfo::GetDataTypeRange(Type kind) {
  InitializeDataRange();
  for (const Range& range : dataTypeTable()) {
    if (range.type == kind) return {range.start, range.end};
  }
  // An empty range, which contains no id, for kinds such as SKILL or TASK.
  return {0, 0};
}

void SerialDataInfo::InitializeDataRange() {
  // A filled list is left alone, so what the configuration answered the first time holds until
  // ClearStaticData.
  if (!dataTypeTable().empty()) return;
  // The texts are endings of configuration keys and differ from the enumerators: EQUIPMENT reads
  // "serialIndexEquip" and "serialRangeEquip".
  constexpr std::pair<Type, const char*> kKinds[] = {{Type::CARD, "Card"},
                                                     {Type::ITEM, "Item"},
                                                     {Type::QUALIFY, "Qualify"},
                                                     {Type::EQUIPMENT, "Equip"},
                                                     {Type::BUFF, "Buff"}};
  ConfigIntData& config = ConfigIntData::GetInstance();
  int blockSize = config.GetConfig("serialRange");
  for (const auto& [type, name] : kKinds) {
    // The index counts whole blocks, the range single ids. With a block size of 100000, an index
    // of 2 and a range of 5000, the ids run from 200000 to 204999.
    int start = blockSize * config.GetConfig(std::string("serialIndex") + name);
    int count = config.GetConfig(std::string("serialRange") + name);
    dataTypeTable().push_back({type, start, start + count});
  }
}

void SerialDataInfo::ClearStaticData() { dataTypeTable().clear(); }

// For callers that need only the base type; the four typed pointers are filled and dropped.
RecordPtr<SerialDataInfo> SerialDataInfo::GetDataInfoByID(int id) {
  RecordPtr<CardInformation> card;
  RecordPtr<ItemInformation> item;
  RecordPtr<QualificationInformation> qualify;
  RecordPtr<EquipmentInformation> equipment;
  return GetDataInfoByID(id, card, item, qualify, equipment);
}

RecordPtr<SerialDataInfo> SerialDataInfo::GetDataInfoByID(
    int id, RecordPtr<CardInformation>& cardInfo, RecordPtr<ItemInformation>& itemInfo,
    RecordPtr<QualificationInformation>& qualifyInfo, RecordPtr<EquipmentInformation>& equipInfo) {
  // Cleared before the lookup, so that pointers reused from an earlier call don't keep another
  // record. Afterwards at most one is set.
  cardInfo = nullptr;
  itemInfo = nullptr;
  qualifyInfo = nullptr;
  equipInfo = nullptr;
  switch (GetDataTypeByID(id)) {
    case Type::CARD:
      // The assignment fills the typed pointer, and its value is returned as the base type. An id
      // within the range but without a record leaves both null.
      return cardInfo = CardData::GetInstance().GetDataInfo(id);
    case Type::ITEM:
      return itemInfo = ItemData::GetInstance().GetDataInfo(id);
    case Type::QUALIFY:
      return qualifyInfo = QualificationData::GetInstance().GetDataInfo(id);
    case Type::EQUIPMENT:
      return equipInfo = EquipmentData::GetInstance().GetDataInfo(id);
    // Buffs end here too: they have a range, but no table is asked for them.
    default:
      return nullptr;
  }
}

// ---------------------------------------------------------------------------------------------

bool SerialDataInfo::GetSprite(Sprite* sprite) const {
  return GetSprite(sprite, atlasName, iconName);
}
bool SerialDataInfo::GetBorder(Sprite* sprite) const {
  return GetSprite(sprite, borderAtlas, borderName);
}
void SerialDataInfo::GetTexture(Picture* picture) const {
  GetTexture(picture, textureBundle, textureName);
}

bool SerialDataInfo::GetSprite(Sprite* sprite, const std::string& atlasName,
                               const std::string& spriteName, bool pixelSize) {
  return MiscUtilities::ShowSprite(sprite, atlasName, spriteName, pixelSize);
}

void SerialDataInfo::GetTexture(Picture* picture, const std::string& bundleName,
                                const std::string& assetName) {
  if (!picture) return;
  std::shared_ptr<Texture> texture = FileManager::LoadTexture(bundleName, assetName);
  if (!texture) LogWarning("Cannot find texture from " + bundleName + ", name is " + assetName);
  // Has to come before the move below, which leaves `texture` null.
  picture->SetActive(texture != nullptr);
  if (texture) picture->SetTexture(std::move(texture));
}

// The pointer leads into the caller's vector and holds only as long as that vector lives and isn't
// changed.
const IconDecorator* SerialDataInfo::GetDecorateByIndex(
    const std::vector<IconDecorator>& decorations, int index) {
  bool isInList = index >= 0 && index < static_cast<int>(decorations.size());
  return isInList ? &decorations[index] : nullptr;
}

void SerialDataInfo::SetDecorateIcons(const std::vector<Ref<Sprite>>& icons,
                                      const SerialDataInfo* record,
                                      std::map<int, int>& originDepth) {
  // A null record goes on with an empty list instead of returning, so the icons are still handled,
  // as having no decorations.
  SetDecorateIcons(icons, record ? record->decorate : std::vector<IconDecorator>(), originDepth);
}

void SerialDataInfo::SetDecorateIcons(const std::vector<Ref<Sprite>>& icons,
                                      const std::vector<IconDecorator>& decorations,
                                      std::map<int, int>& originDepth) {
  if (icons.empty()) return;
  MiscUtilities::SetIconDecorations(nullptr, decorations, icons, &originDepth, 0);
}
