/*
 * Fetches the player's open areas, opens the sweep screen and turns the ticked quests and one
 * common count into battle orders. Three lists feed one another: Rebuild collects candidates,
 * Shown narrows and sorts them for the rows, and the ticks point to the same shared entries. The
 * rows hold no ticks of their own but ask the screen, so ShowSelection has to follow a change of
 * ticks. The wish given at set-up decides on the tabs and on where the quests come from.
 */
#include "features/quests/sweep/QuestPrepareUIForMopup.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/values/Contains.h"
#include "engine/values/StableSort.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Toggle.h"
#include "features/cards/list/CardFill.h"
#include "features/cards/profile/CharaProfile.h"
#include "features/gacha_shop/points/UIRecoverPoint.h"
#include "features/quests/QuestAPI.h"
#include "features/quests/entry/QuestEntry.h"
#include "features/quests/team/UITeamForNormal.h"
#include "lobby/LobbyMode.h"
#include "lobby/ports/FeaturePorts.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/battle/Team.h"
#include "net/BattleReplies.h"
#include "ui/framework/Ports.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/cells/UIItem.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/quantities/UIChangeQuality.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/sorting/DisplayTypeData.h"
#include "ui/framework/sorting/UISortNFilterHint.h"

REGISTER_COMPONENT(QuestSelectorMopup);
REGISTER_COMPONENT(QuestPrepareUIForMopup);

using std::to_string;

namespace {
constexpr FailureCaptions kAreas{"2_lobby_mopup_noAreas", "2_lobby_mopup_noAreas"};

// Built at program start, so that other features can open a sweep through the port. With any
// itemID but -1 the screen shows no tabs, and both kinds of card quests stand in one list.
const FillPort<FeaturePorts> filled([](FeaturePorts& ports) {
  ports.prepareSweep = [](int itemID) {
    QuestEntry::ForceIntoMopUp({.isCard = true, .targetItemID = itemID});
  };
});

// Still hidden. Setting it up saves a sweep team where there is none.
UITeamForNormal* SweepTeamEditor() {
  auto* editor = dynamic_cast<UITeamForNormal*>(UITeam::OpenTeamUI(false));
  if (!editor) return LogWarning("Cannot find script [UITeam]"), nullptr;
  editor->SetupForNoQuest({BATTLE_TYPE::MOP_UP});
  return editor;
}

Routine Enter(SweepWish wish, QuestEntry::Action endMopUp) {
  const auto areas =
      co_await AskFor<APIData::AreaListAndProgress>(kAreas, ServerAPI::GetAreaListAndProgress);
  // The lobby may have been left while the reply was awaited, so its instance is tested only after
  // the wait.
  if (!areas || !LobbyMode::instance) co_return;
  // Has to be stored before SetupMopUpQuest, because the search for quests reads the open areas
  // from ClientData.
  ClientData::instance().myQuestProgress = areas->progress;
  ClientData::instance().myOpenArea = areas->openArea;
  auto* screen = LobbyMode::instance->Screens().OpenUIByConfig<QuestPrepareUIForMopup>(
      "2_lobby_mopupPrepare", false);
  if (!screen) co_return LogWarning("Cannot find script [QuestPrepareUIForMopup]");
  // endMopUp is captured by copy, since the screen can start several sweeps and each calls it
  // anew. The screen's own `done` runs first, so the list is already rebuilt when the caller is
  // told.
  screen->mopUpCB = [endMopUp](std::vector<MopupInfomation> list, QuestEntry::Action done) {
    QuestEntry::MopUpCB(std::move(list), BATTLE_TYPE::MOP_UP, [done, endMopUp] {
      done();
      if (endMopUp) endMopUp();
    });
  };
  screen->SetupMopUpQuest(wish);
  // Called only for the team that it saves; the editor it returns is not used here.
  SweepTeamEditor();
}
}  // namespace

void QuestEntry::ForceIntoMopUp(SweepWish wish, Action endMopUp) {
  StartRoutine(Enter(wish, std::move(endMopUp)));
}

// ---- A line

void QuestSelectorMopup::Initialize(SweepList::value_type entry, QuestPrepareUIForMopup& screen) {
  questSelectorMopupData = entry;
  questPrepareUIForMopUp = screen;
  questNameLabel->SetText(entry->mapInfo->GetName());
  areaNameLabel->SetText(entry->areaInfo->GetName());
  const int left = entry->RestDailyTimes();
  // Quests without a limit report -1, which must not be shown as a number.
  restTimesLabel->SetActive(left >= 0);
  restTimesLabel->SetText(Caption::Get("2_lobby_btSettle_restQuestTimes", to_string(left)));
  card->sfoHint = screen.BarFor(entry);
  card->Setup(0, entry->card);
  card->SetActive(entry->card != nullptr);
  bonusSprite->SetActive(HasBonus());
  ShowLoots();
  UpdateSelected();
}

// The size of `shown` is also the index of the next free cell. With loots 5, 5, 7, 9 and two
// cells, 5 and 7 get a cell, the second 5 is skipped as a duplicate, and 9 finds no room.
void QuestSelectorMopup::ShowLoots() {
  for (const auto& cell : lootCardList) cell->SetActive(false);
  std::vector<int> shown;
  for (const Stuff& loot : questSelectorMopupData->mapInfo->loots) {
    if (shown.size() == lootCardList.size() || Contains(shown, loot.id)) continue;
    lootCardList[shown.size()]->Setup(int(shown.size()), loot);
    shown.push_back(loot.id);
  }
}

// Looks at a normal team and not at the row's quest, so rows filled at the same moment agree.
// Members that CardFill no longer finds among the owned cards are passed over.
bool QuestSelectorMopup::HasBonus() const {
  ClientData& account = ClientData::instance();
  const auto team = account.GetTeam("normal", account.GetTeamStatus("normal"));
  return std::ranges::any_of(team->member, [&](const std::string& assetID) {
    const auto member = CardFill::Owned(assetID);
    return member && account.IsBonusCard(member->id, -1, -1);
  });
}

void QuestSelectorMopup::UpdateSelected() {
  selectedHint->SetActive(questPrepareUIForMopUp->IsSelected(questSelectorMopupData));
}

void QuestSelectorMopup::ClickSelect() {
  questPrepareUIForMopUp->QuestSelectCB(questSelectorMopupData);
}

void QuestSelectorMopup::OnLongPress() {
  if (const auto her = questSelectorMopupData->card)
    questPrepareUIForMopUp->OpenProfile(her->assetID);
}

// ---- The list

void QuestPrepareUIForMopup::SetupMopUpQuest(SweepWish wish) {
  // Taken before the wish is replaced, to tell a screen that gains tabs from one that had them.
  // The first starts on Card, the second keeps the tab the player was on.
  const bool hadTabs = HasTabs();
  wish_ = wish;
  if (!HasTabs()) currentTypeDisplay = MopUpQuestType::Default;
  if (HasTabs() && !hadTabs) currentTypeDisplay = MopUpQuestType::Card;
  isRootUI = !GetTop();
  SetActive(true);
  tabToggleRoot->SetActive(HasTabs());
  // The enum is the index, and Default is 2, so there must be three toggles even where the tabs
  // are hidden. If this raises TriggerTab, nothing is filled twice, because the tab is already the
  // current one.
  defaultTabToggle[size_t(currentTypeDisplay)]->SetValue(true);
  sfoHint->Initialize(DisplayTypeData::MOPUP_CARD, [this] { Rebuild(); });
  if (uiCurrency) {
    uiCurrency->PreSetup(uiCurrency->itemID,
                         [](UIItem& cell) { UIPorts::Current().speedAccess(cell.itemID, 1); });
  }
  Rebuild();
}

void QuestPrepareUIForMopup::Rebuild() {
  canMobUpQuestList = wish_.isCard ? SweepsOfCards() : SweepsOfAreas(wish_.specificArea);
  if (const int wanted = wish_.targetItemID; wanted != -1) {
    std::erase_if(canMobUpQuestList,
                  [wanted](const auto& entry) { return !entry->mapInfo->IsContainedLoot(wanted); });
  }
  // The search has made new entries, and ticks are compared by pointer. Old ticks would match no
  // row, yet still be charged and swept.
  selectContents.clear();
  Fill(kListToStart);
}

SweepList QuestPrepareUIForMopup::Shown() const {
  SweepList list = canMobUpQuestList;
  if (HasTabs()) {
    std::erase_if(
        list, [this](const auto& entry) { return entry->mopUpQuestType != currentTypeDisplay; });
  }
  if (currentTypeDisplay == MopUpQuestType::Default) {
    const auto key = [](const auto& entry) {
      // Compared as text, largest first, hence the zeros: quests 7 and 10 of area 12 become 12_007
      // and 12_010, which puts 10 on top. Without them 12_7 would beat 12_10.
      return Format("{0}_{1:000}", entry->mapInfo->areaID, entry->mapInfo->questID);
    };
    StableSort(list, [&](const auto& a, const auto& b) { return key(a) > key(b); });
  }
  if (currentTypeDisplay != MopUpQuestType::Card) return list;
  CardList cards;
  for (const auto& entry : list) {
    // Entries of type Card are made with a card, so it is used here without a test. The present
    // record replaces an older one, and as entries are shared, the rows and the ticks see it too.
    if (const auto now = CardFill::Owned(entry->card->assetID)) entry->card = now;
    if (!Contains(cards, entry->card)) cards.push_back(entry->card);
  }
  SweepList sorted;
  // Cards are arranged once each and their quests follow them. Quests A1, B1, A2 with the cards
  // arranged as B, A come out as B1, A1, A2. A card that Arrange leaves out would take its quests
  // with it.
  for (const auto& card : CardFill::Arrange(cards, *sfoHint)) {
    std::ranges::copy_if(list, std::back_inserter(sorted),
                         [&](const auto& entry) { return entry->card == card; });
  }
  return sorted;
}

void QuestPrepareUIForMopup::Fill(ListPlace place) {
  sortMobUpQuestList = Shown();
  sfoHint->SetActive(currentTypeDisplay == MopUpQuestType::Card);
  scrollView->Show<QuestSelectorMopup>(
      sortMobUpQuestList,
      [this](QuestSelectorMopup& row, const auto& entry) { row.Initialize(entry, *this); }, place);
  // The quest with the most plays left bounds the common count. With 2, 5 and 3 left the player
  // may choose up to 5, and Rounds later cuts each quest down to its own rest.
  int maxMopUp = 0;
  for (const auto& entry : sortMobUpQuestList)
    maxMopUp = std::max(maxMopUp, entry->RestDailyTimes());
  qualityMopUp->Setup({}, maxMopUp, [this](int, int count) {
    countMopUp = count;
    UpdateAP();
  });
  // Each refill puts the count back to 0, also on return from a profile, so the sweep button is
  // not ready until a count is chosen again.
  qualityMopUp->ForceUpdateQuality(countMopUp = 0, false);
  for (const Ref<Button>& button : {btnMopUp, btnSelectAll, btnCancelAll}) {
    button->SetStateCustom(!sortMobUpQuestList.empty());
  }
  UpdateAP();
}

Ref<UISortNFilterHint> QuestPrepareUIForMopup::BarFor(const SweepList::value_type& entry) const {
  return entry->mopUpQuestType == MopUpQuestType::Card ? sfoHint : Ref<UISortNFilterHint>();
}

void QuestPrepareUIForMopup::TriggerTab() {
  // One handler serves all the tabs. A toggle that has just gone off is ignored through its value,
  // so a change of tab fills the list once.
  const Toggle* toggle = Toggle::Current();
  for (size_t i = 0; i < defaultTabToggle.size(); ++i) {
    const auto tab = MopUpQuestType(i);
    if (defaultTabToggle[i].Get() != toggle || !toggle->Value() || tab == currentTypeDisplay)
      continue;
    currentTypeDisplay = tab;
    // Ticks on the tab being left would be out of sight but still paid for and swept.
    selectContents.clear();
    Fill(kListToStart);
  }
}

void QuestPrepareUIForMopup::OpenProfile(const std::string& assetID) {
  CharaProfile* profile = CharaProfile::GetCharaProfileUI();
  if (!profile) return;
  // Closing the profile refills the list from the same entries, so the ticks survive, and Shown
  // picks up whatever has changed in the cards meanwhile.
  CharaProfile::Opening opening{.assetID = assetID,
                                .closeCB = [self = Ref(this)] { self->Fill(kListStays); }};
  for (const auto& entry : sortMobUpQuestList) {
    if (entry->card) opening.assetidList.push_back(entry->card->assetID);
  }
  profile->InitialData(std::move(opening));
  profile->Open();
}

void QuestPrepareUIForMopup::EditTeam() {
  if (UITeamForNormal* editor = SweepTeamEditor()) editor->ReOpen();
}

// ---- What is ticked

bool QuestPrepareUIForMopup::IsSelected(const SweepList::value_type& entry) const {
  return Contains(selectContents, entry);
}

void QuestPrepareUIForMopup::QuestSelectCB(const SweepList::value_type& entry) {
  // The number of erased entries tells the two cases apart: one means it was ticked and now is
  // not, none means it has to be added.
  if (!std::erase(selectContents, entry)) selectContents.push_back(entry);
  ShowSelection();
}

void QuestPrepareUIForMopup::SelectAll() {
  // Only what the current tab shows is added. Earlier ticks keep their place, which matters
  // because the orders are sent in the order of the ticks.
  for (const auto& entry : sortMobUpQuestList) {
    if (!IsSelected(entry)) selectContents.push_back(entry);
  }
  ShowSelection();
}

void QuestPrepareUIForMopup::CancelAll() {
  selectContents.clear();
  ShowSelection();
}

void QuestPrepareUIForMopup::ShowSelection() {
  // Only rows that exist need this; a row filled later asks for its tick in Initialize.
  for (auto* row : scrollView->Rows<QuestSelectorMopup>()) row->UpdateSelected();
  UpdateAP();
}

int64_t QuestPrepareUIForMopup::CalculateTotalCost() const {
  int64_t total = 0;
  for (const auto& entry : selectContents) {
    // Each quest pays for the rounds it can really play. At a count of 5, a quest of cost 10 with
    // 3 plays left and one of cost 6 with 8 left come to 30 + 30 = 60. Negative costs count as 0,
    // and the wide type keeps the product from overflowing.
    total += int64_t{std::max(entry->mapInfo->GetCost(), 0)} * entry->Rounds(countMopUp);
  }
  return total;
}

void QuestPrepareUIForMopup::UpdateAP() {
  const int points =
      ClientData::instance().GetItemAmount(ItemData::GetInstance().GetIDByUsage(ItemUsageType::AP));
  // May go below zero: 50 points against a cost of 60 give -10. MopUpBattle reads the sign to
  // decide whether the sweep can be paid.
  predictAP = points - CalculateTotalCost();
  apNowLabel->SetText(CountText(points));
  apPredictLabel->SetActive(predictAP != points);
  apPredictLabel->SetText((predictAP < 0 ? apNotEnoughColor : apEnoughColor) +
                          CountText(predictAP) + "[-]");
  // A lack of points does not hold the button back, because pressing it then leads to the offer to
  // recover some.
  btnMopUp->SetReady(countMopUp > 0 && !selectContents.empty());
}

Routine QuestPrepareUIForMopup::MopUpBattle() {
  if (countMopUp < 1) co_return;
  if (selectContents.empty()) {
    co_return UIPopUpNoReply::Quick(Caption::Get("2_lobby_mopup_warning_noSelected"));
  }
  const Ref<QuestPrepareUIForMopup> self = this;
  // The points may have changed since they were last shown, so the forecast is renewed before it
  // is relied on.
  UpdateAP();
  if (predictAP < 0) {
    const std::string question = Caption::Get("2_lobby_questInfo_restAPNotEnough") + "\n" +
                                 Caption::Get("2_lobby_recoverPoint_askAP");
    if (!co_await Confirm(Caption::Get("uipop_system"), question)) co_return;
    // Recovering points does not start the sweep; it only renews the forecast, and the player has
    // to press again.
    co_return UIRecoverPoint::Open(DefPointData::Type::ap, [self] { self->UpdateAP(); });
  }
  std::vector<MopupInfomation> orders;
  for (const auto& entry : selectContents)
    orders.push_back({entry->mapInfo, entry->Rounds(countMopUp)});
  mopUpCB(std::move(orders), [self] {
    // The screen may be gone when the sweep ends, hence the test. The rebuild drops quests that
    // have no plays left and clears the ticks.
    if (self) self->Rebuild();
  });
}
