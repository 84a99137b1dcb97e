// For whoever makes banners: tells in the log which of them draw into the same texture.
#pragma once

#include <memory>
#include <vector>

class Object;
class RenderTexture;

class GachaRTManager {
 public:
  struct GachaRT {
    int gachaID = 0;
    std::shared_ptr<RenderTexture> CameraRT;
    // Another one in the list has the same texture.
    bool IsUsed = false;
  };

  static void ClearList();
  // Nothing without a record.
  template <typename Record>
  static void AddGachaList(const Record* gacha, const Object& banner) {
    if (gacha) Add(gacha->id, banner);
  }
  static void PrintList();

 private:
  static void Add(int gachaID, const Object& banner);
};
