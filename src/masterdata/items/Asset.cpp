/*
 * Answers questions about an owned thing from its own attributes, references and binding.
 */
#include "masterdata/items/Asset.h"

int Asset::GetAttribute(std::string_view key) const { return attribute.Get(key); }

bool Asset::IsAttributeExists(std::string_view key) const { return attribute.Contains(key); }

std::vector<std::string> Asset::GetReferenceListByKey(std::string_view refKeyPrefix) const {
  std::vector<std::string> found;
  for (const auto& [key, value] : reference) {
    // The text may stand anywhere in the key, not just at its start.
    if (key.find(refKeyPrefix) != std::string::npos) found.push_back(value);
  }
  return found;
}

// A thing that is bound to another must be freed before it can be sold.
bool Asset::CanSell() const { return !isLocked && bindingAssetID.empty(); }

std::vector<std::string> Asset::GetAssets(const AssetList& refList) {
  std::vector<std::string> ids;
  for (const auto& asset : refList) ids.push_back(asset->assetID);
  return ids;
}
