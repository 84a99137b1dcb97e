#include "engine/values/DateTime.h"

#include <algorithm>
#include <chrono>

#include "engine/values/Clock.h"
#include "engine/values/DateNames.h"
#include "engine/values/TimePattern.h"

namespace {
constexpr int64_t kDaysTo1970 = 719162;
constexpr TimeSpan kWidestOffset{14 * TimeSpan::kPerHour};

std::chrono::year_month_day Calendar(int64_t ticks) {
  std::chrono::days days{ticks / TimeSpan::kPerDay - kDaysTo1970};
  return std::chrono::sys_days(days);
}

int64_t DayNumber(int year, int month, int day) {
  std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month),
                                   std::chrono::day(day)};
  return std::chrono::sys_days(date).time_since_epoch().count() + kDaysTo1970;
}

// What a text says: the parts of a date, as read and not yet known to make sense.
struct Parts {
  int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0;
  int64_t fraction = 0;
  std::optional<TimeSpan> offset;

  bool Valid() const {
    return year >= 1 && year <= 9999 && month >= 1 && month <= 12 && day >= 1 &&
           day <= DateTime::DaysInMonth(year, month) && hour < 24 && minute < 60 && second < 60 &&
           (!offset || (*offset <= kWidestOffset && -*offset <= kWidestOffset));
  }

  std::optional<DateTime> Value() const {
    if (!Valid()) return {};
    int64_t ticks = DayNumber(year, month, day) * TimeSpan::kPerDay + hour * TimeSpan::kPerHour +
                    minute * TimeSpan::kPerMinute + second * TimeSpan::kPerSecond + fraction;
    if (!offset) return DateTime(ticks);
    // Summed up before it is held to the calendar, so that the very first and last hours survive.
    int64_t utc = ticks - offset->ticks;
    return DateTime(utc + Clock::Offset(DateTime(utc)).ticks);
  }
};

// Reads a text from its front; each reader takes nothing when it fails.
class Scanner {
 public:
  explicit Scanner(std::string_view text) : rest_(text) {}

  bool AtEnd() const { return rest_.empty(); }

  bool Take(std::string_view text) {
    if (!rest_.starts_with(text)) return false;
    rest_.remove_prefix(text.size());
    return true;
  }

  char TakeOneOf(std::string_view characters) {
    if (rest_.empty() || characters.find(rest_.front()) == std::string_view::npos) return 0;
    char taken = rest_.front();
    rest_.remove_prefix(1);
    return taken;
  }

  void SkipSpaces() {
    while (TakeOneOf(" ")) {
    }
  }

  // The number of digits read, 0 when there are fewer than `least`.
  int Number(int& value, int least, int most) {
    int digits = 0, number = 0;
    for (; digits < most && digits < static_cast<int>(rest_.size()); ++digits) {
      char c = rest_[digits];
      if (c < '0' || c > '9') break;
      number = number * 10 + (c - '0');
    }
    if (digits < least) return 0;
    rest_.remove_prefix(digits);
    value = number;
    return digits;
  }

  bool Fraction(int64_t& ticks) {
    int value = 0;
    int digits = Number(value, 1, 7);
    if (digits == 0) return false;
    ticks = value;
    for (; digits < 7; ++digits) ticks *= 10;
    // Finer than a tick: read over.
    while (TakeOneOf("0123456789")) {
    }
    return true;
  }

  // "+08:00", "+0800", "+8" or "Z".
  bool Offset(std::optional<TimeSpan>& offset) {
    if (TakeOneOf("Zz")) {
      offset = TimeSpan{};
      return true;
    }
    char sign = TakeOneOf("+-");
    int hours = 0, minutes = 0;
    if (!sign || !Number(hours, 1, 2)) return false;
    bool colon = Take(":");
    if (!Number(minutes, 2, 2) && colon) return false;
    if (minutes > 59) return false;
    TimeSpan span{hours * TimeSpan::kPerHour + minutes * TimeSpan::kPerMinute};
    offset = sign == '-' ? -span : span;
    return true;
  }

 private:
  std::string_view rest_;
};

bool ReadDate(Scanner& scanner, Parts& parts) {
  int numbers[3], digits[3];
  digits[0] = scanner.Number(numbers[0], 1, 4);
  char separator = scanner.TakeOneOf("/-.");
  if (!digits[0] || !separator) return false;
  digits[1] = scanner.Number(numbers[1], 1, 2);
  if (!digits[1] || !scanner.TakeOneOf({&separator, 1})) return false;
  digits[2] = scanner.Number(numbers[2], 1, 4);
  if (digits[0] == 4 && digits[2] >= 1 && digits[2] <= 2) {
    parts.year = numbers[0], parts.month = numbers[1], parts.day = numbers[2];
    return true;
  }
  parts.month = numbers[0], parts.day = numbers[1], parts.year = numbers[2];
  return digits[0] <= 2 && digits[2] == 4;
}

bool ReadTime(Scanner& scanner, Parts& parts) {
  if (!scanner.Number(parts.hour, 1, 2) || !scanner.Take(":")) return false;
  if (!scanner.Number(parts.minute, 1, 2)) return false;
  if (scanner.Take(":")) {
    if (!scanner.Number(parts.second, 1, 2)) return false;
    if (scanner.TakeOneOf(".") && !scanner.Fraction(parts.fraction)) return false;
  }
  scanner.SkipSpaces();
  bool morning = scanner.Take("AM"), afternoon = !morning && scanner.Take("PM");
  if (!morning && !afternoon) return true;
  if (parts.hour < 1 || parts.hour > 12) return false;
  parts.hour = parts.hour % 12 + (afternoon ? 12 : 0);
  return true;
}

std::string_view StandardPattern(char name) {
  switch (name) {
    case 'd':
      return "MM/dd/yyyy";
    case 'D':
      return "dddd, dd MMMM yyyy";
    case 'f':
      return "dddd, dd MMMM yyyy HH:mm";
    case 'F':
      return "dddd, dd MMMM yyyy HH:mm:ss";
    case 'g':
      return "MM/dd/yyyy HH:mm";
    case 'm':
    case 'M':
      return "MMMM dd";
    case 'o':
    case 'O':
      return "yyyy-MM-dd'T'HH:mm:ss.fffffffzzz";
    case 's':
      return "yyyy-MM-dd'T'HH:mm:ss";
    case 't':
      return "HH:mm";
    case 'T':
      return "HH:mm:ss";
    case 'y':
    case 'Y':
      return "yyyy MMMM";
    default:
      return "MM/dd/yyyy HH:mm:ss";
  }
}

void AppendOffset(std::string& text, TimeSpan offset, int count) {
  text += offset.ticks < 0 ? '-' : '+';
  AppendPadded(text, std::abs(offset.Hours()), std::min(count, 2));
  if (count > 2) text += offset.ToString(":mm");
}
}  // namespace

constinit const DateTime DateTime::MinValue;
constinit const DateTime DateTime::MaxValue{kLastTick};

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second,
                   int millisecond) {
  year = std::clamp(year, 1, 9999);
  month = std::clamp(month, 1, 12);
  day = std::clamp(day, 1, DaysInMonth(year, month));
  ticks_ = DayNumber(year, month, day) * TimeSpan::kPerDay +
           std::clamp(hour, 0, 23) * TimeSpan::kPerHour +
           std::clamp(minute, 0, 59) * TimeSpan::kPerMinute +
           std::clamp(second, 0, 59) * TimeSpan::kPerSecond +
           std::clamp(millisecond, 0, 999) * TimeSpan::kPerMillisecond;
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
  Scanner scanner(text);
  Parts parts;
  scanner.SkipSpaces();
  if (!ReadDate(scanner, parts)) return {};
  bool marked = scanner.TakeOneOf("T");
  scanner.SkipSpaces();
  if (scanner.AtEnd() && !marked) return parts.Value();
  if (!ReadTime(scanner, parts)) return {};
  scanner.SkipSpaces();
  if (!scanner.AtEnd() && !scanner.Offset(parts.offset)) return {};
  scanner.SkipSpaces();
  return scanner.AtEnd() ? parts.Value() : std::nullopt;
}

std::optional<DateTime> DateTime::ParseExact(std::string_view text, std::string_view pattern) {
  Scanner scanner(text);
  Parts parts;
  while (!pattern.empty()) {
    PatternPiece piece = NextPiece(pattern, "yMdHmsfz");
    int least = std::min(piece.count, 2);
    bool read = false;
    switch (piece.letter) {
      case 'y':
        read = scanner.Number(parts.year, piece.count, piece.count);
        break;
      case 'M':
        read = scanner.Number(parts.month, least, 2);
        break;
      case 'd':
        read = scanner.Number(parts.day, least, 2);
        break;
      case 'H':
        read = scanner.Number(parts.hour, least, 2);
        break;
      case 'm':
        read = scanner.Number(parts.minute, least, 2);
        break;
      case 's':
        read = scanner.Number(parts.second, least, 2);
        break;
      case 'f':
        read = scanner.Fraction(parts.fraction);
        break;
      case 'z':
        read = scanner.Offset(parts.offset);
        break;
      default:
        read = scanner.Take(piece.text);
    }
    if (!read) return {};
  }
  return scanner.AtEnd() ? parts.Value() : std::nullopt;
}

DateTime DateTime::FromUnixMilliseconds(int64_t milliseconds) {
  constexpr int64_t kLastMillisecond = kLastTick / TimeSpan::kPerMillisecond;
  int64_t held = std::clamp(milliseconds, -kLastMillisecond, kLastMillisecond);
  return DateTime(kDaysTo1970 * TimeSpan::kPerDay + held * TimeSpan::kPerMillisecond);
}

int64_t DateTime::UnixMilliseconds() const {
  return ticks_ / TimeSpan::kPerMillisecond -
         kDaysTo1970 * (TimeSpan::kPerDay / TimeSpan::kPerMillisecond);
}

int DateTime::Year() const { return static_cast<int>(Calendar(ticks_).year()); }
int DateTime::Month() const { return static_cast<int>(unsigned(Calendar(ticks_).month())); }
int DateTime::Day() const { return static_cast<int>(unsigned(Calendar(ticks_).day())); }

DateTime DateTime::AddMonths(int months) const {
  int64_t month = int64_t{Year()} * 12 + Month() - 1 + months;
  if (month < 12) return MinValue;
  if (month >= 120000) return MaxValue;
  int year = static_cast<int>(month / 12), monthOfYear = static_cast<int>(month % 12) + 1;
  return DateTime(year, monthOfYear, Day()) + TimeOfDay();
}

int DateTime::DaysInMonth(int year, int month) {
  std::chrono::year_month_day_last last{std::chrono::year(year),
                                        std::chrono::month_day_last{std::chrono::month(month)}};
  return static_cast<int>(unsigned(last.day()));
}

DateTime operator+(DateTime date, TimeSpan span) {
  return DateTime((TimeSpan{date.ticks_} + span).ticks);
}

DateTime operator-(DateTime date, TimeSpan span) {
  return DateTime((TimeSpan{date.ticks_} - span).ticks);
}

std::string DateTime::ToString(std::string_view pattern) const {
  return ToString(pattern, DateNames::English());
}

std::string DateTime::ToString(std::string_view pattern, const DateNames& names) const {
  if (pattern.size() <= 1) pattern = StandardPattern(pattern.empty() ? 'G' : pattern[0]);
  auto calendar = Calendar(ticks_);
  int year = static_cast<int>(calendar.year());
  int month = static_cast<int>(unsigned(calendar.month()));
  int day = static_cast<int>(unsigned(calendar.day()));
  int hour = Hour();

  std::string text;
  while (!pattern.empty()) {
    PatternPiece piece = NextPiece(pattern, "yMdhHmsfFtz");
    switch (piece.letter) {
      case 'y':
        AppendPadded(text, piece.count > 2 ? year : year % 100, piece.count);
        break;
      case 'M':
        if (piece.count < 3) AppendPadded(text, month, piece.count);
        if (piece.count == 3) text += names.shortMonths[month - 1];
        if (piece.count > 3) text += names.months[month - 1];
        break;
      case 'd':
        if (piece.count < 3) AppendPadded(text, day, piece.count);
        if (piece.count == 3) text += names.shortDays[DayOfWeek()];
        if (piece.count > 3) text += names.days[DayOfWeek()];
        break;
      case 'H':
        AppendPadded(text, hour, piece.count);
        break;
      case 'h':
        AppendPadded(text, (hour + 11) % 12 + 1, piece.count);
        break;
      case 'm':
        AppendPadded(text, Minute(), piece.count);
        break;
      case 's':
        AppendPadded(text, Second(), piece.count);
        break;
      case 'f':
        AppendFraction(text, ticks_, piece.count, false);
        break;
      case 'F':
        AppendFraction(text, ticks_, piece.count, true);
        break;
      case 't':
        text += hour < 12 ? names.morning : names.afternoon;
        break;
      case 'z':
        AppendOffset(text, Clock::Offset(Clock::ToUtc(*this)), piece.count);
        break;
      default:
        text += piece.text;
    }
  }
  return text;
}
