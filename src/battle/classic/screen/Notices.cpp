/*
 * Animates damage numbers and lets log lines run out. A board is started by Setup or SetupMiss;
 * from then on `frame` counts the number up while Live keeps time and finally destroys the board.
 */
#include "battle/classic/screen/Notices.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "core/texts/CountText.h"
#include "engine/loop/Time.h"
#include "engine/tweens/PlaceTweens.h"
#include "engine/values/Rounding.h"
#include "engine/widgets/ColorTweens.h"
#include "engine/widgets/Label.h"

REGISTER_COMPONENT(DamageBoard);
REGISTER_COMPONENT(LogObject);
REGISTER_COMPONENT(BuffObject);
REGISTER_COMPONENT(TargetToken);

void DamageBoard::Setup(int v) {
  Damage->SetText("");
  targetNum = v;
  currentNum = 0;
  Miss->SetActive(false);
  StartRoutine(Live());
}

void DamageBoard::SetupMiss() {
  Damage->SetText("");
  Elemental->SetActive(false);
  Damage->SetActive(false);
  CriticalObject->SetActive(false);
  TweenScale::Begin(Miss->GetObject(), 0.2f, {1, 1, 1}).ease = Ease::OutBack;
  StartRoutine(Live());
}

void DamageBoard::frame() {
  constexpr double kCountsPerSecond = 4;
  // The count takes about a quarter of a second whatever its size: at 1000, a frame of 0.025 s
  // adds 100 + 1. The 1 keeps small numbers moving. Zero and negative targets are shown at once.
  const double step = std::trunc(Time::Delta() * kCountsPerSecond * targetNum) + 1;
  currentNum =
      targetNum > 0 ? std::min(targetNum, SaturatingCast<int>(currentNum + step)) : targetNum;
  Damage->SetText(CountText(currentNum));
}

Routine DamageBoard::Live() {
  constexpr float kStay = 0.75f, kRise = 0.25f;
  co_await NextFrame();
  co_await Seconds(kStay);
  Object& board = GetObject();
  TweenPosition::Begin(board, kRise, board.Position() + Vec3{0, 250, 0}).ease = Ease::InQuad;
  TweenAlpha::Begin(board, kRise, 0).ignoreTimeScale = false;
  co_await Seconds(kRise);
  board.Destroy();
}

void LogObject::Remove() {
  // Leaves the shared list before the object goes, so that `Logs` holds only lines that still
  // stand.
  std::erase_if(Logs, [this](const Ref<LogObject>& line) { return line.Get() == this; });
  GetObject().Destroy();
}

void LogObject::frame() {
  LifeTime -= Time::Delta();
  if (LifeTime < 0) Remove();
}
