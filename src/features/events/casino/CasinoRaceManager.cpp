/*
 * Takes bets on a race and passes the outcome to the screen that shows it. Setup begins a round,
 * Load fetches the runners, and AddRunner collects their rows in competitors. These rows hold the
 * chips and card IDs, which frame, Stakes and IndexOf read back. When the race screen calls back,
 * Setup runs again and loads the next runners.
 */
#include "features/events/casino/CasinoRaceManager.h"

#include <algorithm>
#include <functional>

#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "features/events/casino/CasinoRaceShow.h"
#include "features/events/casino/CasinoRules.h"
#include "lobby/LobbyMode.h"
#include "masterdata/cards/CardData.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/lists/BaseScrollView.h"

REGISTER_COMPONENT(CasinoRaceBetArea);
REGISTER_COMPONENT(CasinoRaceItem);
REGISTER_COMPONENT(CasinoRaceManager);

// Counts twice, as only six chips can be drawn while more may be staked. With a limit of 20, eight
// presses draw 6 and stake 8. The total and the stakes use acutualbetCount.
void CasinoRaceBetArea::RaiseBet() {
  constexpr int kMostDrawn = 6;
  if (!CasinoRaceManager::CanBet) return;
  betCount = std::min(betCount + 1, kMostDrawn);
  if (acutualbetCount < limit) ++acutualbetCount;
  Display();
}

void CasinoRaceBetArea::Display() { CasinoGame::ShowFirst(BetsIcons, betCount); }

void CasinoRaceBetArea::Clear() {
  betCount = acutualbetCount = 0;
  Display();
}

void CasinoRaceItem::Setup(const CasinoData::Race& data, int idx) {
  const auto card = CardData::GetInstance().GetDataInfo(data.id);
  Character->Setup_btChar_spine(card, nullptr);
  TitleText->SetText(card ? card->GetTitle() : "");
  NameText->SetText(card ? card->GetName() : "");
  payValue->SetText(Caption::Get("2_lobby_casino_race_pay_format",
                                 Format("{0}", CasinoRules::ShownRate(data.pay))));
  staValue->SetText(std::to_string(data.sta));
  wisValue->SetText(std::to_string(data.wis));
  powValue->SetText(std::to_string(data.pow));
  lukValue->SetText(std::to_string(data.luk));
  // The card's number as text is both the key of the stake and what IndexOf searches for.
  Table->ID = std::to_string(data.id);

  // Gives each figure its own depth and keeps x and y: index 0 gets 0.001, index 3 gets 0.004.
  Object& figure = Character->GetObject();
  figure.SetPosition(
      {figure.Position().x, figure.Position().y, static_cast<float>(idx + 1) * 0.001f});
}

// ---- Loading

void CasinoRaceManager::enabled() {
  CasinoGame::enabled();
  Setup();
}

void CasinoRaceManager::Setup() {
  isForceDestroy = true;
  CanBet = false;
  // Must come before Settings(), which needs the record found here. On failure the screen has
  // already been closed.
  if (!FindCampaign(&CampaignInfo::race)) return;
  OneBetCoin = Settings().consume;
  SetButtons(false);
  ShowCoins();
  StartRoutine(Load());
}

Routine CasinoRaceManager::Load() {
  // A reply with any other number of runners counts as a failure and closes the screen.
  const auto runners = co_await FetchRows<CasinoData::Race>(CasinoRules::kRunners);
  if (!runners) co_return;
  casinoDatas = *runners;
  co_await RefreshUI();
}

Routine CasinoRaceManager::RefreshUI() {
  // AddRunner appends, so rows of the previous round must go first.
  competitors.clear();
  scrollView->SetSort(BaseScrollView::SortByNumericNameAscending);
  co_await scrollView->ShowList(casinoDatas, std::bind_front(&CasinoRaceManager::AddRunner, this));
  ShowCoins();
  // Betting opens only after the list has been awaited, when the rows that hold the chips exist.
  CanBet = true;
}

void CasinoRaceManager::AddRunner(int index, const CasinoData::Race& runner,
                                  BaseScrollViewObject& cell, bool& shown) {
  auto* row = cell.GetComponent<CasinoRaceItem>();
  // A cell without a CasinoRaceItem is reported as not shown and never enters competitors, so it
  // can carry no stake.
  shown = row;
  if (!row) return LogWarning(Format("Didn't attach UISkillInfo, skip show: {0}", runner.id));
  row->SetupUID(std::to_string(index));
  row->Setup(runner, index);
  // Stakes compares the same setting with the worth of the chips, whereas RaiseBet counts chips,
  // so it is converted here.
  row->Table->limit = CasinoRules::ChipCap(Settings().limit, Settings().consume);
  competitors.emplace_back(row);
}

// ---- Betting

void CasinoRaceManager::frame() {
  int64_t chips = 0;
  for (const auto& row : competitors) chips += row->Table->acutualbetCount;
  // This only switches the buttons on; Setup, Bet and ClearAll switch them off. Without the test
  // of CanBet they would come back while a bet is under way.
  if (chips > 0 && CanBet) SetButtons(true);
  BetTotal->SetText(
      Caption::Get("2_lobby_casino_race_bet", CountText(CasinoRules::Worth(chips, OneBetCoin))));
}

void CasinoRaceManager::SetButtons(bool canBeUsed) {
  BetButton->SetInteractable(canBeUsed);
  UnBetButton->SetInteractable(canBeUsed);
}

// Also reopens betting, which is how the table becomes usable again after a failed play.
void CasinoRaceManager::ClearAll() {
  for (const auto& row : competitors) row->Table->Clear();
  SetButtons(false);
  CanBet = true;
}

ServerAPI::Bets CasinoRaceManager::Stakes() const {
  ServerAPI::Bets cardList;
  for (const auto& row : competitors) {
    const int chips = row->Table->acutualbetCount;
    // One runner above the limit voids the whole bet. Otherwise 3 chips on "12" alone give {"12":
    // 3}.
    if (CasinoRules::Worth(chips, OneBetCoin) > Settings().limit) return {};
    if (chips == 0) continue;
    if (!cardList) cardList.emplace();
    (*cardList)[row->Table->ID] = chips;
  }
  return cardList;
}

Routine CasinoRaceManager::Bet() {
  const ServerAPI::Bets cardList = CanBet ? Stakes() : std::nullopt;
  if (!cardList) co_return;
  // Closed before the wait for the server, so a second press cannot send the same chips again.
  CanBet = false;
  SetButtons(false);
  const ResultPtr outcome = co_await Play(&APIData::GetCasinoResult::race, cardList);
  // Has to run before ClearAll, since it reads the winner's chips from the rows; afterwards they
  // would be 0.
  if (outcome) OpenShow(*outcome);
  ClearAll();
  ShowCoins();
}

// Gives the place in competitors: with IDs "12", "7", "30" and "5", card 30 is at 2 and card 9
// gives -1.
int CasinoRaceManager::IndexOf(int cardID) const {
  const auto found = std::ranges::find(competitors, std::to_string(cardID),
                                       [](const auto& row) { return row->Table->ID; });
  return found == competitors.end() ? -1 : static_cast<int>(found - competitors.begin());
}

bool CasinoRaceManager::CanShow(const CasinoResult& outcome) const {
  // Play turns away a winner without a row, so OpenShow can use the index without checking for -1.
  return IndexOf(outcome.cardID) >= 0;
}

void CasinoRaceManager::OpenShow(const CasinoResult& outcome) {
  for (const auto& row : competitors) {
    LogInfo(row->Table->ID.empty() ? "有一個出問題" : "x.Table.ID = " + row->Table->ID);
  }
  LogInfo(Format("從伺服器收到的ID是: {0}", outcome.cardID));
  const int index = IndexOf(outcome.cardID);
  const int chips = competitors[index]->Table->acutualbetCount;
  LogInfo(Format("獲勝的是{0}號!", index));
  if (outcome.amount > 0)
    LogInfo(Format("你賺到了{0}元", CasinoRules::Worth(chips, outcome.amount)));

  auto& config = ConfigStringData::GetInstance();
  Object* screen = LobbyMode::instance->Screens().OpenUI(
      config.GetConfig("2_lobby_casino_uiBundle_race_show"),
      config.GetConfig("2_lobby_casino_uiAsset_race_show"), true);
  if (auto* show = screen ? screen->Get<CasinoRaceShow>() : nullptr) {
    // The callback may come after this screen is gone, so it holds a Ref and tests it before
    // starting the next round.
    show->Setup(chips, outcome, index, competitors, casinoDatas, [self = Ref(this)] {
      if (self) self->Setup();
    });
  }
}
