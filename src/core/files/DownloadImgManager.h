// Shows pictures that lie on the content server by themselves, such as banners. Each is downloaded
// once and kept on the device.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/loop/Routine.h"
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

 private:
  struct Request {
    std::string address;
    Ref<Picture> widget;
    Ref<Object> loadingSprite;
    bool needCache;
  };
  static Routine Download(Request request);
  // Leaves none when the picture cannot be had.
  static Routine Fetch(std::string address, std::shared_ptr<std::shared_ptr<Texture>> texture);
  std::shared_ptr<Texture> Remembered(const std::string& address) const;
  bool IsWanted(uint64_t widgetID, const std::string& address) const;
  void Show(Ref<Picture> widget, uint64_t widgetID, const std::string& address,
            std::shared_ptr<Texture> texture);

  // Pictures by address.
  std::map<std::string, std::shared_ptr<Texture>> banner_;
  // The latest address of each widget that still waits for its picture, by instance id.
  std::map<uint64_t, std::string> wanted_;
};
