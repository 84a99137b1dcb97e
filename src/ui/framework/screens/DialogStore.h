// The dialogs of one kind that are there, by the asset that they were made from.
#pragma once

#include <map>
#include <string>

#include "engine/objects/Object.h"

// What an empty name stands for: the configured asset under that key, "2_lobby_popupInput".
struct DialogAsset {
  std::string bundle, asset;
  DialogAsset(std::string bundleName, std::string assetName, const std::string& key);
  std::string Name() const { return bundle + "_" + asset; }
  // Hidden; null when there is no such asset.
  Object* Open(Object& parent) const;
};

template <typename Dialog>
class DialogStore {
 public:
  // The one that is there, or a new one where a parent is given.
  Dialog* Find(Object* parent, const DialogAsset& asset) {
    Ref<Dialog>& dialog = dialogs_[asset.Name()];
    if (dialog || !parent) return dialog.Get();
    if (Object* object = asset.Open(*parent)) {
      object->SetName(asset.Name());
      dialog = object->template Get<Dialog>();
    }
    return dialog.Get();
  }

 private:
  std::map<std::string, Ref<Dialog>> dialogs_;
};
