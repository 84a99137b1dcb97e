#include "net/RequestParameters.h"

#include "engine/values/Json.h"

std::string RequestParameters::Text(std::string_view key) const {
  const std::string* json = values_.Find(key);
  return json ? Json::Parse(*json).ToText() : std::string();
}

std::string RequestParameters::Write() const {
  std::string json = "{";
  for (const auto& [key, value] : values_) {
    if (json.size() > 1) json += ',';
    AppendJsonText(json, key);
    json += ':';
    json += value;
  }
  return json += '}';
}
