/*
 * Lets the player choose an item for a caller, in three forms. The plain selector closes and then
 * reports the tapped item. The one for gifts stays open: each count in a row feeds OnValueChange,
 * which adds up the gain and redraws the preview, and ButtonClick hands over what Chosen reads
 * from the rows. The one for titles only highlights on a tap and reports through SubmitItem.
 * InitializeSelector stores the callbacks before the panel fills itself, while the gifts'
 * PresetSelector needs the card's data to be set already.
 */
#include "features/equipment/items/ItemSelector.h"

#include <algorithm>
#include <climits>
#include <tuple>

#include "battle/session/players/UIPlayerTitle.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/Log.h"
#include "engine/values/StableSort.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "features/equipment/UIEquipAbility.h"
#include "lobby/LobbyMode.h"
#include "lobby/ScreenName.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CharInfoData.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/framework/animated/ExpAnimation.h"
#include "ui/framework/bound/DataSource.h"
#include "ui/framework/cells/UIItem.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/quantities/UIQuality.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/sorting/DisplayTypeData.h"

REGISTER_COMPONENT(ItemSelector);
REGISTER_COMPONENT(ItemSelector_kizuna);
REGISTER_COMPONENT(ItemSelector_title);

namespace {
// Gives null, with a line in the log, both when the screen does not open and when it lacks the
// component; the message tells which.
template <typename Selector>
Selector* OpenSelector(const char* key) {
  const ScreenName name = ScreenName::ByKey(key);
  Object* screen = LobbyMode::instance->Screens().OpenUI(name.bundle, name.asset, false);
  if (Selector* selector = screen ? screen->Get<Selector>() : nullptr) return selector;
  LogError(std::string(screen ? "Cannot find Script." : "Cannot find GameObject.") +
           " bundle:" + name.bundle + ", asset:" + name.asset);
  return nullptr;
}

// Guards the upper end only, which is enough for amounts that are not negative.
int Saturated(int64_t value) { return static_cast<int>(std::min<int64_t>(value, INT_MAX)); }
}  // namespace

// ---- Any item

ItemSelector* ItemSelector::Open() { return OpenSelector<ItemSelector>("2_lobby_itemSelector"); }

void ItemSelector::InitializeSelector(std::string type, Callback select, Callback press,
                                      std::function<void()> close) {
  displayType = std::move(type);
  selectCB = std::move(select);
  pressCB = std::move(press);
  closeCB = std::move(close);
  // An active panel would not be enabled again, so it is filled directly; otherwise enabling it
  // does the filling. The display type and callbacks have to be set by then.
  IsActive() ? Initialize() : SetActive(true);
}

void ItemSelector::RefreshOtherUI() {
  // The display type is part of the caption keys: "ItemFragment" looks up
  // "2_itemSelector_ItemFragment_h1" and its siblings.
  const std::string key = "2_itemSelector_" + displayType;
  SetText(title, Caption::Get(key + "_h1"));
  SetText(hintLabel, Caption::Get(key + "_hint"));
  SetText(scrollView->HintEmptyLabel, Caption::Get(key + "_empty"));
  if (uitable) uitable->Reposition();
}

void ItemSelector::SetupItem(int index, const ItemPtr& item, UITemplateCard& cell) {
  ItemPanel::SetupItem(index, item, cell);
  cell.longPressCB = [this](UITemplateCard& pressed, auto) {
    // A long press goes to the caller's callback if there is one, otherwise it opens the item. The
    // copy lets that callback replace pressCB while it runs.
    const Callback press = pressCB;
    press ? press(pressed.thisItem) : OpenItem(pressed);
  };
}

void ItemSelector::ClickItemCB(UITemplateCard& cell) { Pick(cell.thisItem); }

void ItemSelector::Pick(ItemPtr item) {
  // The callback is copied before closing and called after it, so it finds the selector closed and
  // may open it anew.
  const Callback select = selectCB;
  Close();
  if (select) select(std::move(item));
}

// ---- Gifts

int ItemSelector_kizuna::favoriteChangePoint() {
  constexpr int kUsual = 2;
  const int factor = ConfigIntData::GetInstance().GetConfig("favorite_add_from_kizuna");
  // A configured -1 counts as not set and gives the usual factor of 2.
  return factor == -1 ? kUsual : factor;
}

void ItemSelector_kizuna::PresetSelector(GiftCallback clickCB,
                                         std::function<void(int)> updateValueCB) {
  m_clickCB = std::move(clickCB);
  m_updateValueCB = std::move(updateValueCB);
  // Reads charCard and charData without a test, so both have to be set before this is called.
  currentKizuna = lastKizuna = charCard->GetAttribute(AttributeKey::Card::kizuna);
  maxKizunaExp =
      ExpCurveData::GetInstance().GetTotalExpByLevel(kizunaMax - 1, charData->GetKizunaCurve());
  // OnValueChange returns at once while isFilling_ is set, so the preview is redrawn once at the
  // end and not for each count put back to 0.
  isFilling_ = true;
  for (UIQuality* count : scrollView->GetObject().GetAllInChildren<UIQuality>(true)) {
    count->SetValue(0);
  }
  isFilling_ = false;
  OnValueChange();
}

// An empty ContainUsage allows any usage, and an empty paramA1 means that the gift has no rule to
// match.
bool ItemSelector_kizuna::Suits(const ItemInformation& gift) const {
  const auto has = [&](ItemUsageType usage) { return gift.HasUsage(usage); };
  return gift.param1 == ItemParam_Consumable::ATTRIBUTE && gift.param2 > 0 &&
         gift.paramS1 == AttributeKey::Card::kizuna &&
         (ContainUsage.empty() || std::ranges::any_of(ContainUsage, has)) &&
         (gift.paramA1.empty() || gift.Kizuna_IsMatchRule(charData.get()));
}

void ItemSelector_kizuna::InitializeItemList() {
  itemList.clear();
  // Goes through the table of items and not the player's own, so gifts that she has none of are
  // listed too.
  for (const ItemInformation& gift : *ItemData::GetInstance().GetTable()) {
    if (Suits(gift)) itemList.push_back(ClientData::instance().GetItem(gift.id, &gift));
  }
}

// What is held comes first, and of that her favourites.
ItemList ItemSelector_kizuna::Arranged() const {
  const auto place = [this](const ItemPtr& gift) {
    // False sorts before true, so a held favourite precedes a held gift of another kind, and both
    // precede what is not held. The record's order decides within each group.
    return std::tuple(gift->amount < 1, !(charInfo && charInfo->IsFavoriteItem(gift->id)),
                      ItemData::GetInstance().GetDataInfo(gift->id)->order);
  };
  ItemList gifts = itemList;
  StableSort(gifts, [&](const ItemPtr& a, const ItemPtr& b) { return place(a) < place(b); });
  return gifts;
}

int ItemSelector_kizuna::GetKizunaValue(const ItemInformation& info, std::string& key,
                                        bool getDefaultValue) const {
  key.clear();
  // The later match wins, so a rule outranks a favourite. With param2 at 100 and a favourite
  // factor of 2, a plain gift gives 100, a favourite 200, and one whose rule matches with param3
  // at 3 gives 300. Without getDefaultValue a plain gift gives 0.
  int factor = getDefaultValue ? 1 : 0;
  if (charInfo && charInfo->IsFavoriteItem(info.id)) {
    key = "2_itemSelector_ItemKizuna_favorite_hint";
    factor = favoriteChangePoint();
  }
  if (!info.paramA1.empty() && info.Kizuna_IsMatchRule(charData.get())) {
    key = "2_itemSelector_ItemKizuna_favorite_sp_hint";
    factor = info.param3 >= 1 ? info.param3 : favoriteChangePoint();
  }
  return Saturated(int64_t{info.param2} * factor);
}

void ItemSelector_kizuna::SetupItem(int index, const ItemPtr& item, UITemplateCard& cell) {
  ItemSelector::SetupItem(index, item, cell);
  // Nothing can be given without stock or once the highest level is reached.
  const bool canGive = item->amount > 0 && kizunaMine < kizunaMax;
  if (cell.clickContainer) cell.clickContainer->SetInteractable(canGive);
  SetShown(cell.blockerIcon, !canGive);
  std::string key;
  const std::string gain = CountText(GetKizunaValue(*cell.info_item, key, true));
  SetText(cell.ItemParam2, key.empty() ? "+" + gain : Caption::Get(key, gain));

  UIQuality* count = cell.GetObject().GetInChildren<UIQuality>(true);
  if (!count) return;
  // Setting the range and the start value must not trigger a new total while the rows are still
  // being filled.
  isFilling_ = true;
  count->SetMaxMin(item->amount, 0);
  count->SetValue(0);
  isFilling_ = false;
  // The check ignores the proposed number and judges the total that the rows hold when it runs.
  count->SetValidateFunc([this](int) { return IsKizunaCanEnhance(); });
  count->SetActive(true);
}

void ItemSelector_kizuna::EndShowListCB() {
  ItemSelector::EndShowListCB();
  // Setting up the rows put their counts at 0 in silence, so the preview is brought up to date
  // here.
  OnValueChange();
}

void ItemSelector_kizuna::ClickItemCB(UITemplateCard& cell) {
  // Unlike the plain selector, a tap here leaves the panel open.
  if (const Callback select = selectCB) select(cell.thisItem);
}

std::vector<Stuff> ItemSelector_kizuna::Chosen() const {
  std::vector<Stuff> gifts;
  // The counts are kept in the row widgets alone, so this reads them afresh each time.
  for (const UITemplateCard* cell : scrollView->Rows<UITemplateCard>()) {
    const UIQuality* count = cell->GetObject().GetInChildren<UIQuality>(true);
    if (cell->info_item && count && count->Value() > 0)
      gifts.emplace_back(cell->id, count->Value());
  }
  return gifts;
}

// Returns the points that she would have and leaves the gain in predictKizuna. With 500 points and
// three gifts of 200 each, predictKizuna is 600 and the result 1100.
int ItemSelector_kizuna::FetchTotalQuality() {
  predictKizuna = 0;
  std::string key;
  for (const Stuff& gift : Chosen()) {
    const int each = GetKizunaValue(*ItemData::GetInstance().GetDataInfo(gift.id), key, true);
    predictKizuna += int64_t{each} * gift.amount;
  }
  return Saturated(currentKizuna + predictKizuna);
}

void ItemSelector_kizuna::OnValueChange() {
  if (isFilling_ || !charCard) return;
  const int kizuna = FetchTotalQuality();
  // The preview stops at the limit but the callback gets the full total: with a limit of 1000 and
  // a total of 1100, the bar shows 1000 and the callback receives 1100.
  RefreshPredict(std::min(kizuna, maxKizunaExp));
  // Relies on FetchTotalQuality above having set predictKizuna.
  if (clickButton) clickButton->SetInteractable(predictKizuna > 0);
  if (const auto tell = m_updateValueCB) tell(kizuna);
}

bool ItemSelector_kizuna::IsKizunaCanEnhance() {
  const int level =
      ExpCurveData::GetInstance().GetLevelByExp(FetchTotalQuality(), charData->GetKizunaCurve());
  // Reaching the highest level already counts as full, and the player is told so.
  if (level < kizunaMax) return true;
  UIPopUpNoReply::Quick(Caption::Get("2_itemSelector_ItemKizuna_IsMax",
                                     CardData::GetKizunaNameByCardType(*charData)));
  return false;
}

void ItemSelector_kizuna::RefreshPredict(int kizuna) {
  RefreshAbility(kizuna);
  RefreshKizunaExp(kizuna);
}

void ItemSelector_kizuna::RefreshKizunaExp(int kizuna) {
  if (!kizuna_exp) return;
  // The difference is taken from the value shown last, not from her real one. Going from 500 to
  // 700 passes 200; going back to 500 passes 0.
  const int added = lastKizuna < 0 ? 0 : std::max(kizuna - lastKizuna, 0);
  kizuna_exp->Setup(kizuna, added, charData->GetKizunaCurve(), kizunaMax);
  if (kizuna_exp->IsActive()) kizuna_exp->UpdateUI();
  lastKizuna = kizuna;
}

void ItemSelector_kizuna::RefreshAbility(int kizuna) {
  if (!charCard || !kizunaAbilityScrollView) return;
  // The bonus is computed on a copy that carries the predicted points, so the real card is not
  // touched.
  Card card = *charCard;
  card.attribute[AttributeKey::Card::kizuna] = kizuna;
  const auto stats = AbilityStatus::ParseToDictionary(
      AbilityStatus::ParseForView(card.GetAttributeExtraAbility(AttributeKey::Card::kizuna)));
  kizunaAbilityScrollView->Show<UIEquipAbility>(
      std::vector(stats.begin(), stats.end()),
      [](UIEquipAbility& row, const auto& stat) { row.Setup(stat.first, stat.second, true); });
}

void ItemSelector_kizuna::ButtonClick() {
  if (const GiftCallback give = m_clickCB) give(Chosen());
}

// ---- Titles

static const FillPort<TitlePorts> filledForTitles([](TitlePorts& ports) {
  ports.chooseTitle = [](ItemSelector::Callback chosen) {
    if (auto* picker = ItemSelector_title::Open())
      picker->InitializeSelector(std::move(chosen), {});
  };
});

ItemSelector_title* ItemSelector_title::Open() {
  auto* selector = OpenSelector<ItemSelector_title>("2_lobby_titleSelector");
  // A display type given by the layout takes precedence over this default.
  if (selector && selector->displayType.empty())
    selector->displayType = DisplayTypeData::ITEM_TITLE;
  return selector;
}

void ItemSelector_title::InitializeSelector(Callback select, std::function<void()> close) {
  InitializeSelector(displayType, std::move(select), {}, std::move(close));
}

void ItemSelector_title::InitializeItemList() {
  itemList.clear();
  count_total = count_own = 0;
  for (const auto& info : ItemData::GetInstance().GetInfoListByUsage(ItemUsageType::Title)) {
    const ItemPtr owned = ClientData::instance().GetItem(info->id, info.get());
    // Counted before the filter, so the progress covers all titles even when the list shows a few.
    ++count_total;
    count_own += owned->amount > 0;
    if (PassesFilter(*owned, true)) itemList.push_back(owned);
  }
}

void ItemSelector_title::RefreshOtherUI() {
  ItemSelector::RefreshOtherUI();
  title_origin->RefreshUI();
  const auto& profile = ClientData::instance().myProfile;
  // There is a title to take off only while one is worn.
  removeBtn->SetInteractable(profile && profile->titleID > 0);
}

void ItemSelector_title::ShowList() {
  // InitializeItemList has already applied the filter, so only the sorting remains.
  scrollView->Show<UIItem>(Sorted(itemList), [this](UIItem& cell, const ItemPtr& item, int index) {
    cell.PreSetup(item, index, [this](UIItem& tapped) { Highlight(tapped.itemID); });
    cell.SetSelected(item->id == highlighted_);
    Button& button = *cell.GetComponent<Button>();
    // The ID has to be set before the button registers itself under it.
    button.buttonID = std::to_string(item->id);
    button.RegisterID();
  });
  // Applies the kept highlight to the new rows and renews the buttons, which depend on stock and
  // on the worn title.
  Highlight(highlighted_);
  RefreshTotalStatusUI();
  EndShowListCB();
}

void ItemSelector_title::Highlight(int titleID) {
  highlighted_ = titleID;
  for (UIItem* cell : scrollView->Rows<UIItem>()) cell->SetSelected(cell->itemID == titleID);
  // A negative ID stands for no choice: the empty hint then shows and the button cannot be used.
  const ItemPtr item = titleID < 0 ? nullptr : ClientData::instance().GetItem(titleID);
  const bool isOwned = item && item->amount > 0;
  const auto& profile = ClientData::instance().myProfile;
  submitBtn->SetInteractable(isOwned);
  // The worn title is the one that is not ready to be submitted.
  submitBtn->SetReady(!profile || profile->titleID != titleID);
  cannotOKHint->SetActive(item && !isOwned);
  empty_selected->SetActive(!item);
  if (item) title_selected->PreSetup(item, 0);
  title_selected->SetActive(item != nullptr);
}

void ItemSelector_title::RefreshTotalStatusUI() {
  AbilityStatus::ForInt titleAddStatus;
  for (const ItemPtr& item : itemList) {
    if (item->amount < 1) continue;
    const auto info = ItemData::GetInstance().GetDataInfo(item->id);
    for (const AbilityStatus::Stat& stat : AbilityStatus::Stats()) {
      // Rates are left out and whole values added stat by stat: owned titles with 10 and 15 of the
      // same stat make 25.
      if (!stat.IsRate()) titleAddStatus.*stat.whole += (*info).*stat.whole;
    }
  }
  titleTotalAbility->SetSource(WriteJson(titleAddStatus));
  titleProgress_now->SetText(std::to_string(count_own));
  titleProgress_total->SetText(std::to_string(count_total));
}

void ItemSelector_title::SubmitItem() {
  // With nothing highlighted the callback still runs and receives null.
  Pick(highlighted_ < 0 ? nullptr : ClientData::instance().GetItem(highlighted_));
}
