/*
 * Shows the time until the next reset and renews it from the fixed steps. Setup chooses the kind;
 * `enabled` computes the end while `endTime_` holds the smallest date, picks the interval and
 * draws the first text. From then on fixedStep calls UpdateUI, which starts one new countdown when
 * the end has passed and hides the object the next time.
 */
#include "core/time/UIReciprocal.h"

#include "core/Ports.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/loop/Time.h"
#include "engine/values/Clock.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/TableLayout.h"

REGISTER_COMPONENT(UIReciprocal);

namespace {
DateTime ServerTime() { return CorePorts::Current().serverTime(); }

// The larger unit, with the smaller one where that is not 0.
std::string TwoUnits(const char* caption, const char* captionWithoutSmaller, int larger,
                     int smaller) {
  if (smaller == 0) return Caption::Get(captionWithoutSmaller, std::to_string(larger));
  return Caption::Get(caption, {std::to_string(larger), std::to_string(smaller)});
}

// The largest unit picks the caption, and units below the second are dropped: 1 day 5 hours 30
// minutes shows 1 and 5.
std::string RestText(TimeSpan rest) {
  if (rest.Days() >= 1) {
    return TwoUnits("ui_time_rest_moreThanOneDay", "ui_time_rest_moreThanOneDay_0H", rest.Days(),
                    rest.Hours());
  }
  if (rest.Hours() >= 1) {
    return TwoUnits("ui_time_rest_moreThanOneHours", "ui_time_rest_moreThanOneHours_0m",
                    rest.Hours(), rest.Minutes());
  }
  if (rest.Minutes() == 0) {
    return Caption::Get("ui_time_rest_lessThenOneHours_0m", std::to_string(rest.Seconds()));
  }
  return Caption::Get("ui_time_rest_lessThenOneHours",
                      {std::to_string(rest.Minutes()), std::to_string(rest.Seconds())});
}
}  // namespace

void UIReciprocal::Setup(EndTimeType kind) {
  // Another kind has another end; the smallest date makes `enabled` compute it. The same kind
  // keeps its countdown.
  if (kind != timeType) endTime_ = DateTime::MinValue;
  timeType = kind;
  // Activation may already run `enabled`, which fills `endTime_`; the check below then skips a
  // second run.
  SetActive(kind != EndTimeType::None);
  // A label that was shown already goes on with the new kind.
  if (IsActiveAndEnabled() && endTime_ == DateTime::MinValue) enabled();
}

void UIReciprocal::enabled() {
  if (timeType == EndTimeType::None) return SetActive(false);
  if (endTime_ == DateTime::MinValue) endTime_ = NextReset();
  // Chosen at each call of this method: 1 second where the hour part is 0, as with 20 minutes
  // left, and 60 for 5 hours 20 minutes.
  updateSecond_ = (endTime_ - ServerTime()).Hours() == 0 ? 1 : 60;
  UpdateUI();
}

void UIReciprocal::fixedStep() {
  if (endTime_ == DateTime::MinValue) return;
  if (timerSecond_ < updateSecond_) {
    timerSecond_ += Time::kFixedStep;
    return;
  }
  timerSecond_ = 0;
  UpdateUI();
}

void UIReciprocal::UpdateUI() {
  TimeSpan rest = endTime_ - ServerTime();
  if (rest < TimeSpan()) {
    if (hasRestarted_) return SetActive(false);
    // Set before `enabled`, which calls UpdateUI again: if the new end has passed too, the object
    // hides instead of calling itself without end.
    hasRestarted_ = true;
    endTime_ = DateTime::MinValue;
    return enabled();
  }
  if (timeLabel) timeLabel->SetText(RestText(rest));
  if (table) table->RepositionLater();
}

// Resets happen at midnight of the server's time zone.
DateTime UIReciprocal::NextReset() const {
  TimeSpan offset = TimeSpan::FromHours(ConfigIntData::GetInstance().GetConfig("_timeZone"));
  // Shifted to the reset zone before the time of day is cut. With an offset of 8, 17:00 UTC on 2
  // April is 01:00 on 3 April there, so the daily reset is 4 April 00:00, or 16:00 UTC on 3 April.
  DateTime today = (Clock::ToUtc(ServerTime()) + offset).Date();
  DateTime reset = today + TimeSpan::FromDays(1);
  if (timeType == EndTimeType::NextWeek) {
    int day = today.DayOfWeek();
    // Days to the next Monday: 1 from Sunday, 7 from Monday, 2 from Saturday.
    reset = today + TimeSpan::FromDays(day == 0 ? 1 : 8 - day);
  } else if (timeType == EndTimeType::NextMonth) {
    reset = DateTime(today.Year(), today.Month(), 1).AddMonths(1);
  }
  return Clock::ToLocal(reset - offset);
}
