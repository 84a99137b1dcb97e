/*
 * Shows campaigns as rows and the chosen one in full, with UICampaignContent serving for both. A
 * click marks the row and calls back to the list, which unmarks the row chosen before and sets up
 * the details from the same record. Refresh() clicks the first row itself, so something is chosen
 * as soon as there is a campaign.
 */
#include "lobby/banners/UICampaignListPanel.h"

#include "core/files/DownloadImgManager.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "lobby/LobbyMode.h"
#include "lobby/ScreenName.h"
#include "lobby/commands/Destinations.h"
#include "lobby/commands/Link.h"
#include "ui/framework/lists/BaseScrollView.h"

REGISTER_COMPONENT(UICampaignContent);
REGISTER_COMPONENT(CampaignBlurb);
REGISTER_COMPONENT(UICampaignListPanel);

namespace {
void Download(const std::string& address, const Ref<Picture>& picture) {
  if (!picture || address.empty()) return;
  picture->SetActive(true);
  DownloadImgManager::GetInstance().DownloadImg(address, picture.Get(), nullptr, true);
}
}  // namespace

// ---- A campaign

void UICampaignContent::Setup(Record record, Clicked clicked) {
  clickBannerCB = std::move(clicked);
  Clear();
  // In place before SetUI(), since the content opened there may hold a CampaignBlurb, which reads
  // this record from its parent when it is enabled.
  dataInfo = std::move(record);
  SetUI();
}

void UICampaignContent::Clear() {
  SetText(titleLabel, "");
  for (const Ref<Picture>& picture : {bannerTex, contentTex}) {
    SetShown(picture, false);
  }
  if (contentRoot) {
    const auto contents = contentRoot->Children();
    // Last to first, so that removing a child does not shift those still to be destroyed.
    for (auto last = contents.rbegin(); last != contents.rend(); ++last) (*last)->Destroy();
  }
  SetShown(goButton, false);
  SwitchBannerState(false);
}

void UICampaignContent::SetUI() {
  SetText(titleLabel, dataInfo->GetCaption());
  Download(dataInfo->bannerURL, bannerTex);
  Download(dataInfo->contentBannerURL, contentTex);
  if (contentRoot) OpenContent();
  SetShown(goButton, Link::LeadsSomewhere(dataInfo->goURL));
}

void UICampaignContent::OpenContent() {
  const ScreenName name{dataInfo->contentPrefabBundle, dataInfo->contentPrefabAsset};
  if (!name.Exists()) return;
  Object* content = LobbyMode::instance->Screens().OpenUI(name.bundle, name.asset, true, false,
                                                          contentRoot.Get());
  // Only for a login bonus is the content searched for a calendar; other content, or content that
  // failed to open, leaves this null.
  auto* calendar = content && dataInfo->IsLoginBonus() ? content->Get<LoginBonusScreen>() : nullptr;
  if (calendar) calendar->Open(dataInfo->id_key, {});
}

void UICampaignContent::SwitchBannerState(bool isSelected) {
  for (const Ref<Object>& mark : selectHintObjList) {
    SetShown(mark, isSelected);
  }
}

void UICampaignContent::ClickBannerCallback() {
  SwitchBannerState(true);
  if (clickBannerCB) clickBannerCB(*this);
}

void UICampaignContent::ClickGoBtnCallback() { Link::Follow(dataInfo->goURL); }

void CampaignBlurb::enabled() {
  const auto* campaign = GetObject().GetInParents<UICampaignContent>();
  label->SetText(campaign ? Caption::Get("campaign_about_" + campaign->GetDataInfo()->id_key) : "");
}

// ---- The list

void UICampaignListPanel::enabled() {
  UIViewFlow::enabled();
  Refresh();
}

void UICampaignListPanel::Refresh() {
  // Should the list use a row again, a first row that was still remembered would return early from
  // its click and leave the cleared details empty.
  selectBanner = nullptr;
  selectContent->Clear();
  auto fill = [this](UICampaignContent& cell, const auto& campaign, int index) {
    cell.Setup(campaign, [this](UICampaignContent& clicked) { ClickBannerCallback(clicked); });
    if (index == 0) cell.ClickBannerCallback();
  };
  BannerView->Show<UICampaignContent>(CampaignListData::GetInstance().GetAvailableDataInfos(),
                                      fill);
}

void UICampaignListPanel::ClickBannerCallback(UICampaignContent& cell) {
  // The row has just marked itself, so going on would take its own mark off again and rebuild the
  // same details.
  if (selectBanner.Get() == &cell) return;
  if (selectBanner) selectBanner->SwitchBannerState(false);
  selectBanner = cell;
  selectContent->Setup(cell.GetDataInfo());
  RefreshViewFlowPanels();
}
