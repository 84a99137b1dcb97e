// The widgets that show a number grow or shrink.
#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/loop/Time.h"
#include "engine/tweens/Tweener.h"
#include "engine/values/Rounding.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/account/ExpCurveData.h"
#include "ui/framework/animated/BarEffect.h"
#include "ui/framework/animated/CircleStatus.h"
#include "ui/framework/animated/ExpAnimation.h"
#include "ui/framework/animated/NumAnimation.h"
#include "ui/framework/animated/SuccessUI.h"

REGISTER_COMPONENT(ExpAnimation);
REGISTER_COMPONENT(NumAnimation);
REGISTER_COMPONENT(CircleStatus);
REGISTER_COMPONENT(BarEffect);
REGISTER_COMPONENT(SuccessUI);

using std::to_string;

namespace {
// One fill is a whole bar, so a complete level takes a third of a second. From kFull on, a bar
// counts as full, which absorbs rounding in the summed steps.
constexpr double kFillsPerSecond = 3, kFull = 0.999;
constexpr float kRingSeconds = 0.5f;
constexpr float kTrailPause = 1.03f, kTrailSpeed = 1000;
}  // namespace

// ---- ExpAnimation

int ExpAnimation::Total(int level) const {
  return ExpCurveData::GetInstance().GetTotalExpByLevel(level, expCurve);
}

int ExpAnimation::LevelOf(int experience) const {
  return ExpCurveData::GetInstance().GetLevelByExp(experience, expCurve);
}

int ExpAnimation::ExpBefore() const {
  // Subtracts as double because the difference may not fit an int. A gain larger than the total
  // gives 0.
  return std::max(0, SaturatingCast<int>(static_cast<double>(nowExp) - addExp));
}

// If level 3 runs from 300 to 500, an experience of 350 gives 2 + 50 / 200 = 2.25. A level without
// a span counts as just begun, which avoids a division by zero.
double ExpAnimation::Position(int experience) const {
  const int level = LevelOf(experience), span = Span(level);
  const double gained = static_cast<double>(experience) - Total(level - 1);
  return level - 1 + (span > 0 ? gained / span : 0);
}

void ExpAnimation::Setup(int nowExp, int addExp, int curve, int maxLv) {
  this->nowExp = nowExp;
  this->addExp = addExp;
  expCurve = curve;
  maxLevel = maxLv;
  maxTotalExp = Total(maxLv);
  originLevel = LevelOf(ExpBefore());
  IsLevelup = false;
  // Ends a count that still runs for an earlier gain; UpdateUI works out the new one.
  addExpRatio = 0;
}

void ExpAnimation::Play() {
  // An object already shown gets no enabled() call from SetActive, so its count is restarted here.
  // A hidden one gets it through enabled().
  if (IsActiveAndEnabled()) UpdateUI();
  SetActive(true);
}

void ExpAnimation::UpdateUI() {
  originLevel = LevelOf(ExpBefore());
  const double start = Position(ExpBefore());
  // Counted in bars across all levels: from 2.25 to 4.5 there are 2.25 fills to run, 0.75 seconds
  // at three a second. The bar itself starts at the fraction, 0.25.
  addExpRatio = Position(nowExp) - start;
  barValue = start - std::floor(start);

  ShowLevel();
  ShowBar();
  SetShown(LevelUpAnimate, false);
  SetText(LvMaxLabel, to_string(maxLevel));
  if (AddExpLabel) {
    const std::string caption = "x_btSettle_" + (key.empty() ? "addExp" : key);
    AddExpLabel->SetText(Caption::Get(caption, CountText(addExp)));
  }
  SetText(NowTotalExpLabel, CountText(nowExp));
  SetText(MaxTotalExpLabel, CountText(maxTotalExp));
  if (totalExpBar) {
    totalExpBar->SetValue(
        maxTotalExp > 0 ? static_cast<float>(nowExp) / static_cast<float>(maxTotalExp) : 0);
  }
  UpdateTable();
}

void ExpAnimation::UpdateTable() {
  for (const Ref<Arrangement>& arrangement : table) {
    if (arrangement) arrangement->RepositionLater();
  }
}

void ExpAnimation::ShowLevel() {
  SetText(LvLabel, to_string(originLevel));
  SetShown(LvMaxReachHint, originLevel >= maxLevel);
}

void ExpAnimation::ShowBar() {
  const int span = Span(originLevel);
  if (ExpBar) ExpBar->SetValue(static_cast<float>(barValue));
  // barValue can be slightly negative after a level that was completed at 0.9995, so the number is
  // kept from falling below 0.
  SetText(NowExpLabel, CountText(std::max(0, RoundToInt(barValue * span))));
  SetText(NowExpDenominatorLabel, CountText(span));
}

void ExpAnimation::frame() {
  if (!IsCounting()) return;
  // At most one fill a frame, so a long frame crosses no more than one level and LevelUp runs for
  // each of them.
  const double step = std::min({kFillsPerSecond * Time::Delta(), addExpRatio, 1.0});
  addExpRatio -= step;
  barValue += step;
  // A last thousandth that is really missing makes no level.
  if (barValue >= kFull && originLevel < LevelOf(nowExp)) {
    // What goes beyond the full bar is carried over: 1.1 leaves 0.1 in the next level.
    barValue -= 1;
    LevelUp();
  }
  ShowBar();
}

void ExpAnimation::LevelUp() {
  IsLevelup = true;
  // At the highest level the count ends with an empty bar, whatever was still to run.
  if (++originLevel >= maxLevel) addExpRatio = barValue = 0;
  ShowLevel();
  if (!LevelUpAnimate) return;
  LevelUpAnimate->SetActive(true);
  LevelUpAnimate->PlayForward();
  LevelUpAnimate->ResetToBeginning();
}

// ---- NumAnimation

void NumAnimation::enabled() {
  if (!num) num = GetComponent<Label>();
}

void NumAnimation::Setup(int t) {
  current = 0;
  target = t;
  SetActive(true);
  ForceUpdateUI();
}

void NumAnimation::ForceUpdateUI() {
  if (!num) num = GetComponent<Label>();
  SetText(num, CountText(current));
}

void NumAnimation::frame() {
  if (!num) return SetActive(false);
  if (current == target) return;
  // Shows the number reached in the frame before, so the starting value is seen once before it
  // changes.
  ForceUpdateUI();
  // Steps by sixtieths of a second, so that the pace does not depend on the frame rate.
  for (int i = Time::Sixtieths(); i > 0; --i) {
    const int64_t left = std::abs(int64_t{target} - current);
    // The largest of three steps wins. With the default gap and speed at normal time, 1000 left
    // gives 200 against 83, while 400 left gives 80 against 83, so from there the steady speed
    // takes over. The last term keeps a slow count moving by at least 1.
    const int64_t step =
        std::max<int64_t>({gap != 0 ? left / gap : 0,
                           SaturatingCast<int>(Time::Scale() * speed / 60), Time::Scale() > 0});
    // The last step lands on the target exactly, in either direction.
    current = step < left ? static_cast<int>(current + (target > current ? step : -step)) : target;
  }
  // The next frame returns early, so the final number has to be shown now.
  if (current == target) ForceUpdateUI();
}

// ---- CircleStatus

void CircleStatus::Setup(int max, int current) {
  this->max = max;
  this->current = current;
  // 3 of 4 gives 0.75; a maximum below 1 or a negative count leaves the ring empty.
  rate = max >= 1 && current >= 0 ? static_cast<float>(current) / static_cast<float>(max) : 0;
  Refresh();
}

void CircleStatus::Refresh() {
  SetText(label_current, CountText(current));
  SetText(label_max, CountText(max));
  // The earlier motion has to stop first, or two would write to the same ring.
  filling_.Cancel();
  if (!sprite_circle) return;
  sprite_circle->SetFillAmount(0);
  filling_ = Motion::Between<float>(
      0, rate, kRingSeconds, [ring = sprite_circle](float now) { ring->SetFillAmount(now); });
  filling_.SetEase(Ease::OutExpo).TieTo(sprite_circle);
}

// ---- BarEffect

void BarEffect::started() {
  Obj = GetComponent<Widget>();
  bar = FollowObj->GetObject().GetInParents<ProgressBar>();
}

void BarEffect::frame() {
  for (int i = Time::Sixtieths(); i > 0; --i) Follow();
}

// While the filling is at least as long as the trail, the trail takes its length at once. The
// first step that finds it shorter sets noDelay and waits for kTrailPause; later steps shrink the
// trail until it meets the filling, which clears noDelay for the next loss.
void BarEffect::Follow() {
  delay -= Time::kFixedStep;
  if (delay > 0 || !bar || !Obj) return;
  const float value = bar->Value();
  // The inset is taken off both ends: a bar 200 wide with an inset of 4, half full, gives 96.
  const float filled = value * (bar->GetObject().Size().x - 2 * bar->inset);
  Vec2 size = Obj->Size();
  if (filled >= size.x || isFirst) {
    size.x = filled;
    noDelay = false;
  } else if (!std::exchange(noDelay, true)) {
    delay = kTrailPause;
  } else {
    size.x = std::max(filled, size.x - kTrailSpeed * Time::kFixedStep);
    // The trail grows fainter on a low bar: a value of 0.2 gives 0.7, and from 0.5 up it is
    // opaque.
    Obj->SetAlpha(std::min(1.0f, value + 0.5f));
  }
  Obj->SetSize(size);
  isFirst = false;
}

// ---- SuccessUI

void SuccessUI::Setup(const std::string& title, const std::vector<ParamValue>& values) {
  // Keys from an earlier call must not linger, since ShowRow takes each key it finds as known. Of
  // two values with the same key the later counts.
  paramValueDic.clear();
  for (const ParamValue& value : values) paramValueDic[value.key] = value;
  Setup(title);
}

void SuccessUI::Setup(const std::string& title) {
  SetText(titleLabel, title);
  for (const ParamLabelContent& row : paramLabel) ShowRow(row);
}

void SuccessUI::ShowRow(const ParamLabelContent& row) const {
  const auto found = paramValueDic.find(row.key);
  const bool isKnown = found != paramValueDic.end();
  for (size_t i = 0; i < row.label.size(); ++i) {
    SetShown(row.label[i], isKnown && i < PARAM_LABEL_VALID_SIZE);
  }
  // Without a value the labels are hidden, but the row's root stays as it was.
  if (!isKnown) return;
  // Widened so that the difference cannot overflow an int.
  const int64_t before = found->second.before, after = found->second.after;
  const int64_t numbers[PARAM_LABEL_VALID_SIZE] = {before, after, after - before};
  for (size_t i = 0; i < std::min(row.label.size(), PARAM_LABEL_VALID_SIZE); ++i) {
    SetText(row.label[i], CountText(numbers[i]));
  }
  SetShown(row.root, after > before || !row.invisibleIfVariationIsZero);
}
