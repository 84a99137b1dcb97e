// One thing that a player owns and that is told apart from others of its kind: a card, a piece of
// equipment, the profile itself. The account keeps them; the rules of the tables read them.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/Fields.h"
#include "engine/values/OrderedMap.h"
#include "masterdata/SerialDataInfo.h"

struct Asset;
using AssetList = std::vector<std::shared_ptr<const Asset>>;

struct Asset {
  virtual ~Asset() = default;

  // 0 when there is none under that key (AttributeKey.h).
  int GetAttribute(std::string_view key) const;
  bool IsAttributeExists(std::string_view key) const;
  // What is referred to under the keys that contain this text, in the order of the references.
  std::vector<std::string> GetReferenceListByKey(std::string_view refKeyPrefix) const;
  // By the range that its id lies in.
  SerialDataInfo::Type GetAssetType() const { return SerialDataInfo::GetDataTypeByID(id); }
  bool CanSell() const;
  static std::vector<std::string> GetAssets(const AssetList& refList);

  std::string assetID;
  // What it is: the serial id of its record.
  int id = 0;
  OrderedMap<std::string, int> attribute;
  OrderedMap<std::string, std::string> reference;
  // The thing that this one is bound to, such as the card that wears it; empty while it is free.
  std::string bindingAssetID;
  bool isLocked = false;
  int rare = 0;
  int limit = 0;
  FIELDS(Asset, void, assetID, id, attribute, reference, bindingAssetID, isLocked, rare, limit)
};
