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
  // Somebody whose avatar was made a moment ago has no garden yet.
  enum class Whose { Anybody, Newcomer };
  // All of it that the lobby needs; ends when that is merged.
  static Routine FetchAccount(Whose whose = Whose::Anybody);

  static DownloadMode* GetInstance();
  // Whether new players make their avatar in a prologue; this edition gives them the usual one.
  static inline bool hasPrologue = false;
  // The title has left that to this scene.
  static inline bool isOpenAvatar = false;

  // The player leaves the banners.
  void SetReadADDone();
  // For the prologue: the dark over the scene, and the download's own interface.
  void FadeIn(bool isShown);
  void SwitchUI(bool isShown);

  void created() override;
  void enabled() override;

 private:
  Routine InitResource();
  Routine AssetBundleInitialize();
  // Says when the download waits, and ends it when it has waited too long.
  Routine WatchDownload(RoutineHandle wayToLobby);
  Routine AskBeforeDownload();
  RoutineOf<bool> ShowPrologue();
  Routine ToNextScene();
  void SetLoading(bool shown);

  // Two pictures take turns.
  void LoadNextBanner();
  Routine WaitingTime();
  Routine ChangeImg(Ref<Picture> shown, Ref<Picture> hidden);
  const Ref<Picture>& NextPicture() const { return currentImg ? Img0 : Img1; }

  Ref<Tweener> FadeOutGO, FadeInGO;
  Ref<DownloadPage> DLPage;
  Ref<Object> GoNextSceneButton, defaultUI, downloadImgUI, LoadingUI, dlRoot, bgRoot;
  Ref<UIPopUp_> MsgBox;
  Ref<Picture> Img0, Img1;

  RoutineHandle download;
  bool isDownloaded = false;
  bool currentImg = false;
  int loadingBannerListIndex = 0;
  bool isFirstTimeLoadBanner = true;
  bool isReadADDone = false;

  FIELDS(DownloadMode, Component, FadeOutGO, FadeInGO, DLPage, GoNextSceneButton, defaultUI,
         downloadImgUI, LoadingUI, dlRoot, bgRoot, MsgBox, Img0, Img1)
  OPERATIONS(DownloadMode, SetReadADDone)
};
