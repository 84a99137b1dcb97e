// One JSON value of any kind, for text whose shape is not known beforehand. Objects keep the order
// of their keys. Records with known members are read by Fields.h, which is far faster.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

class Json {
 public:
  using List = std::vector<Json>;
  using Members = std::vector<std::pair<std::string, Json>>;

  Json() = default;  // null
  Json(std::nullptr_t) {}
  Json(bool value) : value_(value) {}
  Json(int value) : value_(int64_t{value}) {}
  Json(int64_t value) : value_(value) {}
  Json(double value) : value_(value) {}
  Json(const char* text) : value_(std::string(text)) {}
  Json(std::string_view text) : value_(std::string(text)) {}
  Json(std::string text) : value_(std::move(text)) {}
  Json(List list) : value_(std::move(list)) {}
  static Json Object(Members members = {});
  static Json Array() { return Json(List()); }

  // Reads a whole text. Null, and the reason with its line in `error`, when it cannot be read.
  // Comments (// and /* */) and a comma after the last entry are allowed: people write these files.
  static Json Parse(std::string_view text, std::string* error = nullptr);

  bool IsNull() const { return std::holds_alternative<std::monostate>(value_); }
  bool IsBool() const { return std::holds_alternative<bool>(value_); }
  bool IsInt() const { return std::holds_alternative<int64_t>(value_); }
  bool IsNumber() const { return IsInt() || std::holds_alternative<double>(value_); }
  bool IsText() const { return std::holds_alternative<std::string>(value_); }
  bool IsArray() const { return std::holds_alternative<List>(value_); }
  bool IsObject() const { return std::holds_alternative<Members>(value_); }

  // The value where it is of that kind, otherwise the fallback. Reals are cut to whole numbers.
  bool ToBool(bool fallback = false) const;
  int ToInt(int fallback = 0) const;
  int64_t ToInt64(int64_t fallback = 0) const;
  double ToDouble(double fallback = 0) const;
  std::string ToText(std::string_view fallback = {}) const;

  // Entries of an array, members of an object; empty for every other kind.
  const List& Items() const;
  const Members& Entries() const;
  size_t Size() const { return IsObject() ? Entries().size() : Items().size(); }

  // A null value where there is no such entry, so that paths can be read without asking at each
  // step.
  const Json& operator[](std::string_view key) const;
  const Json& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
  const Json& At(size_t index) const;
  const Json* Find(std::string_view key) const;

  // Changing makes the value an object or an array first if it is not.
  Json& Member(std::string_view key);
  Json& Set(std::string_view key, Json value);
  void Remove(std::string_view key);
  Json& Add(Json value);

  std::string Write() const;
  // Indented by two spaces, a member a line.
  std::string WritePretty() const;

  // The line it began on in the text it was read from, for messages; 0 when made by code.
  int Line() const { return line_; }

  // Numbers compare by value, objects without regard to the order of their keys.
  friend bool operator==(const Json& a, const Json& b);

 private:
  friend class JsonParser;
  std::variant<std::monostate, bool, int64_t, double, std::string, List, Members> value_;
  int line_ = 0;
};

// `text` in double quotes, escaped.
void AppendJsonText(std::string& out, std::string_view text);
// The shortest text that reads back as the same number; null for what JSON cannot say.
void AppendJsonNumber(std::string& out, double value);
void AppendJsonNumber(std::string& out, float value);
