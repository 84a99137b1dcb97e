/*
 * Turns JSON text into Json values, reads and changes them, and writes them back as text. The
 * parser goes down the text recursively with one shared position and line count; its first failure
 * records a reason and jumps to the end, so the callers run out of input and the whole result
 * becomes null. The read accessors never fail: a wrong kind or a missing entry gives a fallback or
 * a shared empty constant, which is why they can return references. Writing recurses in the same
 * way and shares its escaping and number text with the exported helpers at the end.
 */
#include "engine/values/Json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

namespace {

const Json kNull;
const Json::List kNoItems;
const Json::Members kNoMembers;
// Each level of brackets costs several stack frames, so the depth has a bound. The outermost value
// is at depth 0, and one at depth 200 is still read.
constexpr int kMaxDepth = 200;

// Appends one code point as one to four bytes, six bits in each byte after the first. 0xe9 gives
// c3 (0xc0 | 3) and a9 (0x80 | 0x29). Surrogates must be replaced by the caller.
void AppendUtf8(std::string& out, uint32_t code) {
  if (code < 0x80) {
    out += static_cast<char>(code);
  } else if (code < 0x800) {
    out += static_cast<char>(0xc0 | code >> 6);
    out += static_cast<char>(0x80 | (code & 0x3f));
  } else if (code < 0x10000) {
    out += static_cast<char>(0xe0 | code >> 12);
    out += static_cast<char>(0x80 | (code >> 6 & 0x3f));
    out += static_cast<char>(0x80 | (code & 0x3f));
  } else {
    out += static_cast<char>(0xf0 | code >> 18);
    out += static_cast<char>(0x80 | (code >> 12 & 0x3f));
    out += static_cast<char>(0x80 | (code >> 6 & 0x3f));
    out += static_cast<char>(0x80 | (code & 0x3f));
  }
}

template <typename Number>
void AppendNumber(std::string& out, Number value) {
  // JSON has no notation for infinities and NaN.
  if (!std::isfinite(value)) {
    out += "null";
    return;
  }
  // The longest shortest form of a double takes 24 characters, so the conversion cannot run out of
  // room and `error` needs no check.
  char text[32];
  auto [end, error] = std::to_chars(text, text + sizeof text, value);
  out.append(text, end);
}

}  // namespace

class JsonParser {
 public:
  // Keeps a view, not a copy: the text must outlive the parser.
  explicit JsonParser(std::string_view text) : text_(text) {}

  // An empty `reason_` is the one sign of success, because the parse methods return a null value
  // on failure and null is also valid input. `error` is left as it was on success.
  Json ParseWhole(std::string* error) {
    Json value = ParseValue(0);
    if (reason_.empty()) {
      SkipSpace();
      if (at_ < text_.size()) Fail("unexpected text after the end");
    }
    if (reason_.empty()) return value;
    if (error) *error = "line " + std::to_string(line_) + ": " + reason_;
    return {};
  }

 private:
  // The zero at the end matches none of the characters the callers expect, so they need no
  // separate test for the end.
  char Peek() const { return at_ < text_.size() ? text_[at_] : '\0'; }

  void Fail(std::string_view reason) {
    // Later failures are mostly echoes: after a bad value the enclosing object finds no '}'
    // either. Only the first reason is kept, and since nothing remains to be skipped, the line
    // stays that of the failure.
    if (reason_.empty()) reason_ = reason;
    at_ = text_.size();
  }

  void SkipSpace() {
    while (at_ < text_.size()) {
      char c = text_[at_];
      if (c == '\n') ++line_;
      if (c == ' ' || c == '\t' || c == '\r' || c == '\n') {
        ++at_;
      } else if (text_.substr(at_, 2) == "//") {
        // Stops at the line break, not behind it, so that the next round counts the line. Without
        // a further break, min turns npos into the end of the text.
        at_ = std::min(text_.find('\n', at_), text_.size());
      } else if (text_.substr(at_, 2) == "/*") {
        size_t end = text_.find("*/", at_ + 2);
        if (end == std::string_view::npos) return Fail("a comment does not end");
        line_ += static_cast<int>(std::count(text_.begin() + at_, text_.begin() + end, '\n'));
        at_ = end + 2;
      } else {
        return;
      }
    }
  }

  // White space and comments stay skipped even when the answer is false; ParseObject relies on
  // this when it peeks for the quote right after.
  bool Take(char c) {
    SkipSpace();
    if (Peek() != c) return false;
    ++at_;
    return true;
  }

  Json ParseValue(int depth) {
    SkipSpace();
    // Taken after the space and before the value, so an object gets the line of its opening brace,
    // not of its end.
    int line = line_;
    Json value = depth > kMaxDepth ? (Fail("nested too deeply"), Json()) : ParseKind(depth);
    value.line_ = line;
    return value;
  }

  Json ParseKind(int depth) {
    switch (Peek()) {
      case '{':
        return ParseObject(depth);
      case '[':
        return ParseArray(depth);
      case '"':
        return Json(ParseText());
      case 't':
        return ParseWord("true", Json(true));
      case 'f':
        return ParseWord("false", Json(false));
      case 'n':
        return ParseWord("null", Json());
      // Also receives the end of the text and stray characters, which ParseNumber rejects.
      default:
        return ParseNumber();
    }
  }

  // Compares only the length of the word. In "truex" the x is left over and fails in the caller,
  // as a missing comma or as text after the end.
  Json ParseWord(std::string_view word, Json value) {
    if (text_.substr(at_, word.size()) != word) return Fail("not a value"), Json();
    at_ += word.size();
    return value;
  }

  // Expects to stand on the opening brace. The loop asks for '}' before each member, so both "{}"
  // and a comma after the last member pass, while "{,}" fails for want of a name.
  Json ParseObject(int depth) {
    ++at_;
    Json::Members members;
    while (!Take('}')) {
      if (Peek() != '"') return Fail("a name in double quotes or '}' is missing"), Json();
      std::string key = ParseText();
      if (!Take(':')) return Fail("':' is missing after \"" + key + "\""), Json();
      // A repeated key is appended again, not replaced; Find then returns the first one.
      members.emplace_back(std::move(key), ParseValue(depth + 1));
      if (!Take(',') && (SkipSpace(), Peek() != '}')) {
        return Fail("',' or '}' is missing"), Json();
      }
    }
    return Json::Object(std::move(members));
  }

  Json ParseArray(int depth) {
    ++at_;
    Json::List items;
    while (!Take(']')) {
      items.push_back(ParseValue(depth + 1));
      if (!Take(',') && (SkipSpace(), Peek() != ']')) {
        return Fail("',' or ']' is missing"), Json();
      }
    }
    return Json(std::move(items));
  }

  // Tries a whole number first and takes it only if it uses up the text. "12" becomes an int64;
  // "1.5" stops at the point and is read again as a real, as is 9223372036854775808, which is one
  // too large for int64. "1e400" fits neither and fails.
  Json ParseNumber() {
    size_t end = at_;
    while (end < text_.size() &&
           std::string_view("+-.0123456789eE").find(text_[end]) != std::string_view::npos)
      ++end;
    std::string_view number = text_.substr(at_, end - at_);
    int64_t whole;
    auto [last, error] = std::from_chars(number.data(), number.data() + number.size(), whole);
    Json value;
    if (error == std::errc() && last == number.data() + number.size()) {
      value = Json(whole);
    } else {
      double real;
      auto [stop, problem] = std::from_chars(number.data(), number.data() + number.size(), real);
      if (number.empty() || problem != std::errc() || stop != number.data() + number.size()) {
        return Fail("not a value"), Json();
      }
      value = Json(real);
    }
    at_ = end;
    return value;
  }

  uint32_t ParseHex4() {
    uint32_t code = 0;
    std::string_view digits = text_.substr(at_, 4);
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), code, 16);
    if (digits.size() < 4 || end != digits.data() + 4) Fail("\\u needs four hexadecimal digits");
    at_ = std::min(at_ + 4, text_.size());
    return code;
  }

  void ParseEscape(std::string& out) {
    // The two strings match by position: 'n' is at index 5 in the first, the line break at index 5
    // in the second.
    static constexpr std::string_view kNames = "\"\\/bfnrt", kMeanings = "\"\\/\b\f\n\r\t";
    char c = Peek();
    ++at_;
    if (size_t i = kNames.find(c); i != std::string_view::npos) {
      out += kMeanings[i];
      return;
    }
    if (c != 'u') return Fail("an unknown escape");
    uint32_t code = ParseHex4();
    if (code >= 0xd800 && code < 0xdc00 && text_.substr(at_, 2) == "\\u") {
      at_ += 2;
      uint32_t low = ParseHex4();
      code = 0x10000 + ((code - 0xd800) << 10) + ((low - 0xdc00) & 0x3ff);
    }
    // Half of a pair alone is no character.
    AppendUtf8(out, code >= 0xd800 && code < 0xe000 ? 0xfffd : code);
  }

  // Expects to stand on the opening quote, and copies whole runs up to the next quote, backslash
  // or line break.
  std::string ParseText() {
    std::string out;
    ++at_;
    while (at_ < text_.size()) {
      size_t end = text_.find_first_of("\"\\\n", at_);
      // A bare line break is an error here, so no text spans lines and `line_` needs no counting
      // in this loop.
      if (end == std::string_view::npos || text_[end] == '\n') break;
      out += text_.substr(at_, end - at_);
      at_ = end + 1;
      if (text_[end] == '"') return out;
      ParseEscape(out);
    }
    Fail("a text does not end on its line");
    return out;
  }

  std::string_view text_;
  // The next character to read; the size of the text at the end and after a failure.
  size_t at_ = 0;
  int line_ = 1;
  std::string reason_;
};

Json Json::Object(Members members) {
  Json value;
  value.value_ = std::move(members);
  return value;
}

Json Json::Parse(std::string_view text, std::string* error) {
  return JsonParser(text).ParseWhole(error);
}

bool Json::ToBool(bool fallback) const {
  const bool* value = std::get_if<bool>(&value_);
  return value ? *value : fallback;
}

// A bool or a text gives the fallback; it is not converted.
int64_t Json::ToInt64(int64_t fallback) const {
  if (const int64_t* whole = std::get_if<int64_t>(&value_)) return *whole;
  const double* real = std::get_if<double>(&value_);
  if (!real || std::isnan(*real)) return fallback;
  // As a double this constant is 2 to the power of 63, the first value that no longer fits.
  // Casting such a real would be undefined, so both ends are caught before the cast.
  if (*real >= 9223372036854775807.0) return std::numeric_limits<int64_t>::max();
  if (*real <= -9223372036854775808.0) return std::numeric_limits<int64_t>::min();
  return static_cast<int64_t>(*real);
}

// Clamps instead of wrapping: 3000000000 gives 2147483647. The fallback passes through the same
// clamp unchanged.
int Json::ToInt(int fallback) const {
  return static_cast<int>(std::clamp<int64_t>(ToInt64(fallback), std::numeric_limits<int>::min(),
                                              std::numeric_limits<int>::max()));
}

double Json::ToDouble(double fallback) const {
  if (const double* real = std::get_if<double>(&value_)) return *real;
  const int64_t* whole = std::get_if<int64_t>(&value_);
  return whole ? static_cast<double>(*whole) : fallback;
}

std::string Json::ToText(std::string_view fallback) const {
  const std::string* text = std::get_if<std::string>(&value_);
  return text ? *text : std::string(fallback);
}

const Json::List& Json::Items() const {
  const List* items = std::get_if<List>(&value_);
  return items ? *items : kNoItems;
}

const Json::Members& Json::Entries() const {
  const Members* members = std::get_if<Members>(&value_);
  return members ? *members : kNoMembers;
}

// Searches from the front, one member after another. The pointer is good only until members are
// added or removed, since they live in a vector.
const Json* Json::Find(std::string_view key) const {
  const Members& members = Entries();
  auto found = std::find_if(members.begin(), members.end(),
                            [key](const auto& member) { return member.first == key; });
  return found == members.end() ? nullptr : &found->second;
}

const Json& Json::operator[](std::string_view key) const {
  const Json* found = Find(key);
  return found ? *found : kNull;
}

const Json& Json::At(size_t index) const { return index < Items().size() ? Items()[index] : kNull; }

// Finds or appends a null to be filled in. Anything that is not an object is discarded first, and
// adding another member may invalidate the reference returned.
Json& Json::Member(std::string_view key) {
  if (const Json* found = Find(key)) return const_cast<Json&>(*found);
  if (!IsObject()) value_ = Members();
  return std::get<Members>(value_).emplace_back(std::string(key), Json()).second;
}

Json& Json::Set(std::string_view key, Json value) {
  Member(key) = std::move(value);
  return *this;
}

// Drops every member with this key, and unlike Set leaves other kinds of value as they are.
void Json::Remove(std::string_view key) {
  if (Members* members = std::get_if<Members>(&value_)) {
    std::erase_if(*members, [key](const auto& member) { return member.first == key; });
  }
}

// Returns the new entry, not the array, so chained calls act on the entry.
Json& Json::Add(Json value) {
  if (!IsArray()) value_ = List();
  return std::get<List>(value_).emplace_back(std::move(value));
}

namespace {

// `indent` below 0 writes everything on one line.
void Append(std::string& out, const Json& json, int indent) {
  auto breakLine = [&out, indent](int steps) {
    if (indent >= 0) out.append("\n").append(static_cast<size_t>(indent + steps) * 2, ' ');
  };
  // The level for the children; -1 is passed down unchanged so that nested values stay on the line
  // too.
  int inner = indent < 0 ? -1 : indent + 1;
  if (json.IsObject()) {
    out += '{';
    bool first = true;
    for (const auto& [key, value] : json.Entries()) {
      if (!first) out += ',';
      first = false;
      breakLine(1);
      AppendJsonText(out, key);
      out += indent < 0 ? ":" : ": ";
      Append(out, value, inner);
    }
    // Skipped for an empty object, which is written as "{}" even when indented.
    if (!first) breakLine(0);
    out += '}';
  } else if (json.IsArray()) {
    out += '[';
    bool first = true;
    for (const Json& value : json.Items()) {
      if (!first) out += ',';
      first = false;
      breakLine(1);
      Append(out, value, inner);
    }
    if (!first) breakLine(0);
    out += ']';
  } else if (json.IsText()) {
    AppendJsonText(out, json.ToText());
  } else if (json.IsInt()) {
    // Must come before the test for numbers, which is also true here: through a double, digits
    // beyond 2 to the power of 53 would be lost.
    out += std::to_string(json.ToInt64());
  } else if (json.IsNumber()) {
    AppendJsonNumber(out, json.ToDouble());
  } else {
    out += json.IsNull() ? "null" : json.ToBool() ? "true" : "false";
  }
}

}  // namespace

std::string Json::Write() const {
  std::string out;
  Append(out, *this, -1);
  return out;
}

std::string Json::WritePretty() const {
  std::string out;
  Append(out, *this, 0);
  return out;
}

bool operator==(const Json& a, const Json& b) {
  if (a.IsNumber() && b.IsNumber()) {
    // Two whole numbers compare exactly; once a real takes part both become doubles, so 1 equals
    // 1.0.
    return a.IsInt() && b.IsInt() ? a.ToInt64() == b.ToInt64() : a.ToDouble() == b.ToDouble();
  }
  if (a.IsObject() && b.IsObject()) {
    const Json::Members &members = a.Entries(), &others = b.Entries();
    if (members.size() != others.size()) return false;
    for (size_t i = 0; i < members.size(); ++i) {
      // Most often the keys stand in the same order.
      bool isInPlace = others[i].first == members[i].first;
      const Json* other = isInPlace ? &others[i].second : b.Find(members[i].first);
      if (!other || *other != members[i].second) return false;
    }
    return true;
  }
  // Different kinds are unequal here, and arrays compare entry by entry through this same
  // operator. The line of origin plays no part.
  return a.value_ == b.value_;
}

void AppendJsonText(std::string& out, std::string_view text) {
  static constexpr char kHex[] = "0123456789abcdef";
  out += '"';
  for (char c : text) {
    if (c == '"' || c == '\\') {
      out += '\\';
      out += c;
    } else if (c == '\n') {
      out += "\\n";
    } else if (static_cast<unsigned char>(c) < 0x20) {
      out += "\\u00";
      out += kHex[c >> 4];
      out += kHex[c & 15];
    } else {
      out += c;
    }
  }
  out += '"';
}

void AppendJsonNumber(std::string& out, double value) { AppendNumber(out, value); }
void AppendJsonNumber(std::string& out, float value) { AppendNumber(out, value); }
