/*
 * Runs the slot machine. Opening it puts the machine at rest and loads the pay table, after which
 * `CanSpin` allows a pull. Spin fetches an outcome, Roll turns the reels and sets the symbols on
 * the way, and Celebrate follows if there is a win. In automatic mode `frame` starts the next Spin
 * as soon as `CanSpin` is back.
 */
#include "features/events/casino/CasioSlotManager.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/clips/ClipPlayer.h"
#include "engine/tweens/TweenShake.h"
#include "engine/values/Random.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Sprite.h"

REGISTER_COMPONENT(CasinoSlotWheel);
REGISTER_COMPONENT(CasioSlotManager);

namespace {
// The pay line is an index from zero, so a reel needs at least four slots.
constexpr int kPayLine = 3, kSymbols = 7;

void Shake(Object& machine, float seconds) { TweenShake::Begin(machine, seconds, 10, 1); }
}  // namespace

void CasinoSlotWheel::Show(int symbol) {
  for (const auto& slot : Slots) {
    slot->SetSpriteName(std::to_string(Random::Shared().Range(1, kSymbols + 1)));
  }
  Slots.at(kPayLine)->SetSpriteName(std::to_string(symbol));
}

void CasinoSlotWheel::afterFrame() {
  const auto count = static_cast<float>(Slots.size());
  for (int i = 0; i < std::ssize(Slots); ++i) {
    // The remainder wraps a symbol that leaves at the bottom round to the top. With 7 slots and
    // `turns` at 1/7, slot 3 moves one pitch down, while slot 6 would be 4 below and comes out 3
    // above.
    const float below = std::remainder(static_cast<float>(i - kPayLine) + turns * count, count);
    Slots[i]->GetObject().SetPosition({0, -below * pitch, 0});
  }
}

// ---------------------------------------------------------------------------------------------

void CasioSlotManager::enabled() {
  CasinoGame::enabled();
  CanSpin = isAuto = false;
  PlayMusic("casino");
  HandelAni->AddClip("normal", HandleNormalClip);
  HandelAni->AddClip("start", HandlePushClip);
  Ani->AddClip("rolling", Clip);
  PutAtRest();
  refresh(1, 1, 1);
  if (!FindCampaign(&CampaignInfo::slot)) return;
  UpdateCoin();
  StartRoutine(Open());
}

// It may have been closed during a spin.
void CasioSlotManager::PutAtRest() {
  Shake(*Machine, 0);
  HandelAni->Play("normal");
  for (const auto& reel : wheel) reel->turns = 0;
  WinPanel->SetActive(false);
  SetLights(false);
}

Routine CasioSlotManager::Open() {
  const auto rows = co_await FetchRows<CasinoData::Slot>();
  if (!rows) co_return;
  for (size_t i = 0; i < std::min(rows->size(), items.size()); ++i) {
    // A row that pays 0 leaves its label as the template has it.
    if (const int pay = (*rows)[i].pay) items[i]->SetText(std::to_string(pay));
  }
  CanSpin = true;
}

void CasioSlotManager::UpdateCoin() {
  ShowCoins();
  const bool mayRun = HasFreePlay() || CanPay();
  // Without a free play or the coins for one, automatic mode ends here, before `frame` can start
  // another pull.
  if (!mayRun) isAuto = false;
  AutoButton->SetInteractable(mayRun);
}

void CasioSlotManager::frame() {
  if (isAuto && CanSpin) StartRoutine(Spin());
  AutoLabel->SetText(Caption::Get(isAuto ? "casino_autoOn" : "casino_autoOff"));
}

// Roll reads the first three symbols unchecked, so a shorter outcome has to be refused.
bool CasioSlotManager::CanShow(const CasinoResult& outcome) const {
  return outcome.symbol.size() >= 3;
}

Routine CasioSlotManager::Spin() {
  if (!std::exchange(CanSpin, false)) co_return;
  if (const ResultPtr outcome = co_await Play(&APIData::GetCasinoResult::slot)) {
    co_await Roll(outcome->symbol);
    if (outcome->amount > 0) co_await Celebrate(outcome->amount);
    UpdateCoin();
    co_await Seconds(1);
    WinPanel->SetActive(false);
    SetLights(false);
  } else {
    // Left on, automatic mode would ask again as soon as `CanSpin` returns, over and over while
    // requests fail.
    isAuto = false;
    UpdateCoin();
  }
  // Set last, so that the next pull begins with the panel hidden and the normal light on.
  CanSpin = true;
}

// Takes 2.7 seconds, with the symbols changed after 1.5. The list is taken by value, so the
// routine keeps its own copy through the waits.
Routine CasioSlotManager::Roll(std::vector<int> symbols) {
  HandelAni->Play("start");
  Shake(*Machine, 3);
  Ani->Play("rolling");
  co_await Seconds(1);
  HandelAni->CrossFade("normal");
  co_await Seconds(0.5f);
  // The reels are still too fast for anybody to see the change.
  refresh(symbols[0], symbols[1], symbols[2]);
  co_await Seconds(1.2f);
}

// The lights come first and the amount half a second later. With the further second in Spin the
// panel stays up for two.
Routine CasioSlotManager::Celebrate(int amount) {
  Shake(*Machine, 1);
  SetLights(true);
  co_await Seconds(0.5f);
  win(amount);
  co_await Seconds(1);
}

void CasioSlotManager::refresh(int a, int b, int c) {
  wheel.at(0)->Show(a);
  wheel.at(1)->Show(b);
  wheel.at(2)->Show(c);
}

void CasioSlotManager::win(int amount) {
  WinLabel->SetText(CountText(amount));
  WinPanel->SetActive(true);
}

void CasioSlotManager::SetLights(bool hasWon) {
  NormalLight->SetActive(!hasWon);
  JPLight->SetActive(hasWon);
}
