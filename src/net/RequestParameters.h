// What a request tells the server: a JSON object whose keys keep their order. A key that is there
// already keeps its value.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/values/Fields.h"
#include "engine/values/OrderedMap.h"

class RequestParameters {
 public:
  // Texts, numbers, lists, maps and records. An absent optional adds nothing; a null pointer adds
  // null.
  template <typename T>
  void Add(std::string_view key, const T& value) {
    if (!values_.Contains(key)) values_[key] = WriteJson(value);
  }
  template <typename T>
  void Add(std::string_view key, const std::optional<T>& value) {
    if (value) Add(key, *value);
  }
  void Add(std::string_view key, const char* text) { Add(key, std::string(text)); }

  void AddAll(const RequestParameters& others) {
    for (const auto& [key, json] : others.values_) {
      if (!Has(key)) values_[key] = json;
    }
  }

  bool Has(std::string_view key) const { return values_.Contains(key); }
  // Empty for everything but a text.
  std::string Text(std::string_view key) const;
  std::string Write() const;

 private:
  // JSON by key.
  OrderedMap<std::string, std::string> values_;
};
