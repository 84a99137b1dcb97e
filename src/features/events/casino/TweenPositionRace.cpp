#include "features/events/casino/TweenPositionRace.h"

#include <cmath>
#include <string>

#include "core/settings/ProjectConfig.h"
#include "engine/clips/ClipPlayer.h"
#include "engine/figures/Figure.h"
#include "features/events/casino/CasinoRaceShow.h"
#include "ui/display/character/MyUnitSprite.h"

REGISTER_COMPONENT(TweenPositionRace);

namespace {
constexpr float kRunUp = 750, kFinish = 850, kTrackEnd = -4335;
// How far before the runner an obstacle looks for her again, and where she meets it.
constexpr float kNear = 500, kTouching = 100;
// By the obstacle's kind.
constexpr float kThrow[CasinoRules::kObstacleKinds] = {-200, 0.1f, 200, 0.1f};
// At this pace her feet keep up with the ground.
constexpr float kStride = 2.2f;

TweenPositionRace& TweenOf(Object& obstacle) { return obstacle.GetOrAdd<TweenPositionRace>(); }
}  // namespace

void TweenPositionRace::Setup(float distance, float speedFactor) {
  const Vec3 here = GetObject().Position(), target = here + Vec3{distance, 0, 0};
  // Beginning again on the same way would make it stumble.
  if (IsEnabled() && std::abs(target.x - to.x) < 1) return;
  from = here;
  to = target;
  duration = std::abs(distance) / (speed * speedFactor);
  ResetToBeginning();
  PlayForward();
}

void TweenPositionRace::OnUpdate(float factor, bool) {
  GetObject().SetPosition(Mix(from, to, factor));
}

// ---- A runner

void TweenPositionRace::SetNumber(const CasinoRules::Lane& lane, int place, int lastPlace) {
  n = lane;
  rank = place;
  minx = lastPlace;
}

void TweenPositionRace::Animate(const char* animation, float timeScale) {
  const auto* she = GetComponent<MyUnitSprite>();
  Figure* figure = she ? she->spineBattleChar.Get() : nullptr;
  if (!figure || !figure->HasAnimation(animation)) return;
  figure->timeScale = timeScale;
  figure->SetAnimation(animation);
}

void TweenPositionRace::SetupCard() {
  Animate(ProjectConfig::SD_ANIMATE_NAME_MOVE, kStride);
  Setup(kRunUp);
}

void TweenPositionRace::TouchTrap(Ref<Object> obstacle) {
  TweenPositionRace& met = TweenOf(*obstacle);
  if (met.round != 1) return;
  const CasinoRules::Obstacle kind = n.at(i++);
  // After a long stall of the game she may be on her way to the finish already.
  if (round == 0) Setup(kThrow[kind], 2);
  antics->Play(std::to_string(kind));
  obstacle->SetActive(false);
  ++met.round;
}

void TweenPositionRace::SetupEnd() {
  ++round;
  GoTo(kFinish);
}

Routine TweenPositionRace::EndWait() {
  if (round != 1) co_return;
  Animate(ProjectConfig::SD_ANIMATE_NAME_IDLE, 1);
  if (rank != minx) co_return;
  co_await Seconds(2);
  if (auto* show = GetObject().GetInParents<CasinoRaceShow>()) show->BtnClick();
}

// ---- The track, and an obstacle

void TweenPositionRace::SetupMap() {
  if (card->round == 0) GoTo(kTrackEnd);
}

void TweenPositionRace::SetupTrap() {
  if (card->round == 0 && round == 0) GoTo(card->X() + kNear);
}

void TweenPositionRace::TrapGoToCard(Ref<Object> obstacle) {
  TweenPositionRace& coming = TweenOf(*obstacle);
  if (coming.round != 0) return;
  GoTo(card->X() + kTouching);
  ++coming.round;
}
