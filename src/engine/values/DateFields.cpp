#include "engine/values/DateFields.h"

#include "engine/values/Clock.h"

bool ValueTraits<DateTime>::Read(DateTime& date, JsonCursor& json) {
  if (json.TakeNull()) return date = DateTime::MinValue, true;
  std::string text;
  if (!json.Read(text)) return false;
  auto parsed = text.empty() ? DateTime::MinValue : DateTime::Parse(text);
  if (parsed) date = *parsed;
  return parsed.has_value();
}

void ValueTraits<DateTime>::Write(const DateTime& date, std::string& json) {
  if (date == DateTime::MinValue) {
    json += "null";
  } else {
    AppendJson(json, std::string_view(Clock::ToUtc(date).ToString("yyyy-MM-ddTHH:mm:ss.fffZ")));
  }
}
