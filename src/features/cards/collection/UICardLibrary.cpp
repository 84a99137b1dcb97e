/*
 * Fills the lists of the card library. In the panel, SwitchSortFilter sets the bar for the current
 * page, then SortNFilterCB gathers, filters, sorts and shows either items or cards; the bar calls
 * the latter again by itself. ShowList leaves the shown ids in `cardList`, which a click hands to
 * the profile for paging. The root has no bar: it offers a strip of base units, and a click on one
 * swaps the strip for a list of records. Cells get made-up cards, and the player's own are looked
 * up by id where needed.
 */
#include "features/cards/collection/UICardLibrary.h"

#include <algorithm>
#include <set>
#include <unordered_map>

#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/WrapContent.h"
#include "features/cards/collection/CharaProfileLibrary.h"
#include "features/cards/collection/CollectionAbilities.h"
#include "lobby/LobbyMode.h"
#include "masterdata/items/Item.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/framework/animated/CircleStatus.h"
#include "ui/framework/bound/DataSource.h"
#include "ui/framework/cells/ThingPictures.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/sorting/DisplayTypeData.h"
#include "ui/framework/sorting/UISortNFilterHint.h"

REGISTER_COMPONENT(UICardLibrary);
REGISTER_COMPONENT(UICardLibraryPanel);
REGISTER_COMPONENT(UICardLibraryRoot);

namespace {
// As she is first met.
std::shared_ptr<Card> MadeUp(const CardInformation& info) {
  return std::make_shared<Card>("", info.id, info.rare, 0, 0, info.cardType);
}

// The same with the rank and the limit breaks of the player's own.
std::shared_ptr<Card> AsCollected(const CardInformation& info) {
  const auto card = MadeUp(info);
  // Nothing else is taken over: the card has no asset ID and keeps its made-up level.
  if (const CardView own = CardView::Mine(info.id)) {
    card->rare = own.card->rare;
    card->limit = own.card->limit;
  }
  return card;
}

std::vector<int> IDsOf(const CardData::Infos& infos) {
  std::vector<int> ids;
  for (const auto& info : infos) ids.push_back(info->id);
  return ids;
}

// In the bar's order. Each key is worked out once, from the entry and its place.
template <typename Entry, typename Key>
std::vector<Entry> Sorted(const std::vector<Entry>& entries, const UISortNFilterHint& bar,
                          Key key) {
  // The place is part of the pair, so entries with equal text keep their given order and the
  // result is repeatable.
  std::vector<std::pair<std::string, size_t>> keys;
  for (size_t i = 0; i < entries.size(); ++i) keys.emplace_back(key(*entries[i], int(i)), i);
  std::sort(keys.begin(), keys.end());
  // Turns the whole list round, equal keys included: a1, a2, b0 becomes b0, a2, a1.
  if (bar.order != SortOrder::ASCENDING) std::ranges::reverse(keys);
  std::vector<Entry> sorted;
  for (const auto& [text, place] : keys) sorted.push_back(entries[place]);
  return sorted;
}

// Missing stats are written as a default status, so the labels do not go on showing those of the
// character before.
void ShowStats(const Ref<DataSource>& source, const AbilityStatus::ForInt* stats) {
  if (!source) return;
  source->SetSource(
      WriteJson(AbilityStatus::ParseForView(stats ? *stats : AbilityStatus::ForInt())));
}

void OpenProfile(CharaProfileLibrary* profile, CharaProfileLibrary::Listing listing) {
  // The screen is null when it cannot be opened; the click then does nothing.
  if (!profile) return;
  listing.isOpenFromLiraryList = true;
  profile->InitialData(std::move(listing));
  profile->Open();
}
}  // namespace

// ---- A cell

bool UICardLibrary::Setup(const std::string& specifyUUID) {
  if (!UICard::Setup(specifyUUID) || !info_card) return false;
  // The cell itself holds a made-up card, so whether the player has one is looked up by id.
  const CardView own = CardView::Mine(id);
  ownThisCard = static_cast<bool>(own);
  SetShown(notOwnHint, !ownThisCard);
  // Elements are for units alone, and the job also needs a number above 0.
  const bool fights = info_card->cardType == static_cast<int>(CardType::Unit);
  SetShown(elemS, fights);
  SetShown(elemB, fights);
  SetShown(jobS, fights && info_card->job > 0);
  // Takes the player's own card, not the cell's; null hides the abilities.
  if (libraryAbilityObject) libraryAbilityObject->ShowCurrent(own.card.get());
  return true;
}

// The original rank also goes in as the last argument. For an original rank of 3 and a present one
// of 5, the base gets 3, 5, 3.
void UICardLibrary::SetRareStar(int rare_orig, int rare_now, int) {
  UICard::SetRareStar(rare_orig, rare_now, rare_orig);
}

// The original rank stands in for the present one, so a raised rank does not alter the border: 3,
// 5, 6 reaches the base as 3, 3, 6.
void UICardLibrary::SetBorderIcon(int rare_orig, int, int rare_max) {
  UICard::SetBorderIcon(rare_orig, rare_orig, rare_max);
}

// ---- The four views

void UICardLibraryPanel::enabled() {
  UIViewFlow::enabled();
  UpdateUI();
}

void UICardLibraryPanel::Close() {
  // Below 0 there is no restriction, so the panel shows all characters when it is next opened
  // without SpecifyCharacterID.
  baseCardID = -1;
  SetShown(baseCharNameLabel, false);
  UIViewFlow::Close();
}

UICardLibraryPanel* UICardLibraryPanel::GetLibrarySpecificUI() {
  return LobbyMode::instance->Screens().GetScreen<UICardLibraryPanel>(LobbyScreen::LibrarySpecific);
}

void UICardLibraryPanel::SpecifyCharacterID(int baseCharID) {
  // Set before the panel is activated, because enabled() draws at once and reads it.
  baseCardID = baseCharID;
  const auto info = CardData::GetInstance().GetDataInfo(baseCharID);
  SetText(baseCharNameLabel, info ? info->GetName() : "");
  SetShown(baseCharNameLabel, true);
  // A panel that is already active would not be enabled again, so it is redrawn directly;
  // otherwise activation does the drawing.
  IsActive() ? UpdateUI() : SetActive(true);
}

void UICardLibraryPanel::UpdateUI() {
  // The bar goes first, since the list reads its filter and sort type from there. Without a
  // profile the lists are still drawn, but the stats stay as they are.
  SwitchSortFilter();
  SortNFilterCB();
  const auto& profile = ClientData::instance().myProfile;
  if (!profile) return;
  ShowStats(libraryAbilityDataSource, &profile->libraryAbility);
  ShowStats(cardLibraryAbilityDataSource, profile->GetLibraryAbility(baseCardID));
}

void UICardLibraryPanel::SwitchLibrary(LibraryType type) {
  // A toggle that has just been switched off is ignored. With no current toggle the call goes
  // ahead.
  if (const Toggle* toggle = Toggle::Current(); toggle && !toggle->Value()) return;
  const auto show = [this](LibraryType page, bool isShown) {
    if (size_t(page) < toggleUIRoot.size()) SetShown(toggleUIRoot[size_t(page)], isShown);
  };
  // Hides the old page before showing the new one, so choosing the same page again leaves it
  // visible. The exchange also sets `currentWatching`, which the two calls below depend on.
  show(std::exchange(currentWatching, type), false);
  show(type, true);
  SwitchSortFilter();
  SortNFilterCB();
}

void UICardLibraryPanel::SwitchSortFilter() {
  // `isEnemy` matters only once items and memory cards are ruled out. Records checks in the same
  // order, so bar and list agree.
  sfoHint->Initialize(currentWatching == LibraryType::ITEM ? DisplayTypeData::ITEM_LIBRARY
                      : currentWatching == LibraryType::Memory
                          ? DisplayTypeData::MEMORY_CARD_LIBRARY
                      : isEnemy ? DisplayTypeData::MONSTER_LIBRARY
                                : DisplayTypeData::CARD_LIBRARY,
                      [this] { SortNFilterCB(); });
}

void UICardLibraryPanel::SortNFilterCB() {
  currentWatching == LibraryType::ITEM ? ShowLibraryItemList() : ShowList();
}

CardData::Infos UICardLibraryPanel::Records() const {
  CardData& cards = CardData::GetInstance();
  if (currentWatching == LibraryType::Memory) return cards.GetPlayerMemoryCardData();
  if (!isEnemy) return cards.GetPlayerCardDatas();
  return cards.GetMonsterCardDatas(true, [](const CardInformation& info) { return info.isMain; });
}

void UICardLibraryPanel::ShowList() {
  // Of several cards with the same id, emplace keeps the first.
  std::unordered_map<int, const Card*> owned;
  for (const auto& card : ClientData::instance().myCards) owned.emplace(card->id, card.get());
  const bool showsAbilities = currentWatching == LibraryType::Ability;
  CardData::Infos shown;
  int total = 0, ownedCount = 0;
  for (const auto& info : Records()) {
    // With a base of 100, the record 100 itself and those bound to 100 stay.
    if (baseCardID >= 0 && info->id != baseCardID && info->originIDBind != baseCardID) continue;
    // The index operator adds a null entry for an id that is not there, so null means not owned.
    const Card* own = owned[info->id];
    if (!info->CanDisplay(sfoHint->filterList, own, sfoHint->isIntersection)) continue;
    ++total;
    ownedCount += own != nullptr;
    // The counts are taken before this test: on the abilities page they also cover records that
    // the list leaves out.
    if (!showsAbilities || (own && info->HasLibraryAbility())) shown.push_back(info);
  }
  ShowCount(total, ownedCount);
  shown = Sorted(shown, *sfoHint, [this](const CardInformation& info, int place) {
    // GetSortUID needs somewhere to put the value, but sorting uses just the text; the cells ask
    // for the value again below.
    double value;
    return info.GetSortUID(sfoHint->sortType, place, *MadeUp(info), value);
  });
  // Taken after sorting and before `shown` is moved away, so the profile pages in the order on
  // screen.
  cardList = IDsOf(shown);
  const auto& list = showsAbilities ? libraryAbilityStatusScrollView : scrollView;
  list->Show<UICardLibrary>(std::move(shown), [this](UICardLibrary& cell, auto info, int index) {
    cell.Setup(
        index, AsCollected(*info),
        [this](UITemplateCard& touched, UITemplateCard::AssetPtr) { ClickCardCB(touched.id); });
    double value;
    // Worked out from the same made-up card as the sort key, so the number agrees with the order
    // even where the cell shows a higher rank.
    info->GetSortUID(sfoHint->sortType, index, *MadeUp(*info), value);
    ThingPictures::ShowSortValue(nullptr, cell.sfoAbilityValueLabel.Get(), sfoHint->sortType,
                                 value);
  });
}

void UICardLibraryPanel::ShowLibraryItemList() {
  if (!libraryItemScrollView) return;
  const auto held = [](const ItemInformation& info) {
    return std::make_shared<Item>(info.id, ClientData::instance().GetAmount(info.id));
  };
  auto infos = ItemData::GetInstance().GetInfoListByUsage(ItemUsageType::ItemLibrary);
  // Filtered before counting, so both numbers follow the bar.
  std::erase_if(infos, [this](const auto& info) {
    return !info->CanDisplay(sfoHint->filterList, sfoHint->isIntersection);
  });
  const auto isHeld = [&](const auto& info) { return held(*info)->amount > 0; };
  ShowCount(int(infos.size()), int(std::ranges::count_if(infos, isHeld)));
  infos = Sorted(infos, *sfoHint, [&](const ItemInformation& info, int place) {
    double value;
    return info.GetSortUID(sfoHint->sortType, place, held(info).get(), value);
  });
  // `held` is captured by value, so filling a cell does not depend on the locals of this function.
  // The amount is looked up anew for each cell.
  libraryItemScrollView->Show<UITemplateCard>(
      std::move(infos), [held](UITemplateCard& cell, const auto& info, int index) {
        const auto item = held(*info);
        cell.Setup(index, item);
        cell.UpdateExtraHintUI({item->amount < 1});
      });
}

void UICardLibraryPanel::ShowCount(int total, int owned) const {
  // There is no count of owned cards for opponents, so the circle is hidden.
  SetShown(circleStatus, !isEnemy);
  if (circleStatus && !isEnemy) circleStatus->Setup(total, owned);
}

// `isEnemy` travels with the listing, so the profile does not look for a card of the player's own
// under an opponent's id.
void UICardLibraryPanel::ClickCardCB(int cardID) const {
  OpenProfile(currentWatching == LibraryType::Memory
                  ? CharaProfileLibrary::GetMemoryCardProfileLibraryUI()
                  : CharaProfileLibrary::GetCharaProfileLibraryUI(),
              {.id = cardID, .idList = cardList, .isEnemy = isEnemy});
}

// ---- The strip

void UICardLibraryRoot::enabled() {
  UIViewFlow::enabled();
  // Gathered once, at the first enabling that finds any, and kept afterwards.
  if (l1_units.empty()) {
    const CardData& cards = CardData::GetInstance();
    std::set<int> seen;
    for (const auto& info : cards.GetPlayerCardDatas()) {
      const auto base = cards.GetDataInfo(info->originIDBind);
      // Each base enters once, where its first record stood: records 11 and 12, both bound to 10,
      // give a single entry 10. Records whose base is unknown are left out.
      if (base && seen.insert(base->id).second) l1_units.push_back(base);
    }
  }
  SwitchView(LayerType::l1);
  // Rows that stand already are told at once, so `l1_units` must be filled before this.
  l1_wrap->SetOnInitializeItem(
      [this](Object& row, int, int realIndex) { L1_WrapContentInitialize(row, realIndex); });
}

void UICardLibraryRoot::SwitchView(LayerType layer) {
  l1_view->SetActive(layer == LayerType::l1);
  l2_view->SetActive(layer == LayerType::l2);
}

void UICardLibraryRoot::L1_WrapContentInitialize(Object& row, int realIndex) {
  const int size = static_cast<int>(l1_units.size());
  // Without units the remainder below would divide by zero, so the row is hidden.
  if (size == 0) return row.SetActive(false);
  // The strip also counts below 0, where the remainder is negative; adding the size once mends
  // that. With 5 units, -1 gives 4, -7 gives -2 and then 3, and 6 gives 1.
  const auto unit = l1_units[static_cast<size_t>((realIndex % size + size) % size)];
  Ref(row.Get<UITemplateCard>())
      ->Setup(realIndex, MadeUp(*unit),
              [this, unit](UITemplateCard&, UITemplateCard::AssetPtr) { L2_ShowList(*unit); });
}

void UICardLibraryRoot::L2_ShowList(const CardInformation& clickUnit) {
  SwitchView(LayerType::l2);
  if (l2_selectUnit) l2_selectUnit->Setup(0, MadeUp(clickUnit));
  auto cards = CardData::GetInstance().GetPlayerCardDatas(
      [&](const CardInformation& info) { return info.originIDBind != clickUnit.id; });
  // The ids are copied out here, before `cards` is moved into the list, and the callback owns
  // them.
  const auto L2_ClickCardCB = [ids = IDsOf(cards)](UITemplateCard& cell, UITemplateCard::AssetPtr) {
    OpenProfile(CharaProfileLibrary::GetCharaProfileLibraryUI(), {.id = cell.id, .idList = ids});
  };
  // The exchange remembers this unit and compares the one before: opening the same unit again
  // keeps the scroll position, another starts at the top.
  l2_scrollView->Show<UICardLibrary>(
      std::move(cards),
      [L2_ClickCardCB](UICardLibrary& cell, const auto& info, int index) {
        cell.Setup(index, MadeUp(*info), L2_ClickCardCB);
      },
      std::exchange(l2_lastUnitID, clickUnit.id) == clickUnit.id ? kListStays : kListToStart);
}
