// Where the picture of a banner comes from: a picture of a content package, an object to copy, or
// an address to download it from.
#pragma once

#include <memory>
#include <string>

#include "engine/values/Fields.h"

class Object;
class Picture;
class Texture;

struct BannerInfo {
  // Shows it: as an object below `parent`, which is answered and comes back as `ui` the next time,
  // or in the picture. What shows this banner already is left alone.
  Object* SetBanner(Object* parent, Object* ui, Picture* texture) const;
  void SetTexture(Picture* texture) const;
  Object* SetPrefab(Object* parent, Object* ui) const;
  // The one in the package; null when there is none.
  std::shared_ptr<Texture> GetTexture() const;

  // Both may hold "[lang]".
  std::string bannerBundle, bannerAsset;
  bool bannerIsTexture = false;
  std::string bannerURL;
  FIELDS(BannerInfo, void, bannerBundle, bannerAsset, bannerIsTexture, bannerURL)
};
