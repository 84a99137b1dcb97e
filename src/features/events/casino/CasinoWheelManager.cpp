/*
 * Runs the wheel screen. Opening it resets the picture and loads the prizes, and `canSpin` stays
 * false until they are there. Spin takes that flag, asks for an outcome, lets ShowSpin play it
 * through Turn, and gives the flag back at the end.
 */
#include "features/events/casino/CasinoWheelManager.h"

#include <algorithm>
#include <utility>

#include "engine/clips/ClipPlayer.h"
#include "engine/loop/Time.h"
#include "engine/values/Rounding.h"
#include "features/events/casino/CasinoRules.h"
#include "masterdata/items/Stuff.h"
#include "ui/framework/cells/UITemplateCard.h"

REGISTER_COMPONENT(CasinoWheelManager);

void CasinoWheelManager::enabled() {
  CasinoGame::enabled();
  PlayMusic("race_pre");
  canSpin = false;
  // It may have been closed during a spin.
  SpinBtn->SetActive(true);
  SpinObject->SetRotation({});
  SFXObject->SetActive(false);
  SFXHitObject->SetActive(false);
  result->SetActive(false);
  SayOneOf(open);
  if (!FindCampaign(&CampaignInfo::roulette)) return;
  UpdateCoin();
  StartRoutine(Open());
}

Routine CasinoWheelManager::Open() {
  const auto rows = co_await FetchRows<CasinoData::Roulette>();
  if (!rows) co_return;
  // Fields and rows are matched by position; the shorter list sets the limit.
  for (size_t i = 0; i < std::min(rows->size(), items.size()); ++i) {
    items[i]->Setup(0, Stuff((*rows)[i].id_reward, (*rows)[i].amount_reward));
    items[i]->SetActive(true);
  }
  canSpin = true;
}

Routine CasinoWheelManager::Spin() {
  // Taking the flag makes a second call during a spin end at once. It is given back without an
  // outcome too, or the wheel would stay locked.
  if (!std::exchange(canSpin, false)) co_return;
  SpinBtn->SetActive(false);
  const ResultPtr outcome = co_await Play(&APIData::GetCasinoResult::roulette);
  if (outcome) co_await ShowSpin(*outcome);
  canSpin = true;
  SpinBtn->SetActive(true);
  UpdateCoin();
}

Routine CasinoWheelManager::ShowSpin(CasinoResult outcome) {
  ShowAnew(*SFXObject);
  SayOneOf(win);
  co_await Turn(outcome.normalize);
  ShowPrize(*result, outcome.id, outcome.amount);
  ShowAnew(*SFXHitObject);
  co_await Seconds(1);
}

Routine CasinoWheelManager::Turn(double normalize) {
  CasinoRules::WheelSpin spin(normalize);
  for (int field = 0;; co_await NextFrame()) {
    spin.Advance(Time::Delta());
    SpinObject->SetRotation({0, 0, spin.Degrees()});
    // The count goes up halfway between two fields and runs on over the turns: with 8 fields it
    // becomes 1 at 22.5 degrees. Several fields passed in one frame play the clip once.
    const int reached = RoundToInt(spin.Degrees() / 360.0 * static_cast<double>(items.size()));
    if (std::exchange(field, reached) != reached) pointer->Play({});
    if (spin.IsOver()) co_return;
  }
}
