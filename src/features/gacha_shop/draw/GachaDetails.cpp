/*
 * Fills the panel of the chosen banner with its prices, holdings, items, period and hints. Show
 * sets all of it for a new banner, while RefreshGachaButtonState redoes only the buttons and the
 * holdings; fixedStep calls it about once a second, and the buttons on the gem displays call it on
 * closing. Clear drops banner_, which makes those refreshes do nothing until the next Show.
 * GachaExtraUI puts the extra hints of the scene's selected banner into labels through the same
 * SetHint.
 */
#include "features/gacha_shop/draw/GachaDetails.h"

#include <utility>

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "core/texts/LanguageLoader.h"
#include "core/time/TimeLeft.h"
#include "engine/Log.h"
#include "engine/loop/Time.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Label.h"
#include "features/gacha_shop/draw/GachaMode.h"
#include "features/gacha_shop/draw/GachaRules.h"
#include "features/gacha_shop/draw/UIGacha.h"
#include "lobby/commands/CommandButton.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "lobby/commands/Link.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"
#include "ui/framework/cells/UIItem.h"
#include "ui/framework/lists/BaseUITable.h"

REGISTER_COMPONENT(GachaDetails);
REGISTER_COMPONENT(GachaExtraUI);

namespace {
using Texts = std::vector<std::string>;

// The result points into the hint itself and holds only as long as the banner keeps that hint.
// Null makes SetHint hide its labels.
const Texts* TextsOf(const std::shared_ptr<GachaHint>& hint, Texts GachaHint::* kind) {
  return hint ? &(*hint.*kind) : nullptr;
}

std::string Holding(const std::string& name, int amount) {
  return Caption::Get("3_gacha_ownDisplay", {name, CountText(amount)});
}

Texts HoldingsOf(int itemID) {
  using enum ItemData::Currency;
  const ClientData& account = ClientData::instance();
  // Gems give two lines, paid and free, another known item gives one, and an unknown id none.
  if (ClientData::CheckItemIsGem(itemID)) {
    return {Holding(Caption::Get("x_paidGem"), account.GetGemAmount(PAID_GEM)),
            Holding(Caption::Get("x_freeGem"), account.GetGemAmount(FREE_GEM))};
  }
  const auto item = ItemData::GetInstance().Find(itemID);
  return item ? Texts{Holding(item->GetName(), account.GetItemAmount(itemID))} : Texts();
}

void OpenFinder(UIItem& cell) {
  CommandManager::Execute(CommandData(CommandType::SPEED_ACCESS, cell.itemID, 1));
}

// A limit counts presses, so it cannot hold for buttons of two sizes.
bool IsMisfit(const GachaInfo& banner) {
  using enum GachaInfo::ComboType;
  // DrawsLeft gives -1 where there is no limit. Three draws left with only the ten-draw on offer
  // is fine; three left with both sizes is a misfit.
  return GachaRules::DrawsLeft(banner) != -1 && banner.comboType() != OnlyOne &&
         banner.comboType() != OnlyTen;
}
}  // namespace

void GachaDetails::Clear() {
  // Without a banner the refresh returns at once, and the id of -1 keeps fixedStep from updating
  // the gift's cell.
  banner_ = nullptr;
  campaignV1_itemID = -1;
  time->SetText("");
  info->SetText("");
  watchGachaDetail->SetActive(false);
  watchCardInfo->SetActive(false);
  ownHintTable->Clear();
}

void GachaDetails::Show(std::shared_ptr<GachaInfo> banner) {
  banner_ = std::move(banner);
  if (IsMisfit(*banner_)) {
    LogWarning("Gacha " + std::to_string(banner_->id) + " has a limit and two sizes of draw.");
  }
  watchGachaDetail->SetActive(banner_->showGachaDetail);
  info->SetActive(banner_->showGachaDetail);
  info->SetText(banner_->GetInfo());
  watchCardInfo->SetActive(!banner_->pickUp.empty());
  watchGachaURL->SetActive(Link::LeadsSomewhere(banner_->goURL));
  btn_shop->SetActive(banner_->shopID > 0);
  // A banner that names no kind uses the caption 3_gacha_duplicateGetHint_card.
  const std::string kind = banner_->duplicateGethint.empty() ? "card" : banner_->duplicateGethint;
  label_DuplicateGethint->SetText(Caption::Get("3_gacha_duplicateGetHint_" + kind));

  // Cells are handed out from the front, so the count must return to 0 before ShowGifts. Gifts
  // come first, and the item that pays for the draw is left out if they have used up the cells.
  usedItemCells_ = 0;
  for (const Ref<UIItem>& cell : displayItem) cell->SetActive(false);
  ShowGifts();
  ShowItem(banner_->consumeID);
  RefreshGachaButtonState();
  gachaBtnGrid->Reposition();
  ShowPeriod();
  ShowHints();
}

// ---- The price

void GachaDetails::RefreshGachaButtonState() {
  if (!banner_) return;
  ShowButton(*gachaOne, *hintBtn_gachaButtonDisable_one, 1);
  ShowButton(*gachaCombo, *hintBtn_gachaButtonDisable_combo, GachaRules::gachaComboCount);
  ShowHoldings();
}

std::function<void()> GachaDetails::Refresher() {
  // A closing callback can outlive this panel, so it holds a reference that it tests and not a
  // bare pointer.
  return [self = Ref(this)] {
    if (self) self->RefreshGachaButtonState();
  };
}

void GachaDetails::ShowButton(GachaButtonInfo& button, Object& lackingHint, int combo) {
  using enum GachaInfo::ComboType;
  // The single draw is withheld only from a banner of type OnlyTen, the combo only from one of
  // type OnlyOne.
  const bool isOffered = banner_->comboType() != (combo == 1 ? OnlyTen : OnlyOne);
  const int left = GachaRules::DrawsLeft(*banner_);
  button.Setup(banner_, GachaRules::Price(*banner_, combo), combo, left);
  button.SetActive(isOffered);
  const bool isMisfit = IsMisfit(*banner_);
  // Comes after Setup, which works out the button's state anew from price and draws left.
  if (isMisfit) button.Disable();
  // No shop sells more draws.
  const bool isLacking = isOffered && !isMisfit && left != 0 && !button.GetButtonState();
  // With the other causes ruled out above, a button that is off means the price cannot be paid. At
  // 0 draws left the hint stays hidden, and so it does for a banner that names no shop.
  lackingHint.SetActive(isLacking && banner_->consumeLackingShopID > 0);
}

void GachaDetails::ShowHoldings() {
  ownHintTable->Show<Label>(HoldingsOf(banner_->consumeID),
                            [](Label& line, const std::string& text) { line.SetText(text); });
  const bool isGem = ClientData::CheckItemIsGem(banner_->consumeID);
  toCashierButton->SetActive(isGem);
  for (const Ref<Object>& display : displayGem) {
    display->SetActive(isGem);
    for (auto* button : display->GetAllInChildren<CommandButton>()) button->closeCB = Refresher();
  }
}

// ---- Items beside the banner

void GachaDetails::ShowGifts() {
  const std::vector<Stuff> gifts = banner_->GetCampaignV1Gifts();
  // Only the first gift gets the campaign cell; -1 stands for no gift or an id that is not
  // positive. If that gift also has display_gift set, it appears among the ordinary cells as well.
  campaignV1_itemID = !gifts.empty() && gifts.front().id > 0 ? gifts.front().id : -1;
  if (campaignV1_itemID > 0) displayItem_campaignV1->PreSetup(campaignV1_itemID, OpenFinder);
  displayItem_campaignV1->SetActive(campaignV1_itemID > 0);
  if (campaignV1_itemID > 0) displayItem_campaignV1->UpdateUI();
  for (const Stuff& gift : gifts) {
    if (gift.display_gift) ShowItem(gift.id);
  }
}

void GachaDetails::ShowItem(int itemID) {
  // Gems take no cell, as displayGem shows them, and items beyond the last cell are left out.
  if (usedItemCells_ >= displayItem.size() || ClientData::CheckItemIsGem(itemID)) return;
  UIItem& cell = *displayItem[usedItemCells_++];
  cell.PreSetup(itemID, OpenFinder);
  cell.SetActive(true);
  cell.UpdateUI();
}

// The finder and the tasks give things without telling anybody.
void GachaDetails::fixedStep() {
  timer_second += Time::kFixedStep;
  if (timer_second < 1) return;
  // Starting again from 0 drops the excess over a second, so the refresh is only roughly timed.
  timer_second = 0;
  if (campaignV1_itemID > 0) displayItem_campaignV1->UpdateUI();
  RefreshGachaButtonState();
}

// ---- Words

void GachaDetails::ShowPeriod() {
  using enum TimePeriod::RestTimeType;
  const TimePeriod& period = banner_->time();
  const std::string end = period.GetTC_DateEnd();
  time->SetText(end.empty() ? "" : Caption::Get("3_gacha_endTime_start", end));
  TimePeriod::RestTimeType kind = NO_LIMIT;
  // The kind comes back through the argument. NO_LIMIT, if it stays, matches neither test below,
  // and both labels are hidden.
  period.GetTC_RestTime(kind);
  const bool isHint = kind == IS_EXPIRED || kind == IS_NOT_ARRIVED;
  (isHint ? restTimeHint : restTime)->SetText(TimeLeftText(period));
  restTimeHint->SetActive(isHint);
  restTime->SetActive(kind == NORMAL);
}

void GachaDetails::ShowHints() {
  const auto &fixed = banner_->hint_fixed, &dynamic = banner_->hint_dynamic;
  GachaExtraUI::SetHint(TextsOf(fixed, &GachaHint::single), hint_fixed_single);
  GachaExtraUI::SetHint(TextsOf(dynamic, &GachaHint::single), hint_dynamic_single);
  GachaExtraUI::SetHint(TextsOf(fixed, &GachaHint::combo), hint_fixed_combo);
  GachaExtraUI::SetHint(TextsOf(dynamic, &GachaHint::combo), hint_dynamic_combo);
}

void GachaExtraUI::SetHint(const Texts* texts, const std::vector<Ref<Label>>& labels) {
  // The loop runs over the labels, so surplus texts are dropped and labels without one hidden: one
  // text for three labels shows the first and hides the other two.
  for (size_t i = 0; i < labels.size(); ++i) {
    const bool hasText = texts && i < texts->size() && !(*texts)[i].empty();
    if (hasText) labels[i]->SetText(LanguageLoader::ProcessString((*texts)[i]));
    labels[i]->SetActive(hasText);
  }
}

void GachaExtraUI::RefreshUI() {
  const GachaMode* scene = GachaMode::GetInstance();
  const GachaRules::Banner banner = scene ? scene->Selected() : nullptr;
  // With no scene or no selected banner there is nothing to explain, so the screen closes itself.
  if (!banner) return Close();
  SetHint(TextsOf(banner->hint_fixed, &GachaHint::extra), hint_fixed);
  SetHint(TextsOf(banner->hint_dynamic, &GachaHint::extra), hint_dynamic);
}
