// A banner that can be tapped: in the lobby's carousel, with a dot for each, and as a pop-up.
#pragma once

#include <functional>
#include <string>

#include "ui/framework/lists/BaseScrollViewObject.h"

class Picture;
class Sprite;
struct BannerInfo;
struct BannerInformation;

class UIBanner : public BaseScrollViewObject {
 public:
  using Callback = std::function<void(const std::string& link)>;

  void Initialize(int index, const BannerInformation& banner, Callback clicked);
  // For a picture that has no record.
  void Initialize(int index, std::string link, const BannerInfo& picture, Callback clicked);
  void Clear();
  void OnClk();
  int GetIndex() const { return index; }
  // What the banner and the dot of that index are known by.
  static std::string UIDOf(int index);

  Ref<Picture> texture;
  // Shown where the banner leads to a place in the game; may be missing.
  Ref<Object> goButton;

 private:
  // Where the banner is an object and no picture.
  Ref<Object> ui;
  Callback cb;
  std::string URL;
  int index = 0;

  FIELDS(UIBanner, BaseScrollViewObject, texture, goButton)
  OPERATIONS(UIBanner, OnClk)
};

class UIBannerDot : public BaseScrollViewObject {
 public:
  void SetDot(bool isLit);

  Ref<Sprite> active, inactive;

 private:
  FIELDS(UIBannerDot, BaseScrollViewObject, active, inactive)
};

class UIBannerPopUpVer : public UIBanner {
 public:
  using Action = std::function<void()>;

  void Initialize(int index, const BannerInformation& banner, Callback clicked, Action closed);
  void Initialize(int index, std::string link, const BannerInfo& picture, Callback clicked,
                  Action closed);
  void Close();

 private:
  Action closeCB;

  FIELDS(UIBannerPopUpVer, UIBanner)
  OPERATIONS(UIBannerPopUpVer, Close)
};
