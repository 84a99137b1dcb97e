/*
 * Pins down what Format writes for numbers, dates and text in patterns of the .NET kind, and how
 * the UTF-8 and rounding helpers treat odd input. The two ways of rounding differ on purpose of
 * the checks: Format sends halves away from zero, so 0.125 becomes 0.13, while RoundHalfEven makes
 * it 0.12.
 */
#include <gtest/gtest.h>

#include <limits>

#include "engine/values/DateNames.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "engine/values/Utf8.h"

namespace {
TEST(TextFormat, WritesNumbersByPattern) {
  // Some rows are less plain than others. 2.675 must give 2.68 although the nearest double lies
  // just below it. -0.001 rounds to zero and so loses its sign. In "{0:0,}K" the trailing comma
  // divides by a thousand, and 1234.567 becomes 1235.
  struct {
    FormatValue value;
    // The first colon ends the place's number and the rest is pattern, so a second colon is
    // written out: 123456789 puts its last seven digits after it and 12 before. Semicolons part
    // the patterns for positive, negative and zero.
    const char* format;
    const char* result;
  } cases[] = {
      {7, "{0:0000}", "0007"},
      {-7, "{0:0000}", "-0007"},
      {123456, "{0:0000}", "123456"},
      {123, "{0:0:0000000}", "0:0000123"},
      {123456789, "{0:0:0000000}", "12:3456789"},
      {0.125, "{0:0.##}%", "0.13%"},
      {2.675, "{0:0.00}", "2.68"},
      {0.1f, "{0}", "0.1"},
      {3.0, "{0:0.##}", "3"},
      {-0.001, "{0:0.00}", "0.00"},
      {0.1234, "{0:0.00%}", "12.34%"},
      {99.996, "{0:0.00}", "100.00"},
      {1234567.5, "{0:#,##0.0}", "1,234,567.5"},
      {0, "{0:#,###}", ""},
      {12, "{0:#,##0}", "12"},
      {1234567, "{0:0,}K", "1235K"},
      {5, "{0:+0;-0;none}", "+5"},
      {-5, "{0:+0;-0;none}", "-5"},
      {0, "{0:+0;-0;none}", "none"},
      {8, "{0:0天}", "8天"},
      {.5, "{0:.00}", ".50"},
      {1.5, "{0:.00}", "1.50"},
      {1234567, "{0:N0}", "1,234,567"},
      {-1234.5, "{0:N}", "-1,234.50"},
      {10, "{0:X2}", "0A"},
      {-1, "{0:x}", "ffffffff"},
      {uint8_t{255}, "{0:X4}", "00FF"},
      {42, "{0:D5}", "00042"},
      {2.5, "{0:F0}", "3"},
      {0.256, "{0:P1}", "25.6 %"},
      {12345.678, "{0:E2}", "1.23E+004"},
      {1234.5, "{0:G2}", "1200"},
      {std::numeric_limits<int64_t>::min(), "{0}", "-9223372036854775808"},
      {100000000000000.0, "{0}", "100000000000000"},
      {1e20, "{0}", "1E+20"},
      {0.00001234, "{0}", "1.234E-05"},
      {0.0001, "{0}", "0.0001"},
      {-0.0, "{0}", "0"},
      {std::numeric_limits<double>::quiet_NaN(), "{0:0.0}", "NaN"},
  };
  for (auto& [value, format, result] : cases) EXPECT_EQ(Format(format, value), result) << format;
}

TEST(TextFormat, FillsPlacesInOnePass) {
  // The second argument looks like a place itself but must not be filled in again.
  EXPECT_EQ(Format("{1}-{0:00}-{1}", 3, "{0}"), "{0}-03-{0}");
  // A positive width aligns right, a negative one left. Width counts characters and not bytes: two
  // cats in four places leave two spaces.
  EXPECT_EQ(Format("[{0,5}|{0,-5}|{1,4}]", 42, "貓貓"), "[   42|42   |  貓貓]");
  EXPECT_EQ(Format("{{0}} {0}", 1), "{0} 1");
  EXPECT_EQ(Format("{0:yyyy/M/d}, {1:mm':'ss}", DateTime(2024, 3, 5), TimeSpan::FromSeconds(65)),
            "2024/3/5, 01:05");
  // A number pattern has no effect on text.
  EXPECT_EQ(Format("{0:0000}{1}", "text", true), "textTrue");
  EXPECT_EQ(Format(DateNames::TraditionalChinese(), "{0:M/d ddd}", DateTime(2024, 3, 5)),
            "3/5 週二");
}

TEST(TextFormat, LeavesWhatIsNoPlace) {
  // Only argument 0 is passed, so "{1}" has no value. Broken places, widths too large and numbers
  // too long come back unchanged, as does JSON with its braces.
  for (const char* text : {"{", "}", "{0", "{x}", "{1}", "{-1}", "{0,}", "{0,99999999}", "{0:00",
                           "{99999999999999999999}", "{\"key\": 1}"}) {
    EXPECT_EQ(Format(text, 7), text);
  }
}

TEST(Utf8, ReplacesWhatIsNoCharacter) {
  // A valid beginning that is cut short becomes one replacement character. In the last two rows
  // the beginning itself is not allowed, so each byte gets its own.
  std::pair<const char*, const char*> cases[] = {
      {"a貓🐈", "a貓🐈"},
      {"a\xFFz", "a\uFFFDz"},
      {"\xE8\xB2z", "\uFFFDz"},                // cut short
      {"\xF0\x9F\x90", "\uFFFD"},              // cut short at the end
      {"\xC0\x80", "\uFFFD\uFFFD"},            // longer than needed
      {"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"},  // half of a pair
  };
  for (auto& [text, valid] : cases) EXPECT_EQ(ValidUtf8(text), valid);
}

TEST(Rounding, SendsHalvesToTheEvenNeighbour) {
  EXPECT_EQ(RoundToInt(2.5), 2);
  EXPECT_EQ(RoundToInt(3.5), 4);
  EXPECT_EQ(RoundToInt(-2.5), -2);
  // Values out of range stop at the nearest limit, and NaN, which has none, becomes 0.
  EXPECT_EQ(RoundToInt(1e12), std::numeric_limits<int32_t>::max());
  EXPECT_EQ(RoundToInt(-1e12), std::numeric_limits<int32_t>::min());
  EXPECT_EQ(RoundToInt(std::numeric_limits<double>::quiet_NaN()), 0);
  EXPECT_EQ(SaturatingCast<int64_t>(9.3e18), std::numeric_limits<int64_t>::max());
  EXPECT_EQ(SaturatingCast<uint8_t>(-3.0), 0);
  // 0.125 is exact in binary and therefore a true half.
  EXPECT_EQ(RoundHalfEven(0.125, 2), 0.12);
  EXPECT_EQ(RoundHalfEven(1e300, 3), 1e300);
}
}  // namespace
