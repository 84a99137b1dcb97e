// Where the picture of a banner comes from: a picture of a content package, an object to copy, or
// an address to download it from.
#pragma once

#include <string>

#include "engine/values/Fields.h"

struct BannerInfo {
  std::string bannerBundle, bannerAsset;
  bool bannerIsTexture = false;
  std::string bannerURL;
  FIELDS(BannerInfo, void, bannerBundle, bannerAsset, bannerIsTexture, bannerURL)
};
