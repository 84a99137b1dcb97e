#include "engine/values/DateNames.h"

const DateNames& DateNames::English() {
  static const DateNames names{
      {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"},
      {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"},
      {"January", "February", "March", "April", "May", "June", "July", "August", "September",
       "October", "November", "December"},
      {"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"},
      "AM",
      "PM"};
  return names;
}

const DateNames& DateNames::TraditionalChinese() {
  static const std::array<std::string, 12> months{"1月", "2月", "3月", "4月",  "5月",  "6月",
                                                  "7月", "8月", "9月", "10月", "11月", "12月"};
  static const DateNames names{
      {"星期日", "星期一", "星期二", "星期三", "星期四", "星期五", "星期六"},
      {"週日", "週一", "週二", "週三", "週四", "週五", "週六"},
      months,
      months,
      "上午",
      "下午"};
  return names;
}
