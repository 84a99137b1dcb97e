/*
 * Fetches the notices whenever the board is shown, lists those meant for the player's language as
 * banners and opens the picked one. Fetch hands the answer to OshiraseData, and RefreshUI reads it
 * back from there, sorts and filters it, and fills the rows. A click goes from the banner to the
 * board twice: ShowDetail replaces the open notice by a new copy of the template, and
 * ClickBannerCallback moves the mark. The board remembers the current copy and the last clicked
 * banner, and both are reset each time it is shown.
 */
#include "settings/notices/UIOshiraseInfo.h"

#include <string>
#include <vector>

#include "core/files/DownloadImgManager.h"
#include "core/settings/ClientConfig.h"
#include "core/texts/Caption.h"
#include "core/time/TimePeriod.h"
#include "engine/values/Contains.h"
#include "engine/values/StableSort.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/ScrollView.h"
#include "lobby/LobbyMode.h"
#include "model/ClientData.h"
#include "model/account/LocalDataCacheObject.h"
#include "model/features/WebViewParam.h"
#include "settings/SettingsAPI.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIPopManager.h"

REGISTER_COMPONENT(UIOshiraseCaption);
REGISTER_COMPONENT(UIOshiraseBanner);
REGISTER_COMPONENT(UIOshiraseInfo);

namespace {
using Notices = APIData::WebviewContentResult;

// The board has a wheel of its own, and can be closed while it turns.
constexpr Asking kQuietly{.covers = false, .showsFailure = false};

RoutineOf<AnswerOf<Notices>> AskForNotices() {
  const ClientData& account = ClientData::instance();
  const bool isSignedIn =
      account.myProfile && account.myLocalDataCache && !account.myLocalDataCache->seqID.empty();
  if (!isSignedIn) return AskFor<Notices>(kQuietly, ServerAPI::GetAnnouncement);
  return AskFor<Notices>(kQuietly, ServerAPI::GetWebviewContent,
                         static_cast<int>(WebViewParam::type::oshirase),
                         static_cast<int>(WebViewParam::state::correct_time));
}

bool IsForOthers(const OshiraseInformation& notice) {
  const int language = ClientConfig::Get<int>(ClientConfigKey::ForNumber::system_language);
  // No list means the notice is for everybody, while a list that is present but empty shuts out
  // every language.
  return notice.allowedLangIds && !Contains(*notice.allowedLangIds, language);
}

std::string DateOf(const OshiraseInformation& notice) {
  const std::string format = Caption::Get("2_lobby_announcement_timeFormat");
  return TimePeriod::GetTimeFormat(format.empty() ? "{0:yyyy/M/d}" : format, notice.GetDate());
}

void Load(Picture& picture, const std::string& address) {
  DownloadImgManager::GetInstance().DownloadImg(address, &picture, nullptr, true);
}
}  // namespace

// ---- A notice

Routine UIOshiraseCaption::Show(OshiraseInformation notice) {
  std::string title = notice.GetCaption();
  // Breaks are dropped, not replaced by spaces: a title with "New" and "Event" on two lines
  // becomes "NewEvent".
  std::erase_if(title, [](char letter) { return letter == '\n' || letter == '\r'; });
  Caption->SetText(title);
  TimeLabel->SetText(DateOf(notice));
  InfoLabel->SetText(notice.GetInfo());

  const bool hasPicture = !notice.imageURL.empty();
  const bool hasSize = notice.image_width >= 1 && notice.image_height >= 1;
  Tex->SetActive(hasPicture);
  if (hasPicture) Load(*Tex, notice.imageURL);
  if (hasSize) {
    Tex->SetSize({static_cast<float>(notice.image_width), static_cast<float>(notice.image_height)});
  }
  LayOut();
  // With a size given in the notice the layout is already right, and without a picture there is
  // nothing to wait for. Otherwise the size is known only after the download, so the texture gives
  // it and everything is laid out a second time.
  if (!hasPicture || hasSize) co_return;
  co_await Until([this] { return !DownloadImgManager::GetInstance().IsDownloading(Tex.Get()); });
  if (Tex->GetTexture()) Tex->MakePixelPerfect();
  LayOut();
}

void UIOshiraseCaption::LayOut() {
  // The table is arranged first, so that the view goes back to its start over content that has its
  // new extent.
  if (auto* table = GetObject().GetInChildren<Arrangement>()) table->Reposition();
  if (auto* view = GetObject().GetInParents<ScrollView>()) view->ResetPosition();
}

// ---- A banner

void UIOshiraseBanner::Show(const OshiraseInformation& notice, UIOshiraseInfo& board) {
  notice_ = notice;
  InfoView = &board;
  GetObject().SetName(std::to_string(notice.order));
  Mark(false);
  SetText(nameLabel, notice.GetCaption());
  if (!Tex) return;
  // The row may have shown another one before.
  Tex->SetTexture(nullptr);
  Load(*Tex, notice.bannerURL);
}

void UIOshiraseBanner::Mark(bool isPicked) { SetShown(isClickHint, isPicked); }

void UIOshiraseBanner::OnClickBanner() {
  InfoView->ShowDetail(notice_);
  InfoView->ClickBannerCallback(*this);
}

// ---- The board

void UIOshiraseInfo::enabled() {
  UIViewAnimate::enabled();
  lastClick = nullptr;
  RemoveDetail();
  SetShown(InfoObj, false);
  BannerView->SetActive(false);
  SetShown(loadingUI, true);
  StartRoutine(Fetch());
}

Routine UIOshiraseInfo::Fetch() {
  const auto answer = co_await AskForNotices();
  if (!answer || !OshiraseData::GetInstance().SetDataInfo(answer->webcontent)) co_return Close();
  SetShown(loadingUI, false);
  RefreshUI();
}

void UIOshiraseInfo::RefreshUI() {
  std::vector<OshiraseInformation> notices;
  if (const auto table = OshiraseData::GetInstance().GetDataInfos()) notices = *table;
  StableSort(notices, [](const auto& a, const auto& b) { return a.order > b.order; });
  // Asked before the filter runs: if the highest notice is for another language, the board opens
  // with none picked. With orders 9 (another language) and 5, the banner of 5 comes first but is
  // not opened.
  const bool picksFirst = !notices.empty() && !IsForOthers(notices.front());
  std::erase_if(notices, IsForOthers);
  BannerView->SetActive(true);
  BannerView->Show<UIOshiraseBanner>(
      std::move(notices), [this, picksFirst](UIOshiraseBanner& banner, const auto& notice, int at) {
        banner.Show(notice, *this);
        if (at == 0 && picksFirst) banner.OnClickBanner();
      });
}

void UIOshiraseInfo::RemoveDetail() {
  if (!currentInfoObj) return;
  // At once, so that the view no longer counts it.
  currentInfoObj->SetActive(false);
  currentInfoObj->Destroy();
  currentInfoObj = nullptr;
}

void UIOshiraseInfo::ShowDetail(const OshiraseInformation& notice) {
  if (!InfoObj) return;
  RemoveDetail();
  // Placed inside the view, where LayOut finds the ScrollView among its parents. The template is
  // hidden, so the copy has to be switched on.
  currentInfoObj = &Object::Copy(InfoObj->GetObject(), &InfoView->GetObject());
  currentInfoObj->SetActive(true);
  auto& detail = *currentInfoObj->Get<UIOshiraseCaption>();
  detail.StartRoutine(detail.Show(notice));
}

void UIOshiraseInfo::ClickBannerCallback(UIOshiraseBanner& banner) {
  // Unmarking comes first, so that a second click on the same banner leaves it marked.
  if (lastClick) lastClick->Mark(false);
  banner.Mark(true);
  lastClick = &banner;
}

void UIOshiraseInfo::Close() {
  SetActive(false);
  if (LobbyMode::instance) UIPopManager::GetInstance().TriggerPOPUI("announcement");
}
