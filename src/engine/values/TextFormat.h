// Fills the numbered places of a text: Format("{0:0000}_{1}", index, id). A place may give a width
// and a pattern, "{0,8:N0}"; "{{" and "}}" stand for braces. The patterns are those of
// NumberFormat.h, DateTime::ToString and TimeSpan::ToString; a text takes none.
//
// The text is gone through once, so braces inside a value are never taken for places. A place that
// is badly written, or whose number has no value, stays as it is.
#pragma once

#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <variant>

#include "engine/values/DateTime.h"
#include "engine/values/NumberFormat.h"

class FormatValue {
 public:
  FormatValue(std::string_view text) : value_(text) {}
  FormatValue(const std::string& text) : value_(std::string_view(text)) {}
  FormatValue(const char* text) : value_(std::string_view(text ? text : "")) {}
  FormatValue(bool flag) : value_(std::string_view(flag ? "True" : "False")) {}
  FormatValue(char) = delete;
  template <std::integral Int>
  FormatValue(Int number) : value_(WholeNumber(number)) {}
  FormatValue(double number) : value_(number) {}
  FormatValue(float number) : value_(number) {}
  FormatValue(DateTime date) : value_(date) {}
  FormatValue(TimeSpan span) : value_(span) {}

  std::string ToString(std::string_view pattern, const DateNames& names) const;

 private:
  std::variant<std::string_view, WholeNumber, double, float, DateTime, TimeSpan> value_;
};

std::string FormatValues(std::string_view format, std::span<const FormatValue> values);
std::string FormatValues(std::string_view format, std::span<const FormatValue> values,
                         const DateNames& names);

template <class... Values>
std::string Format(std::string_view format, const Values&... values) {
  std::initializer_list<FormatValue> list{FormatValue(values)...};
  return FormatValues(format, {list.begin(), list.size()});
}

// Dates with the names of days and months in another language.
template <class... Values>
std::string Format(const DateNames& names, std::string_view format, const Values&... values) {
  std::initializer_list<FormatValue> list{FormatValue(values)...};
  return FormatValues(format, {list.begin(), list.size()}, names);
}
