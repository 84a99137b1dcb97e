/*
 * Brings the packages up to date behind a show of banners, then fetches the account and goes to
 * the lobby. enabled starts two routines side by side: InitResource walks the whole way, and
 * WatchDownload holds its handle and breaks it off for the title when too many tries have failed.
 * isDownloaded ends the watch, and isReadADDone lets ToNextScene leave the banners. Several
 * banners turn on their own, LoadNextBanner, WaitingTime and ChangeImg each leading to the next.
 * DownloadPage draws the bar from the ProgressRate that the download loop writes.
 */
#include "startup/DownloadMode.h"

#include <algorithm>

#include "core/files/AssetBundleManager.h"
#include "core/files/DownloadImgManager.h"
#include "core/scenes/MySceneManager.h"
#include "core/scenes/TrackLogController.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/tweens/Tweener.h"
#include "engine/values/StableSort.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/ProgressBar.h"
#include "masterdata/lobby/BannerData.h"
#include "model/ClientData.h"
#include "net/APIData.h"
#include "net/CollectionName.h"
#include "net/ServerAPI.h"
#include "startup/NewAvatar.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(DownloadMode);
REGISTER_COMPONENT(DownloadPage);

using AssetBundles::AssetBundleManager;

namespace {

Ref<DownloadMode> instance;

std::vector<RecordPtr<BannerInformation>> LoadingBanners() {
  auto banners = BannerData::GetInstance().GetActiveList(BannerData::Type::LOADING_AD);
  StableSort(banners, [](const auto& a, const auto& b) { return a->order < b->order; });
  return banners;
}

}  // namespace

DownloadMode* DownloadMode::GetInstance() { return instance.Get(); }

void DownloadMode::created() {
  if (FadeOutGO) {
    // Disabled before it is switched on, so that the fade stands still until InitResource enables
    // it.
    FadeOutGO->SetEnabled(false);
    FadeOutGO->SetActive(true);
  }
  UIPopUp_::InitUIPopUp(nullptr, MsgBox.Get());
  SetShown(GoNextSceneButton, false);
}

void DownloadMode::enabled() {
  if (!instance) instance = this;
  SetLoading(false);
  StartRoutine(WatchDownload(StartRoutine(InitResource())));
  LoadNextBanner();
}

void DownloadMode::SetLoading(bool shown) { SetShown(LoadingUI, shown); }

void DownloadMode::SetReadADDone() {
  isReadADDone = true;
  SetLoading(true);
}

// ---- The way to the lobby

Routine DownloadMode::InitResource() {
  if (FadeOutGO) FadeOutGO->SetEnabled(true);
  co_await AssetBundleInitialize();
  isDownloaded = true;
  DLPage->ProgressRate = 1;
  co_await EndOfFrame();
  DLPage->SetStatus("1_download_abFinish");
  if (!isOpenAvatar) co_await Seconds(0.15f);
  const bool isNewcomer = isOpenAvatar;
  if (isNewcomer && !co_await ShowPrologue()) {
    MySceneManager::SwitchScene(MySceneManager::Type::TITLE);
    co_return;
  }
  DLPage->SetStatus("1_avatar_updatingUserData");
  co_await FetchAccount(isNewcomer ? Whose::Newcomer : Whose::Anybody);
  co_await ToNextScene();
}

RoutineOf<bool> DownloadMode::ShowPrologue() {
  auto* prologue = GetComponent<Prologue>();
  // Without a Prologue component this is false, and InitResource goes back to the title instead of
  // on.
  co_return prologue&& co_await prologue->Show();
}

void DownloadMode::FadeIn(bool isShown) {
  SetShown(FadeInGO, isShown);
  if (!FadeInGO || !isShown) return;
  FadeInGO->ResetToBeginning();
  FadeInGO->PlayForward();
}

void DownloadMode::SwitchUI(bool isShown) {
  SetShown(dlRoot, isShown);
  SetShown(bgRoot, isShown);
}

Routine DownloadMode::AssetBundleInitialize() {
  AssetBundleManager::SetSourceAssetBundleURL(ClientData::instance().clientInfo->cdnurl());
  co_await AssetBundleManager::Initialize();
  co_await AssetBundleManager::FileSizeFetch();
  if (AssetBundleManager::needToUpdateFileCount() > 0) co_await AskBeforeDownload();
  download = StartRoutine(AssetBundleManager::PrepareAllAssetBundle());
  while (download.IsRunning()) {
    int all = AssetBundleManager::DownloadingMax();
    float done = static_cast<float>(AssetBundleManager::DownloadingCurrent());
    // Nothing to load counts as finished, which also keeps zero out of the division; 30 of 120
    // gives 0.25.
    DLPage->ProgressRate = all < 1 ? 1 : done / static_cast<float>(all);
    co_await NextFrame();
  }
}

Routine DownloadMode::WatchDownload(RoutineHandle wayToLobby) {
  // Half a minute of pauses.
  constexpr int kMostTries = 7;
  bool isWaiting = false;
  while (AssetBundleManager::FailedTries() < kMostTries) {
    if (isDownloaded) co_return;
    if (isWaiting != (AssetBundleManager::FailedTries() > 0)) {
      isWaiting = !isWaiting;
      DLPage->SetStatus(isWaiting ? "download_waiting" : "download_underway");
    }
    co_await NextFrame();
  }
  // The way to the lobby is stopped first: it waits for the download to cease running and would
  // take a stopped one for a finished one.
  wayToLobby.Stop();
  download.Stop();
  AssetBundleManager::UnloadAllAssetBundle();
  DLPage->SetStatus("download_failed");
  UIPopUp_::Open(Caption::Get("uipop_system"),
                 Caption::Get("download_failed") + "\n" + Caption::Get("uipop_returnTitle"),
                 [] { MySceneManager::SwitchScene(MySceneManager::Type::TITLE); });
}

Routine DownloadMode::AskBeforeDownload() {
  std::string size = AssetBundles::SizeText(AssetBundleManager::needToUpdateFileSize());
  UIPopUp_::Open(Caption::Get("1_download_abAsk_title"), Caption::Get("1_download_abAsk_msg", size),
                 [] {});
  // The dialog's own callback does nothing; its disappearing, by closing or by being destroyed, is
  // what lets the download begin.
  co_await Until([dialog = MsgBox] { return !dialog || !dialog->IsActive(); });
}

Routine DownloadMode::FetchAccount(Whose whose) {
  std::vector<std::string> collections = APIData::CollectionName::GetDailyUpdateCollection();
  for (const char* more : {"Team", "Expedition", "BattleProgress", "Shop", "KnightData"}) {
    collections.push_back(more);
  }
  if (whose != Whose::Newcomer) collections.push_back("Farming");
  // Shared with the answer's callback, which may still come after this routine was stopped and its
  // locals are gone.
  auto isDone = std::make_shared<bool>(false);
  // Answers only once all is merged; the request layer deals with everything else.
  ServerAPI::GetUserData(collections, {.needRetryWhenFailed = true},
                         [isDone](auto&&...) { *isDone = true; });
  co_await Until([isDone] { return *isDone; });
}

Routine DownloadMode::ToNextScene() {
  TrackLogController::GetInstance().LogEvent({TrackLogType::pointstart});
  bool hasBanners = !LoadingBanners().empty();
  DLPage->SetActive(!hasBanners);
  bool mayRead = hasBanners && !ClientConfig::Get<bool>(ClientConfigKey::ForBool::system_skipad);
  // Where the button is missing there is no wait, since the player would have nothing to press;
  // the same goes for no banners or the skip setting.
  if (GoNextSceneButton && mayRead) {
    GoNextSceneButton->SetActive(true);
    co_await Until([this] { return isReadADDone; });
  } else {
    SetReadADDone();
  }
  MyUnitSprite::PreloadBtChar_team();
  co_await NextFrame();
  FadeIn(true);
  co_await Seconds(1);
  MySceneManager::SwitchScene(MySceneManager::Type::LOBBY);
}

// ---- Banners

void DownloadMode::LoadNextBanner() {
  auto banners = LoadingBanners();
  SetShown(defaultUI, banners.empty());
  SetShown(downloadImgUI, !banners.empty());
  if (banners.empty()) {
    isReadADDone = true;
    return;
  }
  // The list is read anew each time and may have become shorter, so the index is checked against
  // it here; this also wraps it round, with three banners from 3 to 0.
  if (loadingBannerListIndex >= static_cast<int>(banners.size())) loadingBannerListIndex = 0;
  const auto& banner = banners[static_cast<size_t>(loadingBannerListIndex)];
  DownloadImgManager::GetInstance().DownloadImg(banner->bannerURL, NextPicture().Get(), nullptr,
                                                true);
  if (banners.size() > 1) {
    StartRoutine(WaitingTime());
  } else {
    NextPicture()->GetObject().Parent()->SetActive(true);
  }
}

Routine DownloadMode::WaitingTime() {
  int seconds = ConfigIntData::GetInstance().GetConfig("1_download_bannerResidenceTime");
  // The first banner waits a single frame instead of the configured seconds; the exchange clears
  // the flag as it reads it.
  if (std::exchange(isFirstTimeLoadBanner, false)) {
    co_await NextFrame();
  } else {
    co_await Seconds(static_cast<float>(seconds));
  }
  // Taken before currentImg flips, since afterwards NextPicture() gives the other picture, the one
  // to fade out.
  Ref<Picture> next = NextPicture();
  co_await Until([next] { return !DownloadImgManager::GetInstance().IsDownloading(next.Get()); });
  currentImg = !currentImg;
  StartRoutine(ChangeImg(next, NextPicture()));
}

Routine DownloadMode::ChangeImg(Ref<Picture> shown, Ref<Picture> hidden) {
  constexpr int kFrames = 100;
  // Made transparent before its parent is switched on, or it could flash up at full strength.
  shown->SetAlpha(0);
  shown->GetObject().Parent()->SetActive(true);
  // Counted in frames, not in time: at frame 25 the two stand at 0.25 and 0.75, and at 60 frames a
  // second the change takes about 1.7 seconds.
  for (int i = 1; i <= kFrames; ++i) {
    float alpha = static_cast<float>(i) / kFrames;
    shown->SetAlpha(alpha);
    hidden->SetAlpha(1 - alpha);
    co_await NextFrame();
  }
  hidden->GetObject().Parent()->SetActive(false);
  ++loadingBannerListIndex;
  LoadNextBanner();
}

// ---- The progress

void DownloadPage::SetStatus(const std::string& captionID) {
  if (PLabel2) PLabel2->SetText(Caption::Get(captionID));
}

void DownloadPage::frame() {
  if (!ProgressBar_) return;
  // Before anything is counted, one package, the list of them, has come already.
  int done = std::max(AssetBundleManager::DownloadingCurrent(), 0);
  int remaining = AssetBundleManager::DownloadingMax() - done;
  float current = AssetBundleManager::DownloadingCurrentProg();
  float share = 0;
  if (remaining >= 1) {
    // Each remaining package is worth an equal part of what the bar still lacks. With 4 of 10 done
    // the rate is 0.4 and a part is 60 / 6 = 10 percent; half of the current package then adds
    // 0.05, rounded down to whole percents.
    float rest = (100 - 100 * ProgressRate) / static_cast<float>(remaining);
    share = std::floor(std::max(rest * current, 0.f)) / 100;
  }
  ProgressBar_->SetValue(ProgressRate + share);
  float percent = current * 100;
  if (PLabel) {
    // The figure after the point is the percentage of the current package, not a fraction of the
    // whole: a bar at 0.45 with half a package reads 45.50%. A finished package shows 0 there, not
    // 100.
    PLabel->SetText(
        Format("{0:0}.{1:0}%", ProgressBar_->Value() * 100, percent >= 100 ? 0 : percent));
  }
  if (ProgressBar2) ProgressBar2->SetValue(current);
}
