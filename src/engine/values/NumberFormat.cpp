/*
 * Writes whole and real numbers as text by a pattern. Nearly every path first turns the number
 * into a Decimal, a string of digits with the place of its point, so that rounding and scaling are
 * done on decimal digits alike for all types. An empty pattern gives the general form, a letter
 * with up to two digits a standard form, and anything else is read as a custom pattern with
 * sections. Hexadecimal needs the bits and branches off before the conversion; NaN and the
 * infinities have no digits and are answered before it too.
 */
#include "engine/values/NumberFormat.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <optional>
#include <utility>
#include <vector>

namespace {
// A number as people write it: 0.DIGITS times ten to the power of `point`. Zero has no digits.
struct Decimal {
  bool negative = false;
  // No zeros at either end: 12.5 is "125" with point 2, 0.05 is "5" with point -1.
  std::string digits;
  int point = 0;

  bool Zero() const { return digits.empty(); }
  int Decimals() const { return std::max(0, static_cast<int>(digits.size()) - point); }

  void Trim() {
    // With nothing but zeros the search gives npos, and npos + 1 is 0, so the digits become empty.
    digits.resize(digits.find_last_not_of('0') + 1);
    if (digits.empty()) point = 0;
  }

  // Rounds half away from zero, looking only at the first digit dropped. 2.345 to two decimals
  // keeps 1 + 2 = 3 digits, sees the '5' and gives 2.35. A negative `decimals` rounds before the
  // point, and a negative `keep` means the value is below half a unit and becomes zero.
  void RoundTo(int decimals) {
    int keep = point + decimals;
    if (keep >= static_cast<int>(digits.size())) return;
    bool up = keep >= 0 && digits[keep] >= '5';
    digits.resize(std::max(keep, 0));
    if (up) RaiseLast();
    Trim();
  }

  // Adds one to the last digit that was kept.
  void RaiseLast() {
    while (!digits.empty() && digits.back() == '9') digits.pop_back();
    if (!digits.empty()) {
      ++digits.back();
      return;
    }
    // Every kept digit was a nine, or none was kept. 9.99 to one decimal becomes "1" with point 2,
    // which is 10; 0.7 to none becomes 1. Nines removed on the way need no zeros in their place,
    // as `point` holds the size.
    digits = "1";
    ++point;
  }

  // Empty for values below one; callers add the "0" where they want it. "12" with point 4 gets its
  // zeros back as "1200".
  std::string Whole() const {
    std::string text = digits.substr(0, std::clamp(point, 0, static_cast<int>(digits.size())));
    if (point > static_cast<int>(text.size())) text.append(point - text.size(), '0');
    return text;
  }

  // A negative point stands for zeros after the decimal point: "5" with point -1 gives "05".
  std::string Fraction() const {
    if (point >= static_cast<int>(digits.size())) return {};
    if (point >= 0) return digits.substr(point);
    return std::string(-point, '0') + digits;
  }
};

Decimal ToDecimal(WholeNumber value) {
  Decimal decimal{.negative = value.negative};
  if (value.magnitude == 0) return decimal;
  decimal.digits = std::to_string(value.magnitude);
  decimal.point = static_cast<int>(decimal.digits.size());
  decimal.Trim();
  return decimal;
}

template <class Real>
Decimal ToDecimal(Real value) {
  Decimal decimal{.negative = std::signbit(value)};
  // Zero must leave here, since its text would add a digit "0" and Zero() tests for no digits.
  if (value == 0) return decimal;
  char text[64];
  // Without a precision this is the shortest text that reads back as the same value, so 2.675
  // rounds as the digits 2675 and not as its slightly smaller binary value.
  char* end =
      std::to_chars(text, text + sizeof text, std::abs(value), std::chars_format::scientific).ptr;
  char* exponent = std::find(text, end, 'e');
  for (char* c = text; c != exponent; ++c) {
    if (*c != '.') decimal.digits += *c;
  }
  // from_chars accepts a minus but no plus, so the plus is stepped over.
  char* number = exponent[1] == '+' ? exponent + 2 : exponent + 1;
  std::from_chars(number, end, decimal.point);
  // The scientific form has one digit before its point, Decimal has none: 1.25e+01 becomes "125"
  // with point 2.
  ++decimal.point;
  return decimal;
}

// Negative zero gets no minus, nor does a value that rounding brought to zero, provided this is
// asked after rounding.
std::string Sign(const Decimal& value) { return value.negative && !value.Zero() ? "-" : ""; }

std::string Exponent(const Decimal& value, int digits) {
  int power = value.Zero() ? 0 : value.point - 1;
  std::string text = std::to_string(std::abs(power));
  if (std::cmp_less(text.size(), digits)) text.insert(0, digits - text.size(), '0');
  return (power < 0 ? "E-" : "E+") + text;
}

std::string Scientific(Decimal value, int decimals, int exponentDigits) {
  // Keeps `decimals` + 1 digits whatever the size: 1234 with two decimals rounds to -1 decimals
  // and gives 1.23. The exponent is taken afterwards, because rounding may raise it, as from 9.99
  // to 1.0E+001.
  value.RoundTo(decimals - value.point + 1);
  std::string fraction = value.Zero() ? "" : value.digits.substr(1);
  if (std::cmp_less(fraction.size(), decimals)) fraction.append(decimals - fraction.size(), '0');
  std::string text = Sign(value) + (value.Zero() ? '0' : value.digits[0]);
  if (!fraction.empty()) text += "." + fraction;
  return text + Exponent(value, exponentDigits);
}

std::string Grouped(std::string whole) {
  // Works from the right, so that an inserted comma does not shift the places still to come, and
  // stops before 0 to avoid a leading one.
  for (int at = static_cast<int>(whole.size()) - 3; at > 0; at -= 3) whole.insert(at, ",");
  return whole;
}

std::string Fixed(Decimal value, int decimals, bool grouped = false) {
  value.RoundTo(decimals);
  std::string whole = value.Whole(), fraction = value.Fraction();
  if (whole.empty()) whole = "0";
  // After rounding the fraction is never longer than this, so resizing only adds zeros.
  fraction.resize(decimals, '0');
  std::string text = Sign(value) + (grouped ? Grouped(whole) : whole);
  return fraction.empty() ? text : text + "." + fraction;
}

// Beyond these sizes a real reads better with a power of ten.
std::string General(const Decimal& value, bool whole) {
  // 0.0001 has point -3 and stays plain, 0.00001 has -4 and becomes 1E-05; a real 1E+15 has point
  // 16. Whole numbers are written out at any size.
  bool plain = whole || value.Zero() || (value.point > -4 && value.point <= 15);
  if (plain) return Fixed(value, value.Decimals());
  return Scientific(value, static_cast<int>(value.digits.size()) - 1, 2);
}

std::string Hexadecimal(WholeNumber value, int digits, bool upper) {
  // Negative values appear in two's complement, cut to the width of their type: -1 in 32 bits
  // gives FFFFFFFF. A shift by 64 would be undefined, hence the test below.
  uint64_t bits = value.negative ? 0 - value.magnitude : value.magnitude;
  if (value.bits < 64) bits &= (uint64_t{1} << value.bits) - 1;
  const char* alphabet = upper ? "0123456789ABCDEF" : "0123456789abcdef";
  std::string text;
  for (; bits != 0; bits >>= 4) text.insert(text.begin(), alphabet[bits & 15]);
  // At least one digit, since the loop above writes nothing for zero.
  if (std::cmp_less(text.size(), std::max(digits, 1))) {
    text.insert(0, std::max(digits, 1) - text.size(), '0');
  }
  return text;
}

// The sign does not count towards the digits: -5 with three gives -005.
std::string Padded(Decimal value, int digits) {
  value.RoundTo(0);
  std::string whole = value.Whole();
  digits = std::max(digits, 1);
  if (std::cmp_less(whole.size(), digits)) whole.insert(0, digits - whole.size(), '0');
  return Sign(value) + whole;
}

// A letter and at most two digits, as "N0".
struct Standard {
  char letter;
  int digits;  // -1: not given
};

std::optional<Standard> ReadStandard(std::string_view pattern) {
  if (pattern.empty() || pattern.size() > 3 ||
      !std::isalpha(static_cast<unsigned char>(pattern[0])))
    return {};
  Standard standard{pattern[0], -1};
  const char* end = pattern.data() + pattern.size();
  // Anything but digits after the letter makes this a custom pattern instead.
  if (pattern.size() > 1 && std::from_chars(pattern.data() + 1, end, standard.digits).ptr != end) {
    return {};
  }
  return standard;
}

std::string ByStandard(Decimal value, Standard standard, bool whole) {
  int digits = standard.digits;
  int decimals = digits < 0 ? 2 : digits;
  switch (standard.letter) {
    case 'D':
    case 'd':
      return Padded(value, digits);
    case 'F':
    case 'f':
      return Fixed(value, decimals);
    case 'N':
    case 'n':
      return Fixed(value, decimals, true);
    case 'P':
    case 'p':
      // Moving the point by two multiplies by a hundred without touching the digits: 0.125 becomes
      // 12.50 %. Zero keeps point 0.
      if (!value.Zero()) value.point += 2;
      return Fixed(value, decimals, true) + " %";
    case 'E':
    case 'e':
      return Scientific(value, digits < 0 ? 6 : digits, 3);
    case 'G':
    case 'g':
      // Here the digits count from the first significant one: 1234.5 with three is rounded to -1
      // decimals and gives 1230.
      if (digits > 0) value.RoundTo(digits - value.point);
      return General(value, whole);
    default:
      return General(value, whole);
  }
}

// One character of a pattern, with those that stand for themselves marked.
struct PatternSign {
  char c;
  bool literal;
};

// Takes a pattern apart at its semicolons: for positive numbers, negative ones and zero.
std::vector<std::vector<PatternSign>> ReadSections(std::string_view pattern) {
  // Starts with one section, so the first exists even if nothing is added to it.
  std::vector<std::vector<PatternSign>> sections(1);
  char quote = 0;
  for (size_t i = 0; i < pattern.size(); ++i) {
    char c = pattern[i];
    // Inside quotes only the same quote has a meaning; semicolons, backslashes and the other quote
    // are literal.
    if (quote) {
      if (c == quote) {
        quote = 0;
      } else {
        sections.back().push_back({c, true});
      }
    } else if (c == '\'' || c == '"') {
      quote = c;
    } else if (c == '\\' && i + 1 < pattern.size()) {
      sections.back().push_back({pattern[++i], true});
    } else if (c == ';') {
      sections.emplace_back();
    } else {
      sections.back().push_back({c, std::string_view("0#.,%").find(c) == std::string_view::npos});
    }
  }
  return sections;
}

// Where a section puts its digits.
struct Layout {
  int wholePlaces = 0, decimalPlaces = 0;
  int firstZero = -1;  // among the whole places; digits are written from here on in any case
  int lastZero = -1;   // among the decimal places; digits are written up to here in any case
  int percents = 0, thousands = 0;
  bool grouped = false;
};

// Counts places before anything is written, as the writer must know how many whole places follow.
// "#,##0.00" gives four whole places, grouped, `firstZero` 3, two decimal places and `lastZero` 1.
Layout Measure(const std::vector<PatternSign>& section) {
  Layout layout;
  bool fraction = false;
  int commas = 0;
  for (auto [c, literal] : section) {
    if (literal) continue;
    if (c == '%') ++layout.percents;
    if (c == '.') fraction = true;
    if (c == ',' && !fraction && layout.wholePlaces > 0) ++commas;
    if (c != '0' && c != '#') continue;
    if (fraction) {
      if (c == '0') layout.lastZero = layout.decimalPlaces;
      ++layout.decimalPlaces;
      continue;
    }
    // Commas between digits group them; those after the last one divide by a thousand each.
    if (commas > 0) layout.grouped = true;
    commas = 0;
    if (c == '0' && layout.firstZero < 0) layout.firstZero = layout.wholePlaces;
    ++layout.wholePlaces;
  }
  // Commas still pending had no whole place after them: "0,," divides by a million.
  layout.thousands = commas;
  return layout;
}

void Scale(Decimal& value, const Layout& layout) {
  // Scaling comes before rounding, so that the places of the pattern apply to the number shown.
  if (!value.Zero()) value.point += 2 * layout.percents - 3 * layout.thousands;
  value.RoundTo(layout.decimalPlaces);
}

// Writes the digits of the whole part into their places, from the left.
class WholeWriter {
 public:
  // Holds a reference to the layout, which must outlive the writer.
  WholeWriter(std::string whole, const Layout& layout)
      : whole_(std::move(whole)), layout_(layout) {}

  void WritePlace(std::string& text) {
    int fromRight = layout_.wholePlaces - 1 - place_;
    int size = static_cast<int>(whole_.size());
    // The first place also takes the digits that have no place of their own: 12345 in "000" writes
    // 1 and 2 here, then 3, so no digit is lost.
    if (place_ == 0) {
      for (int i = size - 1; i > fromRight; --i) WriteDigit(text, i);
    }
    // 7 in "#00" skips the first place, writes 0 in the second as forced and 7 in the third.
    bool forced = layout_.firstZero >= 0 && place_ >= layout_.firstZero;
    if (fromRight < size || forced) WriteDigit(text, fromRight);
    ++place_;
  }

 private:
  void WriteDigit(std::string& text, int fromRight) {
    int size = static_cast<int>(whole_.size());
    text += fromRight < size ? whole_[size - 1 - fromRight] : '0';
    if (layout_.grouped && fromRight > 0 && fromRight % 3 == 0) text += ',';
  }

  std::string whole_;
  const Layout& layout_;
  int place_ = 0;
};

std::string BySection(const Decimal& value, const std::vector<PatternSign>& section,
                      const Layout& layout) {
  WholeWriter whole(value.Whole(), layout);
  std::string fraction = value.Fraction();
  // Zeros are added only up to the last '0' of the pattern. Places with '#' beyond it stay empty
  // when the digits run out, so 1.5 in "0.0##" is 1.5.
  if (std::cmp_less(fraction.size(), layout.lastZero + 1))
    fraction.resize(layout.lastZero + 1, '0');

  std::string text;
  bool afterPoint = false;
  size_t decimal = 0;
  for (auto [c, literal] : section) {
    if (literal || c == '%') {
      text += c;
    } else if (c == '.') {
      // With no fraction left to show the point is dropped too: 2 in "0.##" is "2".
      if (!afterPoint && !fraction.empty()) {
        // A pattern without a place before the point still shows what stands there.
        if (layout.wholePlaces == 0) text += value.Whole();
        text += '.';
      }
      afterPoint = true;
    } else if (c != ',' && !afterPoint) {
      whole.WritePlace(text);
    } else if (c != ',' && decimal < fraction.size()) {
      text += fraction[decimal++];
    }
  }
  return text;
}

std::string ByPattern(const Decimal& number, std::string_view pattern) {
  auto sections = ReadSections(pattern);
  // An empty second section counts as absent, and negative numbers then use the first one with a
  // minus.
  bool ownNegative = sections.size() > 1 && !sections[1].empty();
  size_t chosen = number.negative && !number.Zero() && ownNegative ? 1 : 0;
  if (number.Zero() && sections.size() > 2) chosen = 2;

  Layout layout = Measure(sections[chosen]);
  Decimal value = number;
  Scale(value, layout);
  // What rounds to nothing is written as zero, without a sign.
  if (value.Zero() && !number.Zero()) return ByPattern({}, pattern);
  // The second section brings its own sign: -5 in "0;(0)" gives (5).
  std::string sign = chosen == 0 ? Sign(value) : "";
  return sign + BySection(value, sections[chosen], layout);
}

std::string Write(const Decimal& value, std::string_view pattern, bool whole) {
  if (pattern.empty()) return General(value, whole);
  if (auto standard = ReadStandard(pattern)) return ByStandard(value, *standard, whole);
  return ByPattern(value, pattern);
}

template <class Real>
std::string WriteReal(Real value, std::string_view pattern) {
  // These must not reach ToDecimal, which relies on an exponent in the text.
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
  return Write(ToDecimal(value), pattern, false);
}
}  // namespace

std::string FormatNumber(WholeNumber value, std::string_view pattern) {
  auto standard = ReadStandard(pattern);
  if (standard && (standard->letter == 'X' || standard->letter == 'x')) {
    return Hexadecimal(value, standard->digits, standard->letter == 'X');
  }
  return Write(ToDecimal(value), pattern, true);
}

std::string FormatNumber(double value, std::string_view pattern) {
  return WriteReal(value, pattern);
}

// Stays a float up to the digits: widened to double, 0.1f would come out as 0.10000000149011612.
std::string FormatNumber(float value, std::string_view pattern) {
  return WriteReal(value, pattern);
}
