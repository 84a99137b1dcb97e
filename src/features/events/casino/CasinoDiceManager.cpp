/*
 * Runs the dice table from the first odds to the prize. Each area counts its own chips while
 * CanBet holds, and frame derives the total and the state of both buttons from those counts. Bet
 * closes the table, sends the stakes, shows the roll and goes back to Ready, which opens it again.
 */
#include "features/events/casino/CasinoDiceManager.h"

#include <algorithm>

#include "engine/clips/ClipPlayer.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Sprite.h"
#include "features/events/casino/CasinoRules.h"
#include "ui/framework/cells/UITemplateCard.h"

REGISTER_COMPONENT(CasinoDiceBetArea);
REGISTER_COMPONENT(CasinoDiceManager);

namespace {
constexpr int kMostChips = 10;
// For the cup to come down, and to be lifted.
constexpr float kCupSeconds = 1.4f;
}  // namespace

void CasinoDiceBetArea::RaiseBet() {
  if (!CasinoDiceManager::CanBet) return;
  // The eleventh press leaves the count at 10.
  betCount = std::min(betCount + 1, kMostChips);
  Display();
}

void CasinoDiceBetArea::Display() { CasinoGame::ShowFirst(BetsIcons, betCount); }

void CasinoDiceBetArea::Clear() {
  betCount = 0;
  Display();
  WinObject->SetActive(false);
}

void CasinoDiceBetArea::Win() { WinObject->SetActive(true); }

// ---------------------------------------------------------------------------------------------

void CasinoDiceManager::enabled() {
  CasinoGame::enabled();
  PlayMusic("casino");
  // CanBet is static and outlives the screen, so a value from an earlier visit must be cleared.
  CanBet = false;
  BetBtn->SetActive(false);
  result->SetActive(false);
  DiceAnimation->AddClip("idle", AnimationPre);
  DiceAnimation->AddClip("open", AnimationOpen);
  ClearAll();
  // Settings() dereferences what FindCampaign stores, so nothing below may run after a failure.
  if (!FindCampaign(&CampaignInfo::dice)) return;
  OneBetCoin = Settings().consume;
  ShowCoins();
  StartRoutine(Open());
}

Routine CasinoDiceManager::Open() {
  const auto rows = co_await FetchRows<CasinoData::Dice>();
  if (!rows) co_return;
  // The shorter list decides: with 9 rows and 11 areas the last two keep the text they had.
  for (size_t i = 0; i < std::min(rows->size(), BetAreas.size()); ++i) {
    BetAreas[i]->Rate->SetText(Format("x{0}", (*rows)[i].pay));
  }
  SayOneOf(open);
  Ready();
}

void CasinoDiceManager::Ready() {
  // Chips may be laid at once, but the buttons follow only after OfferRoll's pause.
  CanBet = true;
  DiceAnimation->Stop();
  DiceAnimation->CrossFade("idle");
  StartRoutine(OfferRoll());
  ShowCoins();
}

Routine CasinoDiceManager::OfferRoll() {
  co_await Seconds(kCupSeconds);
  BetBtn->SetActive(true);
}

void CasinoDiceManager::frame() {
  int chips = 0;
  for (const auto& area : BetAreas) chips += area->betCount;
  BetTotal->SetText(Format("x {0:N0}", CasinoRules::Worth(chips, OneBetCoin)));
  rollButton->SetInteractable(Stakes().has_value());
  takeBackButton->SetInteractable(chips > 0);
}

void CasinoDiceManager::ClearAll() {
  for (const auto& area : BetAreas) area->Clear();
}

ServerAPI::Bets CasinoDiceManager::Stakes() const {
  ServerAPI::Bets dice;
  for (const auto& area : BetAreas) {
    // One area above the limit voids the whole bet, not just its own part. Otherwise 2 chips on
    // "7" alone give {"7": 2}.
    if (area->betCount > Settings().limit) return {};
    if (area->betCount == 0) continue;
    if (!dice) dice.emplace();
    (*dice)[area->ID] = area->betCount;
  }
  return dice;
}

Routine CasinoDiceManager::Bet() {
  const ServerAPI::Bets dice = CanBet ? Stakes() : std::nullopt;
  if (!dice) co_return;
  // Goes off before the wait for the server, so a second press finds no stakes and ends.
  CanBet = false;
  BetBtn->SetActive(false);
  const ResultPtr roll = co_await Play(&APIData::GetCasinoResult::dice, dice);
  // After a failure only the show is skipped; the chips are still cleared and betting reopens.
  if (roll) co_await ShowRoll(*roll);
  ClearAll();
  Ready();
}

Routine CasinoDiceManager::ShowRoll(CasinoResult roll) {
  SetDice(roll.dice1, roll.dice2);
  DiceAnimation->CrossFade("open");
  co_await Seconds(kCupSeconds);

  // Dice of 3 and 4 give "7", compared as text with the areas' IDs. The wider type keeps the
  // addition from overflowing.
  const std::string sum = std::to_string(int64_t{roll.dice1} + roll.dice2);
  const auto hit =
      std::ranges::find_if(BetAreas, [&](const auto& area) { return area->ID == sum; });
  if (hit != BetAreas.end()) (*hit)->Win();
  SayOneOf(hit != BetAreas.end() ? win : lose);
  co_await Seconds(1);

  ShowPrize(*result, roll.id, roll.amount);
  co_await Seconds(2);
}

void CasinoDiceManager::SetDice(int first, int second) {
  // A 3 asks for the sprite "03".
  Dice1->SetSpriteName(Format("0{0}", first));
  Dice2->SetSpriteName(Format("0{0}", second));
}
