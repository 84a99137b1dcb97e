// Between title and lobby: brings the content packages up to date, fetches the account, and shows
// banners meanwhile.
#pragma once

#include "engine/objects/ComponentType.h"

class Label;
class Picture;
class ProgressBar;
class Tweener;
class UIPopUp_;
class Widget;

// How far the download is.
class DownloadPage : public Component {
 public:
  // The share of the packages that are done, 0 to 1.
  float ProgressRate = 0;
  void SetStatus(const std::string& captionID);
  void frame() override;

 private:
  Ref<ProgressBar> ProgressBar_, ProgressBar2;
  Ref<Label> PLabel, PLabel2;
  FIELDS(DownloadPage, Component, ProgressBar_, ProgressBar2, PLabel, PLabel2)
};

class DownloadMode : public Component {
 public:
  // All of it that the lobby needs; ends when that is merged.
  static Routine FetchAccount();

  static DownloadMode* GetInstance();
  // Whether a new player chooses an avatar first; this edition gives them one.
  static inline bool isOpenAvatar = false;

  // The player leaves the banners.
  void SetReadADDone();

  void created() override;
  void enabled() override;

 private:
  Routine InitResource();
  Routine AssetBundleInitialize();
  Routine AskBeforeDownload();
  Routine UpdateUserData();
  Routine ToNextScene();
  void SetLoading(bool shown);

  // Two pictures take turns.
  void LoadNextBanner();
  Routine WaitingTime();
  Routine ChangeImg(Ref<Picture> shown, Ref<Picture> hidden);
  const Ref<Picture>& NextPicture() const { return currentImg ? Img0 : Img1; }

  Ref<Tweener> FadeOutGO, FadeInGO;
  Ref<DownloadPage> DLPage;
  Ref<Object> GoNextSceneButton, defaultUI, downloadImgUI, LoadingUI;
  Ref<UIPopUp_> MsgBox;
  Ref<Picture> Img0, Img1;

  bool currentImg = false;
  int loadingBannerListIndex = 0;
  bool isFirstTimeLoadBanner = true;
  bool isReadADDone = false;

  FIELDS(DownloadMode, Component, FadeOutGO, FadeInGO, DLPage, GoNextSceneButton, defaultUI,
         downloadImgUI, LoadingUI, MsgBox, Img0, Img1)
  OPERATIONS(DownloadMode, SetReadADDone)
};
