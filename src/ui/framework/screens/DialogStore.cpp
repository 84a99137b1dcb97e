/*
 * Settles which asset a dialog is made from and opens it under a given parent.
 */
#include "ui/framework/screens/DialogStore.h"

#include "core/files/FileManager.h"
#include "core/settings/ConfigStringData.h"

DialogAsset::DialogAsset(std::string bundleName, std::string assetName, const std::string& key)
    : bundle(std::move(bundleName)), asset(std::move(assetName)) {
  auto& config = ConfigStringData::GetInstance();
  // Each half is filled on its own: with key "2_lobby_popupInput", an empty bundle is read from
  // "2_lobby_popupInput_uiBundle".
  if (bundle.empty()) bundle = config.GetConfig(key + "_uiBundle");
  if (asset.empty()) asset = config.GetConfig(key + "_uiAsset");
}

Object* DialogAsset::Open(Object& parent) const {
  return FileManager::OpenUI(bundle, asset, &parent, false);
}
