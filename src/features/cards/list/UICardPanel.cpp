/*
 * Fills the list of cards or memories and keeps at most one of them selected. On enabling, the
 * sorting hint and the tabs are set up first, because ShowList reads both. A change of sorting,
 * tab or account then builds the whole list anew and chooses afresh. The order shown is kept in
 * cardList and handed on to the profile that opens from here. Each change of selection goes
 * through Select, which brings marks, buttons and the profile beside the list into line.
 */
#include "features/cards/list/UICardPanel.h"

#include <cstdlib>
#include <set>

#include "core/texts/Caption.h"
#include "engine/widgets/Optional.h"
#include "features/cards/list/CardFill.h"
#include "features/cards/profile/CharaProfile.h"
#include "features/quests/sweep/QuestPrepareUIForMopup.h"
#include "masterdata/TaskProgress.h"
#include "masterdata/quests/TaskData.h"
#include "model/ClientData.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/sorting/DisplayTypeData.h"
#include "ui/framework/sorting/UISortNFilterHint.h"
#include "ui/framework/tabs/UITab.h"
#include "ui/framework/tabs/UITabObject.h"
#include "ui/framework/widgets/HintUI.h"

REGISTER_COMPONENT(UICardPanel);

namespace {
// 0 for the tab of all.
int BaseIDOf(const std::string& tab) { return std::atoi(tab.c_str()); }
int BaseIDOf(const Card& card) { return CardData::GetInstance().GetCardBaseID(card.id); }

// Counts the card's tasks that are reached but not yet collected. With an amount of 3, a count of
// 3 adds 1, while a count of 2, a received reward or missing progress adds 0.
int RewardsWaitingFor(const Card& card) {
  constexpr int kLastLimit = 6;
  int count = 0;
  for (const auto& task :
       TaskData::GetInstance().GetTaskDataInfoByCard("cardlimitbreak", card.id, kLastLimit)) {
    const auto progress = ClientData::instance().GetTaskProgress(task->id);
    count += progress && !progress->received && progress->GetCount() >= task->amount;
  }
  return count;
}

// A heroine's tab shows her face in place of her name.
void ShowFace(UITabObject& tab, const std::string& name) {
  auto* face = tab.GetObject().GetInChildren<MyUnitSprite>(true);
  if (!face) return;
  const int baseID = BaseIDOf(name);
  // The tab "all" reads as 0 and keeps its label, while "12" hides the label and shows the face of
  // 12.
  face->SetActive(baseID > 0);
  SetShown(tab.typeLabel, baseID == 0);
  if (baseID > 0) face->Setup_small(baseID);
}
}  // namespace

CardType UICardPanel::Kind() const {
  // Anything but the memories' display type, even an empty one, counts as units, which agrees with
  // the fallback in enabled.
  return displayType == DisplayTypeData::MEMORY_CARD ? CardType::MemoryCard : CardType::Unit;
}

void UICardPanel::enabled() {
  UIViewFlow::enabled();
  sfoHint->Initialize(displayType.empty() ? DisplayTypeData::CARD : displayType,
                      [this] { SortNFilterCB(); });
  titleLabel->SetText(Caption::Get(
      Kind() == CardType::Unit ? "cards_title" : "2_lobby_change_memoryCard_display_title"));
  if (uiTab) ShowTabs();
  ShowList();
  StartRoutine(CardFill::WorkOutStats());
}

void UICardPanel::ShowTabs() {
  // The set sorts the ids and drops duplicates: cards of 7, 3 and 7 give the tabs "all", "3" and
  // "7".
  std::set<int> baseIDs;
  for (const auto& card : CardFill::OfKind(Kind())) baseIDs.insert(BaseIDOf(*card));
  std::vector<std::string> tabs{"all"};
  for (const int id : baseIDs) tabs.push_back(std::to_string(id));
  uiTab->Initialize(
      DisplayTypeData::CARD, std::move(tabs), true, [this] { SortNFilterCB(); }, ShowFace);
}

void UICardPanel::ShowList() {
  CardList cards = CardFill::OfKind(Kind());
  // Without tabs, or on the tab of all, this is 0 and nothing is filtered out.
  if (const int baseID = uiTab ? BaseIDOf(uiTab->activeTab) : 0) {
    std::erase_if(cards, [baseID](const auto& card) { return BaseIDOf(*card) != baseID; });
  }
  cards = CardFill::Arrange(std::move(cards), *sfoHint);
  // Taken after the sorting, so that it matches what is shown, and before the cards are moved
  // away.
  cardList = CardFill::AssetIDs(cards);
  CardFill::Show(*scrollView, std::move(cards), sfoHint,
                 [this](UICard& cell, const auto& card, int index) {
                   cell.Setup(index, card, [this](UITemplateCard&, UITemplateCard::AssetPtr asset) {
                     if (asset) ClickCardCB(asset->assetID);
                   });
                   // Select marks just the rows that exist when it runs, so a cell filled later
                   // takes its mark from here.
                   cell.SetSelector(card->assetID == selectCard);
                   if (cell.hintUI) cell.hintUI->count = RewardsWaitingFor(*card);
                 });
  // A rebuilt list forgets the former choice: with a profile beside it the first card is chosen,
  // otherwise none.
  Select(subInfo && !cardList.empty() ? cardList.front() : "");
}

void UICardPanel::ClickCardCB(const std::string& assetID) {
  // The choice comes first, since OpenCardProfile reads it from selectCard.
  Select(assetID);
  if (!subInfo) OpenCardProfile();
}

void UICardPanel::Select(std::string assetID) {
  selectCard = std::move(assetID);
  for (UICard* cell : scrollView->Rows<UICard>()) {
    cell->SetSelector(cell->thisAsset && cell->thisAsset->assetID == selectCard);
  }
  SetShown(nonSelectedSubHint, selectCard.empty());
  SetShown(openProfileBtn, !selectCard.empty());
  if (!subInfo) return;
  if (selectCard.empty()) return subInfo->TemperateClose();
  subInfo->InitialData(selectCard);
  subInfo->Open();
}

void UICardPanel::OpenCardProfile() {
  if (selectCard.empty()) return;
  CharaProfile* profile = CharaProfile::GetProfileUI(Kind());
  if (!profile) return;
  // The profile may outlive this panel, so the callback checks that the panel still exists and is
  // active before it rebuilds the list.
  const auto RefreshWhenSellCardCB = [self = Ref(this)] {
    if (self && self->IsActive()) self->ShowList();
  };
  profile->InitialData(
      {.assetID = selectCard, .assetidList = cardList, .closeCB = RefreshWhenSellCardCB});
  profile->Open();
}

void UICardPanel::EnterMopup() { QuestEntry::ForceIntoMopUp({.isCard = true}); }
