/*
 * Describes record types at run time and uses those descriptions to read, write, copy and redirect
 * records through untyped pointers. ReadJsonValue sets up a simdjson parser over the text and
 * passes a JsonCursor to the type's read function. Records come back through ReadRecord, which
 * matches each key to a field and lets ReadMember read the value into its place. Nested cursors
 * share one string of problems, and the text counts as read only if that string is empty at the
 * end. Writing walks the same field list and appends to one output string.
 */
#include "engine/values/Fields.h"

#include <simdjson.h>

#include <charconv>
#include <cstring>
#include <utility>

#include "engine/values/Json.h"

using simdjson::ondemand::value;

// The base's list is copied, not referred to, so one flat list serves each later walk. The three
// tables built from it, keyStarts_, byName_ and followers_, all go by the index in fields_.
TypeInfo::TypeInfo(std::string_view name, const TypeInfo* base, ptrdiff_t baseOffset,
                   const Field* fields, size_t count)
    : name_(name), base_(base) {
  if (base) {
    fields_ = base->fields_;
    // Base offsets count from the start of the base. A property's zero is moved too, so its getter
    // and setter get the base part of the record.
    for (Field& field : fields_) field.offset += baseOffset;
  }
  fields_.insert(fields_.end(), fields, fields + count);
  for (size_t i = 0; i < fields_.size(); ++i) {
    // Must come before the tables are filled, since they hold the name as it stands in the JSON.
    if (fields_[i].name.ends_with('_')) fields_[i].name.remove_suffix(1);
    std::string key = std::string(fields_[i].name) + '"';
    KeyStart start{0, ~uint64_t{0}};
    std::memcpy(&start.letters, key.data(), std::min(key.size(), sizeof start.letters));
    // For "price" the key is six characters with its quote, so the mask is shifted by 16 bits and
    // keeps the lower six bytes. This relies on little-endian order, where the first letter is the
    // lowest byte.
    if (key.size() < 8) start.mask >>= 8 * (8 - key.size());
    keyStarts_.push_back(start);
    // A type's own member hides one of the same name in its base.
    byName_[fields_[i].name] = static_cast<uint16_t>(i);
    if (fields_[i].type->redirect) redirected_.push_back(fields_[i]);
  }
  // Slot 0 tells which field opens a record, slot i + 1 which one follows field i. The first guess
  // is the listed order; the last slot then holds the number of fields, which is no index and so
  // matches nothing.
  followers_ = std::make_unique<std::atomic<uint16_t>[]>(fields_.size() + 1);
  for (size_t i = 0; i <= fields_.size(); ++i) followers_[i] = static_cast<uint16_t>(i);
}

const Field* TypeInfo::Find(std::string_view name) const {
  auto found = byName_.find(name);
  return found == byName_.end() ? nullptr : &fields_[found->second];
}

// Types are told apart by the address of their TypeInfo, and a type counts as its own base.
bool TypeInfo::Is(const TypeInfo& base) const {
  for (const TypeInfo* type = this; type; type = type->base_) {
    if (type == &base) return true;
  }
  return false;
}

// Both pointers must be to records of exactly this type. Every listed member needs a copy
// function, which MakeValueType sets only for types that can be assigned.
void TypeInfo::Copy(void* to, const void* from) const {
  for (const Field& field : fields_) {
    field.type->copy(static_cast<char*>(to) + field.offset,
                     static_cast<const char*>(from) + field.offset);
  }
}

void TypeInfo::Redirect(void* record, const CopyMap& copies) const {
  for (const Field& field : redirected_) {
    field.type->redirect(static_cast<char*>(record) + field.offset, copies);
  }
}

// Lives on the stack of the loop that reads the value, so a cursor must not be kept after its
// callback returns.
struct JsonCursor::State {
  value& json;
  std::string* problems;
  // The whole text, which is a list or an object and can't be asked for anything else.
  simdjson::ondemand::document* root = nullptr;
  // Of the items, when it is a list; 0 when they were not counted.
  size_t count = 0;
  std::string_view text = {};
};

namespace {

template <typename Whole>
bool ReadWhole(value& json, Whole& whole) {
  int64_t read;
  if (json.get_int64().get(read) != simdjson::SUCCESS) {
    // Written as 3.0 or 3e2.
    double real;
    if (json.get_double().get(real) != simdjson::SUCCESS) return false;
    // Written as a negation so that NaN fails as well. The limit lies just inside the range of
    // int64_t, because converting a larger double would be undefined.
    if (!(real >= -9.2e18 && real <= 9.2e18)) return false;
    read = static_cast<int64_t>(real);
    // Turns away fractions: 2.5 becomes 2, which no longer equals it, while 3e2 becomes 300 and
    // passes.
    if (static_cast<double>(read) != real) return false;
  }
  if (!std::in_range<Whole>(read)) return false;
  whole = static_cast<Whole>(read);
  return true;
}

template <typename Real>
bool ReadReal(value& json, Real& real) {
  double read;
  if (json.get_double().get(read) != simdjson::SUCCESS) return false;
  real = static_cast<Real>(read);
  return true;
}

bool ReadText(value& json, std::string& text) {
  std::string_view read;
  if (json.get_string().get(read) != simdjson::SUCCESS) return false;
  // Takes no more memory than the text needs, which assigning would.
  if (read.size() > text.capacity()) {
    text = std::string(read);
  } else {
    text = read;
  }
  return true;
}

bool ReadBool(value& json, bool& flag) { return json.get_bool().get(flag) == simdjson::SUCCESS; }

// Keys are compared as they stand in the text. One that is written with escapes reads as unknown;
// no member's name needs any.
// What follows the first eight letters.
bool IsRestOfKey(const char* text, std::string_view name) {
  // A shorter name has its closing quote among the first eight characters, so the masked
  // comparison has settled it. For a name of eleven letters, the last three and the quote at
  // position 11 are still to be checked.
  return name.size() < 8 ||
         (std::memcmp(text + 8, name.data() + 8, name.size() - 8) == 0 && text[name.size()] == '"');
}

std::string_view KeyAt(const char* text) {
  return {text, static_cast<size_t>(std::strchr(text, '"') - text)};
}

}  // namespace

bool JsonCursor::Read(bool& flag) { return !state_.root && ReadBool(state_.json, flag); }
bool JsonCursor::Read(int& whole) { return !state_.root && ReadWhole(state_.json, whole); }
bool JsonCursor::Read(int64_t& whole) { return !state_.root && ReadWhole(state_.json, whole); }
bool JsonCursor::Read(float& real) { return !state_.root && ReadReal(state_.json, real); }
bool JsonCursor::Read(double& real) { return !state_.root && ReadReal(state_.json, real); }
bool JsonCursor::Read(std::string& text) {
  if (state_.root) return false;
  return ReadText(state_.json, text) || (TakeNull() && (text.clear(), true));
}

bool JsonCursor::Read(Json& json) {
  std::string_view text;
  if (simdjson::to_json_string(state_.json).get(text) != simdjson::SUCCESS) return false;
  std::string error;
  json = Json::Parse(text, &error);
  return error.empty();
}

bool JsonCursor::TakeNull() {
  bool null;
  return !state_.root && state_.json.is_null().get(null) == simdjson::SUCCESS && null;
}

// A counted list gives its exact length. Otherwise the length is scaled up from the text used so
// far: 8 items in 2,000 of 20,000,000 bytes give 80,001. It only guides reserving, so a poor guess
// does no harm to the result.
size_t JsonCursor::LikelyCount(size_t read) const {
  const char* at;
  if (state_.count || !state_.root || state_.root->current_location().get(at)) {
    return std::max(read, state_.count);
  }
  auto used = static_cast<size_t>(at - state_.text.data());
  return read * state_.text.size() / std::max<size_t>(used, 1) + 1;
}

void JsonCursor::Report(std::string_view problem) { state_.problems->append(problem).append("\n"); }

// Also takes what earlier values of the same text have reported. Once taken, these no longer make
// ReadJsonValue answer false.
std::string JsonCursor::TakeProblems() { return std::exchange(*state_.problems, {}); }

// False only means that this is no list. Damage further on is reported and ends the loop, and the
// items before it stay read.
bool JsonCursor::EachItem(void* context, void (*each)(void*, JsonCursor&)) {
  simdjson::ondemand::array array;
  if (state_.json.get_array().get(array) != simdjson::SUCCESS) return false;
  for (auto result : array) {
    value item;
    if (auto error = std::move(result).get(item)) {
      Report(simdjson::error_message(error));
      break;
    }
    State state{item, state_.problems};
    JsonCursor cursor(state);
    each(context, cursor);
  }
  return true;
}

bool JsonCursor::EachMember(void* context, void (*each)(void*, std::string_view, JsonCursor&)) {
  simdjson::ondemand::object object;
  if (state_.json.get_object().get(object) != simdjson::SUCCESS) return false;
  for (auto result : object) {
    simdjson::ondemand::field field;
    std::string_view key;
    auto error = std::move(result).get(field);
    if (!error) error = field.unescaped_key().get(key);
    if (error) {
      Report(simdjson::error_message(error));
      break;
    }
    // The text of the key lives in the parser's buffer until the document ends.
    State state{field.value(), state_.problems};
    JsonCursor cursor(state);
    each(context, key, cursor);
  }
  return true;
}

// Plain kinds are read directly, the rest through the type's function pointer. A null that the
// reader itself did not take counts as read and leaves the member as it was.
bool JsonCursor::ReadMember(void* record, const Field& field) {
  void* member = static_cast<char*>(record) + field.offset;
  value& json = state_.json;
  switch (field.type->kind) {
    case ValueKind::Bool:
      return ReadBool(json, *static_cast<bool*>(member)) || TakeNull();
    case ValueKind::Int:
      return ReadWhole(json, *static_cast<int*>(member)) || TakeNull();
    case ValueKind::Long:
      return ReadWhole(json, *static_cast<int64_t*>(member)) || TakeNull();
    case ValueKind::Float:
      return ReadReal(json, *static_cast<float*>(member)) || TakeNull();
    case ValueKind::Double:
      return ReadReal(json, *static_cast<double*>(member)) || TakeNull();
    case ValueKind::Text:
      return Read(*static_cast<std::string*>(member));
    case ValueKind::Record:
      return ReadRecord(member, field.type->info());
    case ValueKind::Other:
      return field.type->read(member, *this) || TakeNull();
  }
  return false;
}

// Guesses each key from the one before. With fields a and b and a text in the order b, a, the
// first record looks up both and stores 1 in slot 0 and 0 in slot 2; the next record in that order
// needs no look-up.
bool JsonCursor::ReadRecord(void* record, const TypeInfo& info) {
  simdjson::ondemand::object object;
  if (state_.json.get_object().get(object) != simdjson::SUCCESS) return TakeNull();
  size_t count = info.fields_.size(), previous = 0;
  for (auto result : object) {
    simdjson::ondemand::field member;
    if (auto error = std::move(result).get(member)) {
      Report(std::string(info.name_) + ": " + simdjson::error_message(error));
      break;
    }
    const char* key = member.key().raw();
    // Relaxed order is enough, as this is only a guess: it is checked against the key, and a stale
    // one from another thread costs just a look-up.
    size_t index = info.followers_[previous].load(std::memory_order_relaxed);
    uint64_t letters;
    // May read beyond a short key at the end of the text, which the parser's padding allows.
    std::memcpy(&letters, key, sizeof letters);
    bool isExpected = index < count &&
                      (letters & info.keyStarts_[index].mask) == info.keyStarts_[index].letters &&
                      IsRestOfKey(key, info.fields_[index].name);
    if (!isExpected) {
      auto found = info.byName_.find(KeyAt(key));
      // Unknown keys are passed over without a report, and `previous` stays at the last known
      // field.
      if (found == info.byName_.end()) continue;
      index = found->second;
      info.followers_[previous].store(static_cast<uint16_t>(index), std::memory_order_relaxed);
    }
    previous = index + 1;
    State state{member.value(), state_.problems};
    JsonCursor cursor(state);
    if (!cursor.ReadMember(record, info.fields_[index])) {
      Report(std::string(info.name_) + "." + std::string(KeyAt(key)) + " has the wrong type");
    }
  }
  return true;
}

namespace {

// A setter may read another text while the first one is still being read, so each depth has a
// parser of its own. They are kept: their buffers are what makes the next text fast.
class ParserLease {
 public:
  // Leases must end in the reverse order of their start, as local variables do. The parsers are
  // held by pointer, so an outer lease stays valid when the list grows.
  ParserLease() {
    if (depth_ == parsers_.size()) {
      parsers_.push_back(std::make_unique<simdjson::ondemand::parser>());
    }
    parser_ = parsers_[depth_++].get();
  }
  ~ParserLease() { --depth_; }
  simdjson::ondemand::parser& operator*() { return *parser_; }

 private:
  static thread_local std::vector<std::unique_ptr<simdjson::ondemand::parser>> parsers_;
  static thread_local size_t depth_;
  simdjson::ondemand::parser* parser_;
};
thread_local std::vector<std::unique_ptr<simdjson::ondemand::parser>> ParserLease::parsers_;
thread_local size_t ParserLease::depth_ = 0;

}  // namespace

bool ReadJsonValue(std::string text, void* target, const ValueType& type, std::string* problems) {
  std::string found;
  size_t start = text.find_first_not_of(" \t\r\n");
  bool isScalar = start == std::string::npos || (text[start] != '{' && text[start] != '[');
  // The parser hands out values inside a list or an object only.
  if (isScalar) text = "[" + text + "]";
  // simdjson reads past the end of the text, so the spare capacity must be there before parsing,
  // and `text` must not change while the document is in use.
  text.reserve(text.size() + simdjson::SIMDJSON_PADDING);

  ParserLease parser;
  simdjson::ondemand::document document;
  auto startOver = [&] {
    return (*parser).iterate(simdjson::padded_string_view(text, text.capacity())).get(document);
  };
  simdjson::error_code error = startOver();
  // Counting leaves a damaged list where it breaks off, and what stands before is to be read.
  size_t count = 0;
  // In a very long text the first items tell well enough.
  constexpr size_t kLongText = 16 << 20;
  bool isList = !error && !isScalar && text[start] == '[' && text.size() < kLongText;
  if (isList && document.count_elements().get(count)) error = startOver();
  value json;
  if (!error) error = isScalar ? document.at(0).get(json) : document.get_value().get(json);
  if (error) {
    found = simdjson::error_message(error);
  } else {
    JsonCursor::State state{json, &found, isScalar ? nullptr : &document, count, text};
    JsonCursor cursor(state);
    if (!type.read(target, cursor)) found += "the value has the wrong type\n";
    // At the end of the text current_location gives an error, so success means that something is
    // left over. The target has taken its value by then, although the answer is false.
    if (found.empty() && !isScalar && document.current_location().error() == simdjson::SUCCESS)
      found = "unexpected text after the end";
  }
  if (problems) *problems = found;
  return found.empty();
}

std::string TextOf(const Json& json) { return json.Write(); }

// The whole text must be the number: "12" passes, while "12a", "+5" and an empty text do not.
// After a false answer `key` is not to be used, since "12a" leaves 12 in it.
bool ParseJsonKey(std::string_view text, int64_t& key) {
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), key);
  return error == std::errc() && end == text.data() + text.size();
}

void AppendJson(std::string& out, bool flag) { out += flag ? "true" : "false"; }
void AppendJson(std::string& out, int64_t whole) { out += std::to_string(whole); }
void AppendJson(std::string& out, uint64_t whole) { out += std::to_string(whole); }
void AppendJson(std::string& out, float real) { AppendJsonNumber(out, real); }
void AppendJson(std::string& out, double real) { AppendJsonNumber(out, real); }
void AppendJson(std::string& out, std::string_view text) { AppendJsonText(out, text); }
void AppendJson(std::string& out, const Json& json) { out += json.Write(); }

void AppendJsonRecord(std::string& out, const void* record, const TypeInfo& info) {
  out += '{';
  for (const Field& field : info.Fields()) {
    // The opening brace is the last character only before the first field, so no flag is needed,
    // whatever `out` held before.
    if (out.back() != '{') out += ',';
    AppendJsonText(out, field.name);
    out += ':';
    field.type->write(static_cast<const char*>(record) + field.offset, out);
  }
  out += '}';
}
