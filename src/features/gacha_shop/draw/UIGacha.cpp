/*
 * Fills a banner's cell in the carousel, the artwork inside it and the button that starts a draw.
 * UIGacha::Setup loads the small picture and leaves the rest to ShowArtwork, which keeps one
 * artwork object and replaces it when the banner names another. The artwork looks up its banner by
 * its own id whenever it is enabled or set up again, so it needs no data from the cell. Selecting
 * a banner changes the light of its picture and invokes the events of its artwork.
 */
#include "features/gacha_shop/draw/UIGacha.h"

#include <cstdint>
#include <cstdlib>
#include <utility>

#include "core/files/DownloadImgManager.h"
#include "core/files/FileManager.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Sprite.h"
#include "features/events/tasks/UITaskGroupViewer.h"
#include "features/gacha_shop/draw/GachaRules.h"
#include "lobby/ScreenName.h"
#include "ui/framework/cells/UITemplateCard.h"

REGISTER_COMPONENT(UIGachaPrefab);
REGISTER_COMPONENT(UIGacha);
REGISTER_COMPONENT(GachaButtonInfo);

// ---- The artwork

void UIGachaPrefab::Setup() {
  // The account may have no banner of this id. Then the title is empty, and gifts, guarantee and
  // tasks are hidden.
  const GachaRules::Banner banner = GachaRules::Find(id);
  gachaTitle->SetText(banner ? banner->GetName() : "");
  const std::vector<Stuff> gifts = banner ? banner->GetCampaignV1Gifts() : std::vector<Stuff>();
  // The places decide how many gifts are shown: with three places and two gifts the third is
  // hidden, and a fourth gift would find no place.
  for (size_t i = 0; i < campaignV1_gifts.size(); ++i) {
    if (i < gifts.size()) campaignV1_gifts[i]->Setup(static_cast<int>(i), gifts[i]);
    campaignV1_gifts[i]->SetActive(i < gifts.size());
  }
  ShowGuarantee(banner.get());
  const bool hasTasks = extraTaskGroupViewer && banner && !banner->extraTasks.empty();
  SetShown(extraTaskGroupViewer, hasTasks);
  // hasTasks includes the viewer itself, so this return also keeps a missing one from being used
  // below.
  if (!hasTasks) return;
  extraTaskGroupViewer->Init(TaskData::GetInstance().GetTaskDataInfos(banner->extraTasks),
                             [](int) {});
}

void UIGachaPrefab::ShowGuarantee(const GachaInfo* banner) {
  const bool hasOne = banner && banner->HasExtraEnsure();
  SetShown(extraEnsure_total_root, hasOne);
  SetShown(extraEnsure_remain_root, hasOne);
  SetShown(extraEnsure_remain, hasOne);
  if (!hasOne) return;
  // Widened before adding, so that the largest int does not overflow.
  const int64_t total = int64_t{banner->extraPickAmount} + 1;
  const int remain = banner->GetExtraEnsureRemain();
  SetText(extraEnsure_total, Caption::Get("2_gacha_shop_extraEnsure_total", std::to_string(total)));
  // A remainder of 0 is shown as a full round: with an extraPickAmount of 9 it reads 10, while a
  // remainder of 3 reads 3.
  SetText(extraEnsure_remain,
          Caption::Get(extraEnsure_remain_key, std::to_string(remain != 0 ? remain : total)));
}

// ---- The banner

void UIGacha::Setup(const GachaInfo& info, Callback cb) {
  clkCB = std::move(cb);
  id = info.id;
  smallImg->SetActive(!info.smallImgURL.empty());
  if (info.smallImgURL.empty()) {
    // Setup may run again on the same cell, and the picture of the banner before must not stay in
    // it.
    smallImg->SetTexture(nullptr);
  } else {
    DownloadImgManager::GetInstance().DownloadImg(info.smallImgURL, smallImg.Get(), nullptr, true);
  }
  ShowArtwork(info);
  // The cell gets the same key by which GachaRules::Sorted orders the banners.
  SetupUID(GachaRules::GetGachaUID(info));
}

void UIGacha::ShowArtwork(const GachaInfo& info) {
  const std::string name = info.prefabBundle + "_" + info.prefabAsset;
  // The artwork was given this name when it was opened, so the name tells whether it still fits
  // the banner.
  if (cache && cache->Name() == name) {
    // A draw has moved its counter.
    if (cache_prefabScript) cache_prefabScript->Setup();
    return;
  }
  // Both references are emptied before the new artwork is looked for, so that none to the old one
  // is left if the search or the opening fails.
  if (const Ref<Object> old = std::exchange(cache, nullptr)) {
    old->SetActive(false);
    old->Destroy();
  }
  cache_prefabScript = nullptr;
  if (!ScreenName{info.prefabBundle, info.prefabAsset}.Exists()) return;
  cache = FileManager::OpenUI(info.prefabBundle, info.prefabAsset, &GetObject());
  if (!cache) return;
  cache->SetName(name);
  cache_prefabScript = cache->Get<UIGachaPrefab>();
}

void UIGacha::SetSelected(bool isSelected) {
  const float light = isSelected ? 1 : 0.5f;
  smallImg->SetColor({light, light, light, 1});
  if (const Ref<UIGachaPrefab> art = cache_prefabScript) {
    (isSelected ? art->onSelectedEvent : art->deSelectedEvent).Invoke(art->GetObject());
  }
}

// ---- The button

void GachaButtonInfo::Setup(std::shared_ptr<const GachaInfo> info, int c_amount, int combo,
                            int daily) {
  gacha_info = std::move(info);
  this->combo = combo;
  // The info must not be null, as its consumeID is read here. It is stored before the base takes
  // over, so that a refresh from there already finds it.
  Setup(gacha_info->consumeID, c_amount, daily);
}

void GachaButtonInfo::RefreshContent() {
  if (!gacha_info) return;
  // The base goes first, because the lines below correct what it has shown.
  ConsumeButtonInfo::RefreshContent();
  // What is free names no price.
  if (consume_amount == 0) SetShown(consumeIcon, false);
  SetShown(consumeAmount, consume_amount != 0);
}

void GachaButtonInfo::Disable() {
  gacha_info = nullptr;
  GetComponent<Button>()->SetStateCustom(false);
}

std::string GachaButtonInfo::GetButtonHint() const {
  // A count of 0 is still named; a negative one means that there is no limit to tell of.
  const std::string left =
      daily_count >= 0 ? Caption::Get("3_gacha_daily_counter", std::to_string(daily_count)) : "";
  // The sign of combo is dropped for the text: -10 reads as 10.
  return left + Caption::Get("3_gacha_combo_hint", std::to_string(std::abs(combo)));
}
