/*
 * Dresses the race screen and its podium from one outcome. Setup hands the prize to Fin, draws a
 * race with CasinoRules::RandomRank and lines up the runners, which also starts them running.
 * BtnClick, which TweenPositionRace calls once a last-placed runner has arrived, swaps the track
 * for the podium, and Back reports to the caller. The podium's parts read their numbers when they
 * are enabled, so Setup has to come before they are shown.
 */
#include "features/events/casino/CasinoRaceShow.h"

#include <algorithm>
#include <utility>

#include "engine/figures/Figure.h"
#include "engine/values/Random.h"
#include "features/events/casino/CasinoRaceManager.h"
#include "features/events/casino/TweenPositionRace.h"
#include "masterdata/cards/CardData.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/cells/UITemplateCard.h"

REGISTER_COMPONENT(CasinoRaceShowSetTrap);
REGISTER_COMPONENT(CasinoRaceShowGetNumber);
REGISTER_COMPONENT(CasinoRaceShowRank);
REGISTER_COMPONENT(CasinoRaceShowFin);
REGISTER_COMPONENT(CasinoRaceShow);

using CasinoRules::kObstacles;
using CasinoRules::kRunners;

void CasinoRaceShowSetTrap::Setup(CasinoRules::Obstacle kind) { CasinoGame::ShowOnly(Image, kind); }

// ---- The podium

void CasinoRaceShowGetNumber::GetNumber(int placeFromZero, int chips) {
  number = placeFromZero;
  bet = chips;
}

void CasinoRaceShowRank::enabled() {
  CasinoGame::ShowOnly(Image, Obj->number);
  CasinoGame::ShowFirst(Bet, Obj->bet);
}

void CasinoRaceShowFin::enabled() {
  CasinoGame::ShowPrize(*result, resultData.id,
                        CasinoRules::Worth(acutualbetCount, resultData.amount));
}

// Steps come from the spread places, so that no two figures overlap, but cheering goes by the
// shared ones: with places 1, 1, 3, 4 two runners cheer on neighbouring steps.
void CasinoRaceShowFin::Sort(const CasinoRules::Places& places) {
  constexpr float kFeet = 200;
  constexpr const char* kCheer = "win";
  const CasinoRules::Places SortRank = CasinoRules::Spread(places);
  for (int r = 0; r < kRunners; ++r) {
    MyUnitSprite& she = *spine.at(r);
    she.GetObject().SetPosition({static_cast<float>(Position.at(SortRank[r] - 1)), kFeet, 0});
    const Ref<Figure> figure = she.spineBattleChar;
    if (places[r] == 1 && figure && figure->HasAnimation(kCheer)) figure->SetAnimation(kCheer);
  }
}

// ---- The race

void CasinoRaceShow::Setup(int chipsOnWinner, const CasinoResult& outcome, int winIdx,
                           const std::vector<Ref<CasinoRaceItem>>& competitors,
                           const std::vector<CasinoData::Race>& casinoDatas,
                           std::function<void()> callback) {
  Fin->acutualbetCount = chipsOnWinner;
  Fin->resultData = outcome;
  CB = std::move(callback);
  isForceDestroy = true;
  race_ = CasinoRules::RandomRank(winIdx, Random::Shared());
  for (int r = 0; r < kRunners; ++r) {
    // The traps lie in one list, three to a lane: obstacle 1 of runner 2 is number 7.
    for (int t = 0; t < kObstacles; ++t) trap.at(r * kObstacles + t)->Setup(race_.n[r][t]);
    LineUp(r, casinoDatas.at(r).id, competitors.at(r)->Table->acutualbetCount);
  }
}

void CasinoRaceShow::LineUp(int runner, int cardID, int chips) {
  const auto card = CardData::GetInstance().GetDataInfo(cardID);
  MyUnitSprite& onTrack = *teammates.at(runner);
  MyUnitSprite& onPodium = *teammates.at(runner + kRunners);
  for (MyUnitSprite* she : {&onTrack, &onPodium}) {
    she->Setup_btChar_spine(card, nullptr);
    she->SetActive(true);
  }
  backed.at(runner)->SetActive(chips > 0);
  const int place = race_.rank[runner];
  onPodium.GetObject().GetOrAdd<CasinoRaceShowGetNumber>().GetNumber(place - 1, chips);
  // SetupCard starts the run at once and animates the figure, so figure, lane and places have to
  // be set before it. Tied runners share a place, so the last place can be less than 4.
  auto& running = onTrack.GetObject().GetOrAdd<TweenPositionRace>();
  running.SetNumber(race_.n[runner], place, std::ranges::max(race_.rank));
  running.SetupCard();
}

// Runners tied for last can each call this; a repeat sets the same states again.
void CasinoRaceShow::BtnClick() {
  Fin->SetActive(true);
  Fin->Sort(race_.rank);
  Show->SetActive(false);
}

void CasinoRaceShow::Back() {
  // CB is emptied before the call, so going back twice reports once.
  if (const auto callback = std::exchange(CB, {})) callback();
  Close();
}
