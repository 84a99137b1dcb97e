// The base of every record that has a serial id: cards, items, equipment, skills, buffs, tasks. The
// ids form one space, which the configuration splits into a range for each kind.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "core/utilities/IconDecorator.h"
#include "engine/objects/Ref.h"
#include "masterdata/Table.h"

class Picture;
class Sprite;
struct CardInformation;
struct EquipmentInformation;
struct ItemInformation;
struct QualificationInformation;
struct UserInfo;

struct SerialDataInfo {
  enum class Type {
    UNKNOWN = -1,
    CARD = 0,
    ITEM = 1,
    EQUIPMENT = 2,
    QUALIFY = 3,
    SKILL = 6,
    BUFF = 8,
    TASK = 100,
    GACHA = 101,
    SHOP = 102,
  };

  SerialDataInfo() = default;
  SerialDataInfo(const SerialDataInfo&) = default;
  SerialDataInfo(SerialDataInfo&&) = default;
  SerialDataInfo& operator=(const SerialDataInfo&) = default;
  SerialDataInfo& operator=(SerialDataInfo&&) = default;
  virtual ~SerialDataInfo() = default;

  // In the player's language; "<name>" becomes the player's own name.
  virtual std::string GetName(const UserInfo* profile = nullptr) const;
  virtual std::string GetInfo() const;
  // The text by which lists sort it. `index` is its place in the unsorted list; `abilityValue`
  // becomes the value that the list shows beside it, or -1.
  virtual std::string GetSortUID(std::string_view sortType, int index, double& abilityValue) const;

  int RareMax() const { return rareMax_ != 0 ? rareMax_ : rare; }
  void SetRareMax(int value) { rareMax_ = value; }
  bool HasAnimationAsset() const { return !animationBundle.empty() && !animationAsset.empty(); }
  // The id of what that count of extras requires, -1 when there is none. An entry of `overrides`
  // above 0 takes its place.
  int GetExtraRequireByCount(int extraCount, const std::map<int, int>* overrides = nullptr) const;

  // ---- Kinds of ids. Only cards, items, qualifications, equipment and buffs have a range.
  Type GetDataType() const;
  static Type GetDataTypeByID(int id);
  // From the first id up to, not including, the second.
  static std::pair<int, int> GetDataTypeRange(Type kind);
  static void InitializeDataRange();
  // The ranges are read from the configuration again when next needed.
  static void ClearStaticData();

  // The card, item, equipment or qualification of that id.
  static RecordPtr<SerialDataInfo> GetDataInfoByID(int id);
  // The same, and as its own type in the one of the four that fits.
  static RecordPtr<SerialDataInfo> GetDataInfoByID(int id, RecordPtr<CardInformation>& cardInfo,
                                                   RecordPtr<ItemInformation>& itemInfo,
                                                   RecordPtr<QualificationInformation>& qualifyInfo,
                                                   RecordPtr<EquipmentInformation>& equipInfo);

  // ---- Pictures. What cannot be found hides its widget.
  bool GetSprite(Sprite* sprite) const;
  bool GetBorder(Sprite* sprite) const;
  void GetTexture(Picture* picture) const;
  static bool GetSprite(Sprite* sprite, const std::string& atlasName, const std::string& spriteName,
                        bool pixelSize = false);
  static void GetTexture(Picture* picture, const std::string& bundleName,
                         const std::string& assetName);
  // Null beyond the end of the list.
  static const IconDecorator* GetDecorateByIndex(const std::vector<IconDecorator>& decorations,
                                                 int index);
  // Lays the decorations of the record, or none, over the icons. `originDepth` keeps the depth that
  // each icon had before.
  static void SetDecorateIcons(const std::vector<Ref<Sprite>>& icons, const SerialDataInfo* record,
                               std::map<int, int>& originDepth);
  static void SetDecorateIcons(const std::vector<Ref<Sprite>>& icons,
                               const std::vector<IconDecorator>& decorations,
                               std::map<int, int>& originDepth);

  int id = 0;
  LanguageTable name, info;
  int order = -1;
  int rare = 0;
  // The highest limit-break level.
  int limit = 0;
  int id_extraRequire1 = 0, id_extraRequire2 = 0, id_extraRequire3 = 0;
  int id_extraRequire4 = 0, id_extraRequire5 = 0, id_extraRequire6 = 0;
  // The icon, a small one, and a second one.
  std::string atlasName, iconName;
  std::string s_atlasName, s_iconName;
  std::string atlasName_sec, iconName_sec;
  std::string textureBundle, textureName;
  std::string borderAtlas, borderName;
  std::string animationBundle, animationAsset;
  std::vector<IconDecorator> decorate;
  // 0 for characters, 1 for memory cards; read by card records.
  int cardType = 0;

 private:
  // 0: the same as `rare`.
  int rareMax_ = 0;
  // Found out when first asked for.
  mutable Type dataType_ = Type::UNKNOWN;

  FIELDS(SerialDataInfo, void, id, name, info, order, rare, (rareMax, RareMax, SetRareMax), limit,
         id_extraRequire1, id_extraRequire2, id_extraRequire3, id_extraRequire4, id_extraRequire5,
         id_extraRequire6, atlasName, iconName, s_atlasName, s_iconName, atlasName_sec,
         iconName_sec, textureBundle, textureName, borderAtlas, borderName, animationBundle,
         animationAsset, decorate, cardType)
};
