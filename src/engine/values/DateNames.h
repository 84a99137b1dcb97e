// The words of a language that dates are written with.
#pragma once

#include <array>
#include <string>

struct DateNames {
  // From Sunday.
  std::array<std::string, 7> days, shortDays;
  // From January.
  std::array<std::string, 12> months, shortMonths;
  std::string morning, afternoon;

  static const DateNames& English();
  static const DateNames& TraditionalChinese();
};
