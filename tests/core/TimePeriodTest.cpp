/*
 * Checks when a period is open, how much of it remains and how labels show that. A period can be
 * bounded by dates, by a length in seconds, or by weekdays and hours, and the tests ask it either
 * about a given time or about the clock's present. Clock and captions are shared state: the
 * fixture sets the captions, and a test that needs another moment moves the clock before it asks.
 * The widgets at the end read the same clock, so their countdowns can be worked out by hand.
 */
#include "core/CoreTest.h"
#include "core/settings/ConfigIntData.h"
#include "core/time/TimeLeft.h"
#include "core/time/TimePeriod.h"
#include "core/time/UIReciprocal.h"
#include "core/time/UITimePeriod.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Label.h"

namespace {
// The wordings differ from one another, so an expected text also tells which caption was chosen.
// The ones ending in _0H and _0m leave out a part that is zero.
constexpr const char* kCaptions = R"({
  "ui_passed_expired": {"en": "over"}, "ui_passed_noLimit": {"en": "always"},
  "ui_passed_year": {"en": "a year"}, "ui_passed_days": {"en": "{0} days"},
  "ui_passed_hours": {"en": "{0} hours"}, "ui_passed_minutes": {"en": "{0} minutes"},
  "ui_passed_notEnoughMins": {"en": "soon"}, "ui_passed_title": {"en": "{0} left"},
  "ui_time_passed_years": {"en": "y"}, "ui_time_passed_days": {"en": "d"},
  "ui_time_passed_hours": {"en": "h"}, "ui_time_passed_minutes": {"en": "m"},
  "ui_time_passed_seconds": {"en": "s"},
  "ui_time_dateBegin": {"en": "from {0:M/d ddd}"}, "ui_time_dateEnd_empty_2": {"en": "endless"},
  "ui_time_dateEnd_tooLong": {"en": "far off"}, "ui_time_dateEnd_m": {"en": "{0:M/d}"},
  "ui_time_dateEnd_y": {"en": "{0:yyyy/M/d}"}, "ui_weekly_3": {"en": "Wed"},
  "ui_time_rest_moreThanOneDay": {"en": "{0}d {1}h"},
  "ui_time_rest_moreThanOneDay_0H": {"en": "{0}d"},
  "ui_time_rest_moreThanOneHours": {"en": "{0}h {1}m"},
  "ui_time_rest_moreThanOneHours_0m": {"en": "{0}h"},
  "ui_time_rest_lessThenOneHours": {"en": "{0}m {1}s"},
  "ui_time_rest_lessThenOneHours_0m": {"en": "{0}s"}
})";

class TimePeriodTest : public CoreTest {
 protected:
  TimePeriodTest() { UseCaptions(kCaptions); }
  // A time of the device, which is 8 hours ahead of UTC.
  static void SetNow(DateTime now) {
    // The clock takes UTC and the offset separately: 20:00 on the device is handed over as 12:00
    // with 8 hours.
    Clock::Fix(now - TimeSpan::FromHours(8), TimeSpan::FromHours(8));
  }
};
using RestTimeType = TimePeriod::RestTimeType;
}  // namespace

TEST_F(TimePeriodTest, CountsTheHourThatSummerTimeSkips) {
  // The clocks change at 1:00 UTC, and now is 23:00 UTC the day before, which is midnight on the
  // device.
  const DateTime change(2024, 3, 31, 1), now = change - TimeSpan::FromHours(2);
  Clock::Use({[now] { return now; },
              [change](DateTime utc) { return TimeSpan::FromHours(utc < change ? 1 : 2); }});
  const TimePeriod dated("2024/3/30 10:00", "2024/3/31 8:00", 0);
  // The end at 8:00 is already summer time and therefore 6:00 UTC, 7 hours after 23:00 UTC.
  // Subtracting the times as written would give 8.
  EXPECT_EQ(dated.GetRestTime(), TimeSpan::FromHours(7));
  EXPECT_EQ(dated.GetTC_RestTime(), "7 hours");
  const TimePeriod lasting("2024/3/31 0:00", "", 3 * 60 * 60);
  // Three hours after 23:00 UTC it is 2:00 UTC, which summer time shows as 4:00 and not 3:00.
  EXPECT_EQ(lasting.GetEndTime(), DateTime(2024, 3, 31, 4));
}

TEST_F(TimePeriodTest, IsOpenBetweenItsDates) {
  TimePeriod always("", "", {}, 0, 24, 0);
  TimePeriod dates("2024/4/3 10:00+08:00", "2024/4/5 10:00+08:00", 0);
  TimePeriod lasting("2024/4/3 10:00+08:00", "", 60);
  TimePeriod unreadable("soon", "2024/4/5 10:00+08:00", 0);
  struct Case {
    // Only a reference, so the periods above have to outlive the table.
    const TimePeriod& period;
    DateTime now;
    bool isArrived, isExpired, isInTime;
  };
  // At exactly 10:00 on the first day the period has not arrived, while at exactly 10:00 on the
  // last it has not yet expired; one second later both change. The period with only a length
  // counts as in time before its beginning and after its 60 seconds too. A beginning that can't be
  // read never arrives, although the end is a valid date.
  const Case cases[] = {{always, DateTime::MaxValue, true, false, true},
                        {dates, {2024, 4, 3, 10}, false, false, false},
                        {dates, {2024, 4, 3, 10, 0, 1}, true, false, true},
                        {dates, {2024, 4, 5, 10}, true, false, true},
                        {dates, {2024, 4, 5, 10, 0, 1}, true, true, false},
                        {lasting, {2024, 4, 3, 9}, false, false, true},
                        {lasting, {2024, 4, 3, 10, 1, 1}, true, true, true},
                        {unreadable, {2024, 4, 4}, false, false, false}};
  for (const Case& c : cases) {
    std::string at = c.period.dateBegin + " at " + c.now.ToString();
    EXPECT_EQ(c.period.IsArrivedTime(c.now), c.isArrived) << at;
    EXPECT_EQ(c.period.IsExpiredTime(c.now), c.isExpired) << at;
    EXPECT_EQ(c.period.IsInTime(c.now), c.isInTime) << at;
  }
  // Several questions were put to the unreadable period, but it is reported once.
  EXPECT_EQ(Logged("This is no date"), 1);
}

TEST_F(TimePeriodTest, IsOpenOnItsDaysAndHours) {
  // Open on Mondays and Wednesdays, from 10:00 up to but not including 18:00. The day after the
  // Wednesday is closed at each hour, and with true as the second argument the hours no longer
  // matter on an open day.
  TimePeriod hours("", "", {1, 3}, 10, 18, 0);
  DateTime wednesday(2024, 4, 3);
  for (int hour = 0; hour < 24; ++hour) {
    DateTime now = wednesday + TimeSpan::FromHours(hour);
    EXPECT_EQ(hours.IsInTime(now), hour >= 10 && hour < 18) << hour;
    EXPECT_FALSE(hours.IsInTime(now + TimeSpan::FromDays(1)));
    EXPECT_TRUE(hours.IsInTime(now, true));
  }
  // Hours given in the wrong order are turned round, so 24 and 0 become 0 and 24.
  EXPECT_EQ(TimePeriod("", "", {}, 24, 0, 0).hourBegin, 0);
  EXPECT_EQ(TimePeriod("", "", {}, 24, 0, 0).hourEnd, 24);
}

TEST_F(TimePeriodTest, TellsWhatRemains) {
  struct Case {
    TimePeriod period;
    std::string text;
    RestTimeType type;
  };
  // It is Wednesday, 3 April, 20:00.
  const Case cases[] = {{TimePeriod(), "always", RestTimeType::NO_LIMIT},
                        {{"2024/3/1 0:00", "2024/4/1 0:00", 0}, "over", RestTimeType::IS_EXPIRED},
                        {{"", "2024/4/6 0:00", 0}, "2 days", RestTimeType::NORMAL},
                        {{"", "", {}, 10, 23, 0}, "2 hours", RestTimeType::IS_NOT_ARRIVED},
                        {{"", "", {}, 10, 18, 0}, "over", RestTimeType::IS_NOT_ARRIVED},
                        {{"", "", {1, 3}, 0, 24, 0}, "4 days", RestTimeType::IS_NOT_ARRIVED}};
  for (const Case& c : cases) {
    RestTimeType type;
    // This call also fills in the type, which has no value before it. Texts name whole units only:
    // from Wednesday 20:00 to Saturday 0:00 there are 2 days and 4 hours, written as "2 days".
    EXPECT_EQ(c.period.GetTC_RestTime(type), c.text);
    EXPECT_EQ(type, c.type) << c.text;
  }
  // Only a real span is put into the caption with "left"; "always" and "over" stand by themselves.
  EXPECT_EQ(TimeLeftText(cases[0].period), "always");
  EXPECT_EQ(TimeLeftText(cases[3].period), "2 hours left");
  EXPECT_EQ(TimeLeftText(cases[4].period), "over");
  SetNow({2024, 4, 7, 12});  // a Sunday
  EXPECT_EQ(cases[5].period.GetTC_RestTime(), "7 days");
}

TEST_F(TimePeriodTest, WritesDatesInTheirCaptions) {
  TimePeriod period("2024/4/3 10:00+08:00", "2024/4/5 10:00+08:00", 0);
  EXPECT_EQ(period.GetTC_DateBegin(), "from 4/3 Wed");
  EXPECT_EQ(period.GetTC_DateEnd(), "4/5");
  // Without a beginning in the same year the end is written with its year; the period above has
  // one and gets by with month and day.
  EXPECT_EQ(TimePeriod("", "2024/4/5 10:00", 0).GetTC_DateEnd(), "2024/4/5");
  EXPECT_EQ(period.GetTC_DateEnd("{0:HH:mm}"), "10:00");
  EXPECT_EQ(TimePeriod("", "2025/5/5 0:00", 0).GetTC_DateEnd(), "far off");
  EXPECT_EQ(TimePeriod().GetTC_DateEnd("", 2), "endless");
  // The period was made under the old captions and still answers with the new ones, because the
  // texts are looked up when asked for. The letters outside the braces must come through as they
  // are.
  UseCaptions(R"({"ui_time_dateBegin": {"en": "ab {0:ddd}"}, "ui_weekly_3": {"en": "Mi"}})");
  EXPECT_EQ(period.GetTC_DateBegin(), "ab Mi");
}

// With false only the largest unit is written, with true the next one too, without parts that are
// zero. 400 days are one year and 35 days, but exactly 365 are still counted in days. Less than a
// minute is "soon" in the short form, and a span of zero or less is empty in the long one.
TEST_F(TimePeriodTest, WritesSpans) {
  struct Case {
    double hours;
    std::string one, all;
  };
  const Case cases[] = {{45.0 / 3600, "soon", "45s"},
                        {1.5, "1 hours", "1h30m"},
                        {53, "2 days", "2d5h"},
                        {365 * 24, "365 days", "365d"},
                        {400 * 24, "a year", "1y35d"},
                        {-30, "soon", ""},
                        {0, "soon", ""}};
  for (const Case& c : cases) {
    EXPECT_EQ(TimePeriod::GetTimePassed(TimeSpan::FromHours(c.hours), false), c.one);
    EXPECT_EQ(TimePeriod::GetTimePassed(TimeSpan::FromHours(c.hours), true), c.all);
  }
}

TEST_F(TimePeriodTest, ShowsItselfOnLabels) {
  Object& object = Object::Create("period");
  auto& shown = object.Add<UITimePeriod>();
  shown.dateEnd = object.Add<Label>();
  shown.Setup(TimePeriod("2024/4/3 10:00", "2024/4/5 10:00", 0));
  EXPECT_EQ(shown.dateEnd->Text(), "4/5");
  shown.Setup({});
  // A period without limits has nothing to show, so the whole object is hidden.
  EXPECT_FALSE(object.IsActive());
}

TEST_F(TimePeriodTest, CountsDownToResets) {
  ConfigIntData::GetInstance().SetDataInfo(R"([{"key":"_timeZone","content":9}])");
  struct Case {
    DateTime now;
    EndTimeType kind;
    std::string text;
  };
  // The day changes at midnight in UTC+9, which is 23:00 on the device. At 22:30 that leaves 30
  // minutes, and at 23:00 sharp a whole new day. The week ends on Sunday at 23:00, so Wednesday
  // 20:00 is 4 days and 3 hours before it. The month works alike, also across the end of the year.
  const Case cases[] = {{{2024, 4, 3, 22, 30}, EndTimeType::NextDay, "30m 0s"},
                        {{2024, 4, 3, 22, 59, 15}, EndTimeType::NextDay, "45s"},
                        {{2024, 4, 3, 23}, EndTimeType::NextDay, "1d"},
                        {{2024, 4, 3, 20}, EndTimeType::NextWeek, "4d 3h"},
                        {{2024, 4, 7, 20}, EndTimeType::NextWeek, "3h"},
                        {{2024, 4, 8, 20}, EndTimeType::NextWeek, "6d 3h"},
                        {{2024, 1, 31, 20}, EndTimeType::NextMonth, "3h"},
                        {{2024, 12, 31, 20, 10}, EndTimeType::NextMonth, "2h 50m"}};
  for (const Case& c : cases) {
    SetNow(c.now);
    // Each case gets an object of its own, so no countdown is left over from the one before.
    Object& object = Object::Create("countdown");
    auto& countdown = object.Add<UIReciprocal>();
    countdown.timeLabel = object.Add<Label>();
    countdown.Setup(c.kind);
    EXPECT_EQ(countdown.timeLabel->Text(), c.text) << c.now.ToString();
  }
}

TEST_F(TimePeriodTest, CountsAnewForAnotherKindAndAfterOneReset) {
  ConfigIntData::GetInstance().SetDataInfo(R"([{"key":"_timeZone","content":8}])");
  Object& object = Object::Create("countdown");
  auto& countdown = object.Add<UIReciprocal>();
  countdown.timeLabel = object.Add<Label>();
  EXPECT_FALSE(object.IsActive());
  countdown.Setup(EndTimeType::NextDay);
  // With the setting at 8 the reset falls on the device's own midnight, 4 hours after 20:00.
  EXPECT_EQ(countdown.timeLabel->Text(), "4h");
  countdown.Setup(EndTimeType::NextWeek);
  EXPECT_EQ(countdown.timeLabel->Text(), "4d 4h");

  // One hour past the weekly reset. The clock stands still during the steps, which only let the
  // widget's own timer run until it looks again. It then counts towards Monday the 15th, 6 days
  // and 23 hours away.
  SetNow({2024, 4, 8, 1});
  for (int i = 0; i < 61 * 50; ++i) FrameLoop::Step(Time::kFixedStep);
  EXPECT_EQ(countdown.timeLabel->Text(), "6d 23h");
  // This is past the second reset, and now the countdown hides instead of starting once more.
  SetNow({2024, 4, 15, 1});
  countdown.UpdateUI();
  EXPECT_FALSE(object.IsActive());
}
