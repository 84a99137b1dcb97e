/*
 * Collects banners with the texture their camera draws into and logs them, the shared textures in
 * red. The list is one store for the whole program, which grows with each call of Add until
 * ClearList empties it, so it has to be cleared before a new set is collected.
 */
#include "features/gacha_shop/draw/GachaRTManager.h"

#include <algorithm>
#include <string>

#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/widgets/Camera.h"

namespace {
struct Listed {
  std::vector<GachaRTManager::GachaRT> GachaRTList;
  // The digits of the longest id.
  size_t maxLenth = 0;
};
}  // namespace

void GachaRTManager::ClearList() { Singleton<Listed>() = {}; }

void GachaRTManager::Add(int gachaID, const Object& banner) {
  auto& [list, maxLenth] = Singleton<Listed>();
  const Camera* camera = banner.GetInChildren<Camera>();
  GachaRT entry{gachaID, camera ? camera->targetTexture : nullptr};
  const auto same = std::ranges::find(list, entry.CameraRT, &GachaRT::CameraRT);
  // The first entry with this texture is enough: any others between it and the new one were marked
  // when they were added. Banners without a texture are not compared.
  if (entry.CameraRT && same != list.end()) same->IsUsed = entry.IsUsed = true;
  list.push_back(entry);
  maxLenth = std::max(maxLenth, std::to_string(gachaID).size());
}

void GachaRTManager::PrintList() {
  const auto& [list, maxLenth] = Singleton<Listed>();
  std::string text = "<color=green>[Gacha]</color>";
  for (const GachaRT& entry : list) {
    const std::string id = std::to_string(entry.gachaID);
    text += entry.IsUsed ? "\n<color=red>" : "\n<color=green>";
    // maxLenth covers each listed id, so the difference can't fall below zero. With 120 in the
    // list, 7 is printed as 007.
    text += std::string(maxLenth - id.size(), '0') + id + " | ";
    text += (entry.CameraRT ? entry.CameraRT->name : "null") + "</color>";
  }
  LogInfo(text);
}
