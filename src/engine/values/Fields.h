// Names the members of a type once. JSON records, screens' authored fields, values looked up by
// name and copies of templates all use that one list.
//
//   struct Item : SerialDataInfo {
//     int price = 0;
//     std::vector<int> giftIDs;
//     FIELDS(Item, SerialDataInfo, price, giftIDs)
//   };
//
// A type without a listed base names `void`. An entry in brackets is a property with an effect:
// (text, GetText, SetText). A trailing underscore is no part of a name.
//
// Reading JSON: a missing key leaves the member as it is. So does a wrong type, and the caller is
// told. Null empties texts, lists, maps and pointers, and leaves all else alone. Maps have text,
// number or enum keys. An enum is read from its number, and from its name where the function
// NamesOf(TheEnum) gives an array of them.
#pragma once

#include <array>
#include <atomic>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/values/ForEach.h"

class Json;
class JsonCursor;
class CopyMap;
class TypeInfo;
struct ValueType;

// Reads a JSON text into a value of any type that can be a listed member. False when anything in it
// could not be read; `problems` then says what, a line each. What could be read has been taken.
template <typename T>
bool ReadJson(std::string text, T& value, std::string* problems = nullptr);
template <typename T>
std::string WriteJson(const T& value);
template <std::same_as<Json> Tree, typename T>
bool ReadJson(const Tree& json, T& value, std::string* problems = nullptr);

// The member of that name and exactly that type; null when there is none.
template <typename Member, typename Record>
auto* FindMember(Record& record, std::string_view name);

enum class ValueKind : uint8_t { Bool, Int, Long, Float, Double, Text, Record, Other };

// What can be done with a value of one type without knowing it.
struct ValueType {
  ValueKind kind;
  bool (*read)(void* value, JsonCursor& json);
  void (*write)(const void* value, std::string& json);
  void (*copy)(void* to, const void* from);
  // Records only.
  const TypeInfo& (*info)();
  // Where the type holds references to objects: lets those to a copied object mean its copy.
  void (*redirect)(void* value, const CopyMap& copies);
};

struct Field {
  std::string_view name;
  // Zero for properties, whose functions take the record itself.
  ptrdiff_t offset;
  const ValueType* type;
};

// The field list of one record type, its base's fields first.
class TypeInfo {
 public:
  TypeInfo(std::string_view name, const TypeInfo* base, ptrdiff_t baseOffset, const Field* fields,
           size_t count);

  std::string_view Name() const { return name_; }
  const std::vector<Field>& Fields() const { return fields_; }
  const Field* Find(std::string_view name) const;
  bool Is(const TypeInfo& base) const;

  void Copy(void* to, const void* from) const;
  void Redirect(void* record, const CopyMap& copies) const;

 private:
  friend class JsonCursor;
  std::string_view name_;
  const TypeInfo* base_;
  std::vector<Field> fields_;
  std::vector<Field> redirected_;
  std::unordered_map<std::string_view, uint16_t> byName_;
  // Each name's first eight letters with the quote that ends it, which settle most comparisons.
  struct KeyStart {
    uint64_t letters, mask;
  };
  std::vector<KeyStart> keyStarts_;
  // Which field followed which in the last text read: the next record most likely has them in the
  // same order, so most keys need no look-up.
  std::unique_ptr<std::atomic<uint16_t>[]> followers_;
};

// One value of a JSON text while it is being read. Each function answers whether the value was of
// that kind; where not, nothing is changed.
class JsonCursor {
 public:
  struct State;
  explicit JsonCursor(State& state) : state_(state) {}

  bool Read(bool& value);
  bool Read(int& value);
  bool Read(int64_t& value);
  bool Read(float& value);
  bool Read(double& value);
  bool Read(std::string& value);
  bool Read(Json& value);
  bool ReadRecord(void* record, const TypeInfo& info);
  // True, and the value is used up, when it is null.
  bool TakeNull();

  template <typename Function>
  bool EachItem(Function function) {
    return EachItem(&function, [](void* context, JsonCursor& item) {
      (*static_cast<Function*>(context))(item);
    });
  }
  template <typename Function>
  bool EachMember(Function function) {
    return EachMember(&function, [](void* context, std::string_view key, JsonCursor& member) {
      (*static_cast<Function*>(context))(key, member);
    });
  }

  // How many items this list will have, judged by the first `read` ones. Only the outermost list
  // can tell; others answer `read`.
  size_t LikelyCount(size_t read) const;

  // Adds a line to what the caller is told.
  void Report(std::string_view problem);
  // What has been added so far, which the caller then is not told.
  std::string TakeProblems();

 private:
  bool EachItem(void* context, void (*item)(void*, JsonCursor&));
  bool EachMember(void* context, void (*member)(void*, std::string_view, JsonCursor&));
  bool ReadMember(void* record, const Field& field);
  State& state_;
};

// ---------------------------------------------------------------------------------------------
// How each kind of type is read, written and copied. A new kind adds a specialisation of
// ValueTraits with Read and Write, and with Redirect where it refers to objects.

template <typename T>
struct ValueTraits;

template <typename T>
concept HasFields = requires {
  typename T::FieldsOf;
};
template <typename T>
concept IsMap = requires(T map) {
  typename T::key_type;
  typename T::mapped_type;
  map.begin();
};
template <typename T>
concept HasRedirect = requires(T& value, const CopyMap& copies) {
  ValueTraits<T>::Redirect(value, copies);
};

template <typename T>
constexpr ValueKind KindOf() {
  if constexpr (std::is_same_v<T, bool>) return ValueKind::Bool;
  if constexpr (std::is_same_v<T, int>) return ValueKind::Int;
  if constexpr (std::is_same_v<T, int64_t>) return ValueKind::Long;
  if constexpr (std::is_same_v<T, float>) return ValueKind::Float;
  if constexpr (std::is_same_v<T, double>) return ValueKind::Double;
  if constexpr (std::is_same_v<T, std::string>) return ValueKind::Text;
  if constexpr (HasFields<T>) return ValueKind::Record;
  return ValueKind::Other;
}

template <typename T>
constexpr ValueType MakeValueType() {
  ValueType type{KindOf<T>(),
                 [](void* value, JsonCursor& json) {
                   return ValueTraits<T>::Read(*static_cast<T*>(value), json);
                 },
                 [](const void* value, std::string& json) {
                   ValueTraits<T>::Write(*static_cast<const T*>(value), json);
                 },
                 nullptr,
                 nullptr,
                 nullptr};
  if constexpr (std::is_copy_assignable_v<T>) {
    type.copy = [](void* to, const void* from) {
      *static_cast<T*>(to) = *static_cast<const T*>(from);
    };
  }
  if constexpr (HasFields<T>) type.info = &T::Info;
  if constexpr (HasRedirect<T>) {
    type.redirect = [](void* value, const CopyMap& copies) {
      ValueTraits<T>::Redirect(*static_cast<T*>(value), copies);
    };
  }
  return type;
}

template <typename T>
inline constexpr ValueType kTypeOf = MakeValueType<T>();

bool ReadJsonValue(std::string text, void* value, const ValueType& type, std::string* problems);
void AppendJson(std::string& out, bool value);
void AppendJson(std::string& out, int64_t value);
void AppendJson(std::string& out, uint64_t value);
void AppendJson(std::string& out, float value);
void AppendJson(std::string& out, double value);
void AppendJson(std::string& out, std::string_view value);
void AppendJson(std::string& out, const Json& value);
void AppendJsonRecord(std::string& out, const void* record, const TypeInfo& info);
// Whole numbers as keys; false when `text` is none that fits.
bool ParseJsonKey(std::string_view text, int64_t& key);

template <typename T>
requires(std::is_floating_point_v<T> || std::is_same_v<T, bool> || std::is_same_v<T, int> ||
         std::is_same_v<T, int64_t> || std::is_same_v<T, std::string> ||
         std::is_same_v<T, Json>) struct ValueTraits<T> {
  static bool Read(T& value, JsonCursor& json) { return json.Read(value); }
  static void Write(const T& value, std::string& json) {
    if constexpr (std::is_same_v<T, int>) {
      AppendJson(json, int64_t{value});
    } else if constexpr (std::is_same_v<T, std::string>) {
      AppendJson(json, std::string_view(value));
    } else {
      AppendJson(json, value);
    }
  }
};

template <typename T>
requires(std::is_integral_v<T> && !std::is_same_v<T, bool> && !std::is_same_v<T, int> &&
         !std::is_same_v<T, int64_t>) struct ValueTraits<T> {
  static bool Read(T& value, JsonCursor& json) {
    int64_t whole;
    if (!json.Read(whole) || !std::in_range<T>(whole)) return false;
    value = static_cast<T>(whole);
    return true;
  }
  static void Write(const T& value, std::string& json) {
    AppendJson(json,
               static_cast<std::conditional_t<std::is_signed_v<T>, int64_t, uint64_t>>(value));
  }
};

template <typename T>
requires std::is_enum_v<T>
struct ValueTraits<T> {
  static bool Read(T& value, JsonCursor& json) {
    int64_t number;
    if (json.Read(number)) {
      value = static_cast<T>(number);
      return true;
    }
    std::string name;
    return json.Read(name) && FromName(value, name);
  }
  static void Write(const T& value, std::string& json) {
    AppendJson(json, static_cast<int64_t>(value));
  }
  static bool FromName(T& value, std::string_view name) {
    if constexpr (requires { NamesOf(value); }) {
      int index = 0;
      for (std::string_view known : NamesOf(value)) {
        if (known == name) {
          value = static_cast<T>(index);
          return true;
        }
        ++index;
      }
    }
    return false;
  }
};

template <HasFields T>
struct ValueTraits<T> {
  static bool Read(T& value, JsonCursor& json) { return json.ReadRecord(&value, T::Info()); }
  static void Write(const T& value, std::string& json) {
    AppendJsonRecord(json, &value, T::Info());
  }
  static void Redirect(T& value, const CopyMap& copies) { T::Info().Redirect(&value, copies); }
};

template <typename T, typename Allocator>
struct ValueTraits<std::vector<T, Allocator>> {
  using List = std::vector<T, Allocator>;
  static bool Read(List& list, JsonCursor& json) {
    if (json.TakeNull()) return list.clear(), true;
    bool started = false;
    auto start = [&] {
      if (!started) list.clear();
      started = true;
    };
    bool isArray = json.EachItem([&](JsonCursor& item) {
      start();
      // Short lists of numbers fit into the least that memory is handed out in.
      if (sizeof(T) <= 8 && list.empty()) list.reserve(16 / sizeof(T));
      // Long tables of large records would otherwise be moved again and again while they grow.
      if (list.size() == 8) list.reserve(json.LikelyCount(8));
      if constexpr (std::is_same_v<T, bool>) {
        bool value = false;
        if (!item.Read(value)) item.Report("a list entry has the wrong type");
        list.push_back(value);
      } else if (!ValueTraits<T>::Read(list.emplace_back(), item)) {
        item.Report("a list entry has the wrong type");
      }
    });
    if (isArray) start();
    return isArray;
  }
  static void Write(const List& list, std::string& json) {
    json += '[';
    for (size_t i = 0; i < list.size(); ++i) {
      if (i) json += ',';
      ValueTraits<T>::Write(list[i], json);
    }
    json += ']';
  }
  static void Redirect(List& list, const CopyMap& copies) requires HasRedirect<T> {
    for (T& value : list) ValueTraits<T>::Redirect(value, copies);
  }
};

// A list of fixed length: what the text has too few of stays, what it has too many of is left out.
template <typename T, size_t kCount>
struct ValueTraits<std::array<T, kCount>> {
  static bool Read(std::array<T, kCount>& list, JsonCursor& json) {
    size_t i = 0;
    return json.EachItem([&](JsonCursor& item) {
      if (i < kCount && !ValueTraits<T>::Read(list[i], item)) {
        item.Report("a list entry has the wrong type");
      }
      ++i;
    });
  }
  static void Write(const std::array<T, kCount>& list, std::string& json) {
    json += '[';
    for (size_t i = 0; i < kCount; ++i) {
      if (i) json += ',';
      ValueTraits<T>::Write(list[i], json);
    }
    json += ']';
  }
};

template <IsMap Map>
struct ValueTraits<Map> {
  using Key = typename Map::key_type;
  using Value = typename Map::mapped_type;

  static bool Read(Map& map, JsonCursor& json) {
    if (json.TakeNull()) return map = Map(), true;
    Map read;
    bool isObject = json.EachMember([&](std::string_view text, JsonCursor& member) {
      Key key{};
      if (!ReadKey(text, key)) return member.Report("a key has the wrong type");
      if (!ValueTraits<Value>::Read(read[key], member)) {
        member.Report("the value of key \"" + std::string(text) + "\" has the wrong type");
      }
    });
    if (isObject) map = std::move(read);
    return isObject;
  }
  static void Write(const Map& map, std::string& json) {
    json += '{';
    bool first = true;
    for (const auto& [key, value] : map) {
      if (!first) json += ',';
      first = false;
      if constexpr (std::is_same_v<Key, std::string>) {
        AppendJson(json, std::string_view(key));
      } else {
        AppendJson(json, std::string_view(std::to_string(static_cast<int64_t>(key))));
      }
      json += ':';
      ValueTraits<Value>::Write(value, json);
    }
    json += '}';
  }

 private:
  static bool ReadKey(std::string_view text, Key& key) {
    if constexpr (std::is_same_v<Key, std::string>) {
      key = text;
      return true;
    } else {
      int64_t number;
      if (!ParseJsonKey(text, number)) return false;
      key = static_cast<Key>(number);
      return static_cast<int64_t>(key) == number;
    }
  }
};

template <typename Pointer>
struct PointerTraits {
  static bool Read(Pointer& pointer, JsonCursor& json) {
    if (json.TakeNull()) return pointer.reset(), true;
    using T = std::remove_const_t<std::remove_reference_t<decltype(*pointer)>>;
    if constexpr (std::is_same_v<Pointer, std::optional<T>>) {
      T value{};
      return ValueTraits<T>::Read(value, json) && (pointer = std::move(value), true);
    } else {
      auto value = std::make_unique<T>();
      return ValueTraits<T>::Read(*value, json) && (pointer = std::move(value), true);
    }
  }
  static void Write(const Pointer& pointer, std::string& json) {
    using T = std::remove_const_t<std::remove_reference_t<decltype(*pointer)>>;
    if (pointer) {
      ValueTraits<T>::Write(*pointer, json);
    } else {
      json += "null";
    }
  }
};
template <typename T>
struct ValueTraits<std::optional<T>> : PointerTraits<std::optional<T>> {};
template <typename T>
struct ValueTraits<std::shared_ptr<T>> : PointerTraits<std::shared_ptr<T>> {};
template <typename T>
struct ValueTraits<std::unique_ptr<T>> : PointerTraits<std::unique_ptr<T>> {};

template <typename Type, auto kGet, auto kSet>
constexpr auto PropertyRedirect() {
  using Value = std::remove_cvref_t<decltype((std::declval<const Type&>().*kGet)())>;
  void (*redirect)(void*, const CopyMap&) = nullptr;
  if constexpr (HasRedirect<Value>) {
    redirect = [](void* record, const CopyMap& copies) {
      Value value = (static_cast<const Type*>(record)->*kGet)();
      ValueTraits<Value>::Redirect(value, copies);
      (static_cast<Type*>(record)->*kSet)(std::move(value));
    };
  }
  return redirect;
}

// A property: the functions get the record and call its getter and setter.
template <typename Type, auto kGet, auto kSet>
constexpr ValueType MakePropertyType() {
  using Value = std::remove_cvref_t<decltype((std::declval<const Type&>().*kGet)())>;
  return {ValueKind::Other,
          [](void* record, JsonCursor& json) {
            Value value = (static_cast<const Type*>(record)->*kGet)();
            if (!ValueTraits<Value>::Read(value, json)) return false;
            (static_cast<Type*>(record)->*kSet)(std::move(value));
            return true;
          },
          [](const void* record, std::string& json) {
            ValueTraits<Value>::Write((static_cast<const Type*>(record)->*kGet)(), json);
          },
          [](void* to, const void* from) {
            (static_cast<Type*>(to)->*kSet)((static_cast<const Type*>(from)->*kGet)());
          },
          nullptr,
          PropertyRedirect<Type, kGet, kSet>()};
}
template <typename Type, auto kGet, auto kSet>
inline constexpr ValueType kPropertyOf = MakePropertyType<Type, kGet, kSet>();

// Where a base stands in the type. Any address but zero will do to learn it.
template <typename Type, typename Base>
ptrdiff_t BaseOffset() {
  Type* type = reinterpret_cast<Type*>(uintptr_t{1} << 16);
  return reinterpret_cast<char*>(static_cast<Base*>(type)) - reinterpret_cast<char*>(type);
}

template <typename Type, typename Base>
TypeInfo MakeTypeInfo(std::string_view name, const Field* fields, size_t count) {
  if constexpr (std::is_void_v<Base>) {
    return TypeInfo(name, nullptr, 0, fields, count);
  } else {
    return TypeInfo(name, &Base::Info(), BaseOffset<Type, Base>(), fields, count);
  }
}

#define FIELDS(Type, Base, ...)                                                                  \
 public:                                                                                         \
  using FieldsOf = Type;                                                                         \
  using FieldsBase = Base;                                                                       \
  static const TypeInfo& Info() {                                                                \
    static const Field fields[] = {FOR_EACH(FIELDS_ENTRY, Type, __VA_ARGS__) Field{}};           \
    static const TypeInfo info = MakeTypeInfo<Type, Base>(#Type, fields, std::size(fields) - 1); \
    return info;                                                                                 \
  }

// A name alone is a member; three in brackets are a property.
#define FIELDS_ENTRY(Type, entry) \
  FIELDS_PICK(FIELDS_IS_PROPERTY entry, FIELDS_PROPERTY, FIELDS_MEMBER)(Type, entry)
#define FIELDS_IS_PROPERTY(...) ~, ~
#define FIELDS_PICK(...) FIELDS_PICK_THIRD(__VA_ARGS__, ~)
#define FIELDS_PICK_THIRD(a, b, c, ...) c
#define FIELDS_MEMBER(Type, member) \
  Field{#member, offsetof(Type, member), &kTypeOf<decltype(Type::member)>},
#define FIELDS_PROPERTY(Type, entry) FIELDS_PROPERTY_OF(Type, FIELDS_OPEN entry)
#define FIELDS_OPEN(...) __VA_ARGS__
#define FIELDS_PROPERTY_OF(Type, ...) FIELDS_PROPERTY_PARTS(Type, __VA_ARGS__)
#define FIELDS_PROPERTY_PARTS(Type, name, Get, Set) \
  Field{#name, 0, &kPropertyOf<Type, &Type::Get, &Type::Set>},

template <typename T>
bool ReadJson(std::string text, T& value, std::string* problems) {
  return ReadJsonValue(std::move(text), &value, kTypeOf<T>, problems);
}

template <typename T>
std::string WriteJson(const T& value) {
  std::string json;
  ValueTraits<T>::Write(value, json);
  return json;
}

std::string TextOf(const Json& json);
template <std::same_as<Json> Tree, typename T>
bool ReadJson(const Tree& json, T& value, std::string* problems) {
  return ReadJsonValue(TextOf(json), &value, kTypeOf<T>, problems);
}

template <typename Member, typename Record>
auto* FindMember(Record& record, std::string_view name) {
  using Result = std::conditional_t<std::is_const_v<Record>, const Member, Member>;
  using Byte = std::conditional_t<std::is_const_v<Record>, const char, char>;
  const Field* field = std::remove_const_t<Record>::Info().Find(name);
  bool fits = field && field->type == &kTypeOf<Member>;
  return fits ? reinterpret_cast<Result*>(reinterpret_cast<Byte*>(&record) + field->offset)
              : nullptr;
}
