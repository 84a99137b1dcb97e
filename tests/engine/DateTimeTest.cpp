/*
 * Checks how dates and spans are read, written, added and moved between UTC and local time. The
 * fixture fixes the clock before each test, since local results depend on its offset, and hands it
 * back to the device afterwards. Two tests put a clock of their own in place of the fixed one: one
 * with a changing offset, one that follows the TZ variable.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>
#include <limits>

#include "engine/values/Clock.h"
#include "engine/values/DateNames.h"
#include "engine/values/DateTime.h"

namespace {
class DateTimeTest : public testing::Test {
 protected:
  // A device nine hours ahead of UTC, on a Wednesday afternoon.
  void SetUp() override { Clock::Fix(DateTime(2024, 2, 28, 6, 5, 4), TimeSpan::FromHours(9)); }
  void TearDown() override { Clock::Use({}); }
};

std::string Read(std::string_view text) {
  auto date = DateTime::Parse(text);
  // The F digits drop trailing zeros but leave the point, which is why whole seconds end in "." in
  // the results below.
  return date ? date->ToString("yyyy-MM-dd HH:mm:ss.FFFFFFF") : "none";
}

// A date with an offset is turned into the device's time: 0:00+08:00 is 16:00 UTC the day before,
// so 01:00 at +9. The limit applies to the outcome and not to the UTC step between: 0001/1/1
// 00:30+09:00 passes through a moment before the calendar and still comes out as 00:30. Digits
// after the seventh are cut off, not rounded.
TEST_F(DateTimeTest, ReadsDatesAsTheyAreWritten) {
  struct {
    const char* text;
    const char* result;
  } cases[] = {
      {"2021/12/1 0:00+08:00", "2021-12-01 01:00:00."},
      {"2021/12/1 0:00", "2021-12-01 00:00:00."},
      {"2021/12/01", "2021-12-01 00:00:00."},
      {"2021-12-01T10:20:30.125Z", "2021-12-01 19:20:30.125"},
      {"2021-12-01T10:20:30.1234567891-0330", "2021-12-01 22:50:30.1234567"},
      {" 12/31/2021 11:59:59 PM ", "2021-12-31 23:59:59."},
      {"12/31/2021 12:01 AM", "2021-12-31 00:01:00."},
      {"2024/2/29 23:59:59 +9", "2024-02-29 23:59:59."},
      // The first and the last hours stay within the calendar whatever the offset.
      {"0001/1/1 00:30+14:00", "0001-01-01 00:00:00."},
      {"0001/1/1 00:30+09:00", "0001-01-01 00:30:00."},
      {"9999-12-31 23:59:59-14:00", "9999-12-31 23:59:59.9999999"},
      {"", "none"},
      {"soon", "none"},
      {"2023/2/29", "none"},
      {"2023/13/1", "none"},
      {"2023/1/1 24:00", "none"},
      {"2023/1/1 10", "none"},
      {"2023/1/1 10:00+15:00", "none"},
      {"2023/1/1 10:00 or so", "none"},
      {"2023/1-1", "none"},
      {"99999999999/1/1", "none"},
  };
  for (auto& [text, result] : cases) EXPECT_EQ(Read(text), result) << text;
}

TEST_F(DateTimeTest, ReadsByAnExactPattern) {
  EXPECT_EQ(DateTime::ParseExact("03/04/2024", "dd/MM/yyyy"), DateTime(2024, 4, 3));
  EXPECT_EQ(DateTime::ParseExact("3/14/2024", "M/d/yyyy"), DateTime(2024, 3, 14));
  EXPECT_EQ(DateTime::ParseExact("3/4/2024", "dd/MM/yyyy"), std::nullopt);
  EXPECT_EQ(DateTime::ParseExact("24/3/4", "yyyy/M/d"), std::nullopt);
  EXPECT_EQ(DateTime::ParseExact("2024-03-04 ", "yyyy-MM-dd"), std::nullopt);
}

TEST_F(DateTimeTest, WritesByPattern) {
  // A tick is 100 nanoseconds, so 1'230'000 of them are 0.123 seconds and "ffff" writes 1230.
  DateTime date = DateTime(2024, 3, 5, 14, 7, 9) + TimeSpan{1'230'000};
  struct {
    const char* pattern;
    const char* result;
  } cases[] = {
      {"yyyy/MM/dd HH:mm:ss", "2024/03/05 14:07:09"},
      {"yyyy/M/d HH:mmzzz", "2024/3/5 14:07+09:00"},
      {"yyMMddHHmmss", "240305140709"},
      {"M/y HH:mm:ss", "3/24 14:07:09"},
      {"ffff", "1230"},
      {"ddd, d MMMM h:mm tt", "Tue, 5 March 2:07 PM"},
      {"HH'h'mm\\m", "14h07m"},
      {"yyyy年M月d日", "2024年3月5日"},
      {"%d", "5"},
      {"d", "03/05/2024"},
      {"", "03/05/2024 14:07:09"},
      {"'open", "open"},
  };
  for (auto& [pattern, result] : cases) EXPECT_EQ(date.ToString(pattern), result) << pattern;
  EXPECT_EQ(date.ToString("M/d ddd tt", DateNames::TraditionalChinese()), "3/5 週二 下午");
}

TEST_F(DateTimeTest, SumsStayWithinTheCalendar) {
  TimeSpan longest{std::numeric_limits<int64_t>::max()};
  EXPECT_EQ(DateTime::MaxValue + TimeSpan::FromDays(1), DateTime::MaxValue);
  EXPECT_EQ(DateTime(2024, 1, 1) + longest, DateTime::MaxValue);
  EXPECT_EQ(DateTime(2024, 1, 1) - longest, DateTime::MinValue);
  EXPECT_EQ(DateTime::MaxValue.ToString("yyyy-MM-dd HH:mm:ss.fffffff"),
            "9999-12-31 23:59:59.9999999");
  EXPECT_EQ(DateTime(2024, 1, 31).AddMonths(1), DateTime(2024, 2, 29));
  EXPECT_EQ(DateTime(2023, 12, 15, 8).AddMonths(1), DateTime(2024, 1, 15, 8));
  EXPECT_EQ(DateTime(9999, 12, 1).AddMonths(1), DateTime::MaxValue);
  // Each part is brought into its own range instead of carrying over: day 31 becomes 28 and hour
  // 25 becomes 23.
  EXPECT_EQ(DateTime(2023, 2, 31, 25), DateTime(2023, 2, 28, 23));
  EXPECT_EQ(TimeSpan::FromSeconds(1e300), longest);
}

TEST_F(DateTimeTest, KnowsTheDaysOfTheWeek) {
  EXPECT_EQ(DateTime::MinValue.DayOfWeek(), 1);
  EXPECT_EQ(DateTime(2024, 4, 28, 23, 59).DayOfWeek(), 0);
  EXPECT_EQ(DateTime(2024, 5, 4).DayOfWeek(), 6);
}

TEST_F(DateTimeTest, FollowsTheClockAndItsZone) {
  EXPECT_EQ(Clock::Now(), DateTime(2024, 2, 28, 15, 5, 4));
  EXPECT_EQ(Clock::ToUtc(Clock::Now()), Clock::UtcNow());
  EXPECT_EQ(Clock::UtcNow().UnixMilliseconds(), 1709100304000);
  EXPECT_EQ(DateTime::FromUnixMilliseconds(1709100304000), Clock::UtcNow());
}

TEST_F(DateTimeTest, KeepsSummerTime) {
  // Two hours ahead from the end of March on, one hour before.
  DateTime change(2024, 3, 31, 1);
  // The clock keeps this function until TearDown, when the test's variables are gone, so change is
  // captured by value.
  Clock::Use(
      {.offset = [change](DateTime utc) { return TimeSpan::FromHours(utc < change ? 1 : 2); }});
  for (DateTime utc :
       {change - TimeSpan::FromMinutes(1), change, change + TimeSpan::FromHours(3)}) {
    // 00:59 UTC is 01:59 local. Looking up the offset as if 01:59 were UTC would find two hours
    // and return 23:59, an hour off, so ToUtc has to settle on the offset that held at that
    // moment.
    EXPECT_EQ(Clock::ToUtc(Clock::ToLocal(utc)), utc) << utc.ToString();
  }
}

TEST_F(DateTimeTest, TakesTheZoneOfTheDevice) {
  const char* zone = std::getenv("TZ");
  // Copied because setenv may invalidate what getenv returned; afterwards zone only tells whether
  // TZ was set.
  std::string before = zone ? zone : "";
  // POSIX counts offsets west of Greenwich, so -5:30 means 330 minutes ahead of UTC.
  setenv("TZ", "TEST-5:30", 1);
  tzset();
  Clock::Use({});
  EXPECT_EQ(Clock::Offset(DateTime(2024, 1, 1)), TimeSpan::FromMinutes(330));
  EXPECT_GT(Clock::UtcNow(), DateTime(2024, 1, 1));
  zone ? setenv("TZ", before.c_str(), 1) : unsetenv("TZ");
  tzset();
}

TEST_F(DateTimeTest, SpansReadLikeAClock) {
  TimeSpan span = TimeSpan::FromHours(26) + TimeSpan::FromSeconds(185.5);
  EXPECT_EQ(span.Days(), 1);
  EXPECT_EQ(span.Hours(), 2);
  EXPECT_EQ(span.ToString("mm':'ss"), "03:05");
  EXPECT_EQ(span.ToString(), "1.02:03:05.5000000");
  EXPECT_EQ((-TimeSpan::FromSeconds(5)).ToString(), "-00:00:05");
  // A custom pattern writes no sign, unlike the default form above.
  EXPECT_EQ((-TimeSpan::FromSeconds(65)).ToString("mm':'ss"), "01:05");
  EXPECT_DOUBLE_EQ(span.TotalMinutes(), 26 * 60 + 185.5 / 60);
}
}  // namespace
