// Shows pictures that lie on the content server by themselves, such as banners. Each is downloaded
// once and kept on the device.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/objects/Ref.h"

class Object;
class Picture;
class Texture;

class DownloadImgManager {
 public:
  static DownloadImgManager& GetInstance();

  // Shows the picture of that address when it has come, unless the widget has been given another
  // meanwhile. `loadingSprite` is shown until then. `needCache` also keeps it in memory, so that it
  // is there at once the next time. "[lang]", "[cdn]" and "[normal]" in the address are filled in.
  void DownloadImg(std::string_view address, Picture* widget, Object* loadingSprite = nullptr,
                   bool needCache = false);
  bool IsDownloading(const Picture* widget) const;

  // The folder of the pictures on this device, with a slash at its end.
  static std::string bannerDirectory();
};
