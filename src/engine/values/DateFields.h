// How dates are written in records: "2021-12-01T00:00:00.000Z", null for none yet. Every text that
// DateTime::Parse reads is taken.
#pragma once

#include "engine/values/DateTime.h"
#include "engine/values/Fields.h"

template <>
struct ValueTraits<DateTime> {
  static bool Read(DateTime& date, JsonCursor& json);
  static void Write(const DateTime& date, std::string& json);
};
