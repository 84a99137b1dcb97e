/*
 * Draws a card's kizuna and turns gifts into more of it. ShowContent chooses between the gift list
 * and the summary and sets the bars. A click on one kind of gift and a selection confirmed in the
 * list both end in Give, which sends the items through Growth::Take and has the profile redraw
 * itself. The bars are told what was gained since the last drawing, so lastKizuna has to be
 * forgotten before another card is drawn.
 */
#include "features/cards/growth/BondPage.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "engine/widgets/Optional.h"
#include "features/cards/growth/Growth.h"
#include "features/cards/profile/CharaProfile.h"
#include "features/equipment/UIEquipAbility.h"
#include "features/equipment/items/ItemSelector.h"
#include "lobby/LobbyMode.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/CharInfoData.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/framework/Ports.h"
#include "ui/framework/animated/ExpAnimation.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/quantities/UIQualitySelection.h"
#include "ui/framework/screens/Dialogs.h"

REGISTER_COMPONENT(BondPage);

namespace {
int BondOf(const CardView& view) { return view.card->GetAttribute(AttributeKey::Card::kizuna); }
}  // namespace

void BondPage::ShowContent() {
  SetText(kizuna_cardName, View().cardInfo->GetName());
  SetText(kizuna_cardTitle, View().cardInfo->GetTitle());
  const bool takesGifts = kizunaItemPanel && View().IsOwn();
  SetShown(summary, !takesGifts);
  // For another player's card the panel is hidden, so gifts set up for an earlier card cannot be
  // given from here.
  takesGifts ? ShowGifts() : SetShown(kizunaItemPanel, false);
  if (kizunaAbilityScrollView && kizunaAbilityScrollView->IsActive()) ShowStats();
  RefreshKizunaExp(BondOf(View()));
}

void BondPage::Left() {
  // The counter is forgotten before the early return, so it happens without a gift panel too.
  Forget();
  if (!kizunaItemPanel) return;
  kizunaItemPanel->ResetData();
  kizunaItemPanel->SetActive(false);
}

void BondPage::ShowStats() {
  const auto added = View().card->GetAttributeExtraAbility(AttributeKey::Card::kizuna);
  std::vector<std::pair<std::string, double>> lines;
  for (const auto& [key, value] :
       AbilityStatus::ParseToDictionary(AbilityStatus::ParseForView(added))) {
    // Zero stays in the list and negative values are dropped: of 5, 0 and -2, two rows remain.
    if (value >= 0) lines.emplace_back(key, value);
  }
  kizunaAbilityScrollView->Show<UIEquipAbility>(
      lines, [](auto& row, const auto& line) { row.Setup(line.first, line.second, true); },
      kListStays);
}

void BondPage::ShowGifts() {
  ItemSelector_kizuna& gifts = *kizunaItemPanel;
  // These fields are filled again at each drawing, before either way of initializing below, so
  // that an open panel changes to the present card too.
  gifts.charData = View().cardInfo;
  gifts.charInfo = CharInfoData::GetInstance().GetDataInfo(View().cardInfo->libraryInfo);
  gifts.charCard = View().card;
  gifts.kizunaMax = View().cardInfo->GetKizunaMax();
  gifts.kizunaMine = View().card->GetKizunaLevel();
  gifts.PresetSelector([this](std::vector<Stuff> chosen) { StartRoutine(ConfirmGifts(chosen)); },
                       {});
  // An open panel is just initialized again; the selector's click and press callbacks are handed
  // over when it is not yet active.
  if (gifts.IsActive()) return gifts.Initialize();
  gifts.InitializeSelector(
      "ItemKizuna", [this](auto item) { item ? ClickKizunaItemCB(*item) : void(); },
      [](auto item) { item ? UIPorts::Current().speedAccess(item->id, 1) : void(); }, {});
}

void BondPage::RefreshKizunaExp(int value) {
  const CardInformation& info = *View().cardInfo;
  for (const auto& bar : kizuna_exp) {
    // The second argument is the gain. From 120 to 150 it is 30; with lastKizuna at -1 it is 0, so
    // a newly shown card does not count its whole bond as gained.
    bar->Setup(value, lastKizuna < 0 ? 0 : value - lastKizuna, info.GetKizunaCurve(),
               info.GetKizunaMax());
    if (bar->IsActive()) bar->UpdateUI();
  }
  // Stored after the loop, because each bar needs the old value for its gain.
  lastKizuna = value;
}

void BondPage::ClickKizunaItemCB(const Item& item) {
  const auto gift = ItemData::GetInstance().GetDataInfo(item.id);
  auto* dialog = LobbyMode::instance->Screens().OpenUIByConfig<UIQualitySelection>(
      "2_lobby_qualitySelection2", false);
  if (!dialog || !gift) return SystemSFX::GetInstance().Play(SystemSFX::ClipName::no);
  const CardInformation& info = *View().cardInfo;
  // The table is asked for one level below the maximum: with a maximum of 10, for level 9.
  const int end = ExpCurveData::GetInstance().GetTotalExpByLevel(info.GetKizunaMax() - 1,
                                                                 info.GetKizunaCurve());
  std::string why;
  const int points = kizunaItemPanel->GetKizunaValue(*gift, why, true);
  // Rounded down, so that the gifts do not pass the end: with 150 points missing and 40 a gift, 3
  // fit. A gift worth nothing gives 0 and avoids a division by zero, and a bond past the end
  // counts as nothing missing.
  const int fitting = points > 0 ? std::max(end - BondOf(View()), 0) / points : 0;
  const Stuff one(item.id, 1);
  dialog->Setup(one, one, std::min(ClientData::instance().CountCanUseMaxTimes(one), fitting),
                "2_lobby_character_attribute_kizuna_selectMsg", {},
                [self = Ref(this), id = item.id](int amount) {
                  // The page may be gone by the time the amount is chosen, hence the Ref. An
                  // amount of 0 sends nothing.
                  if (self && amount > 0) self->StartRoutine(self->Give({Stuff(id, amount)}));
                });
}

Routine BondPage::ConfirmGifts(std::vector<Stuff> gifts) {
  if (gifts.empty()) co_return;
  if (co_await Confirm(Caption::Get("uipop_system"),
                       Caption::Get("2_lobby_character_attribute_kizuna_enhanceMsg"))) {
    co_await Give(gifts);
  }
}

Routine BondPage::Give(std::vector<Stuff> gifts) {
  // Checked here for both ways of giving, since a question or dialog may have stood open since the
  // card was drawn.
  if (!View().IsOwn()) co_return;
  // There is no dialogKey, so Take asks no price; the player has already chosen the gifts. The
  // reply still names the package from which the result asset comes.
  Growth::Step step{.screen = Profile(),
                    .send = Growth::UseItems(View().card->assetID, gifts),
                    .redraw = Profile().Refresher(),
                    .resultAsset = "SuccessPanel_kizuna"};
  co_await Growth::Take(std::move(step));
}
