// The notice board, on the title and in the lobby: banners on one side, the picked notice on the
// other. It asks the server each time it is shown, and closes without a word when that fails.
#pragma once

#include "masterdata/lobby/OshiraseData.h"
#include "ui/framework/screens/UIViewAnimate.h"

class BaseScrollView;
class Label;
class Picture;
class ScrollView;
class UIOshiraseInfo;

// One notice in full.
class UIOshiraseCaption : public Component {
 public:
  // Ends when the picture has its size.
  Routine Show(OshiraseInformation notice);

 private:
  void LayOut();

  Ref<Label> Caption, TimeLabel, InfoLabel;
  Ref<Picture> Tex;

  FIELDS(UIOshiraseCaption, Component, Caption, TimeLabel, InfoLabel, Tex)
};

class UIOshiraseBanner : public Component {
 public:
  void Show(const OshiraseInformation& notice, UIOshiraseInfo& board);
  void Mark(bool isPicked);
  void OnClickBanner();

 private:
  OshiraseInformation notice_;
  Ref<UIOshiraseInfo> InfoView;

  // All are optional.
  Ref<Picture> Tex;
  Ref<Object> isClickHint;
  Ref<Label> nameLabel;

  FIELDS(UIOshiraseBanner, Component, Tex, isClickHint, nameLabel)
  OPERATIONS(UIOshiraseBanner, OnClickBanner)
};

class UIOshiraseInfo : public UIViewAnimate {
 public:
  void Close();
  void ShowDetail(const OshiraseInformation& notice);
  // Moves the mark to it.
  void ClickBannerCallback(UIOshiraseBanner& banner);

  void enabled() override;

 private:
  Routine Fetch();
  void RefreshUI();
  void RemoveDetail();

  Ref<BaseScrollView> BannerView;
  Ref<ScrollView> InfoView;
  // Copied for each notice; without it the board has only banners.
  Ref<UIOshiraseCaption> InfoObj;
  Ref<Object> loadingUI;

  Ref<Object> currentInfoObj;
  Ref<UIOshiraseBanner> lastClick;

  FIELDS(UIOshiraseInfo, UIViewAnimate, BannerView, InfoView, InfoObj, loadingUI)
  OPERATIONS(UIOshiraseInfo, Close)
};
