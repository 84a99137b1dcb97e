// How points, rectangles and colours are written in records and templates: [x, y], [x, y, z],
// [middle x, middle y, width, height] and "RRGGBB" or "RRGGBBAA".
#pragma once

#include "engine/values/Color.h"
#include "engine/values/Fields.h"
#include "engine/values/Vector.h"

// A value that is a row of numbers. What the text has too few of stays as it is.
template <typename T, auto... kParts>
struct NumbersTraits {
  static bool Read(T& value, JsonCursor& json) {
    std::array<float, sizeof...(kParts)> numbers = Parts(value);
    if (!ValueTraits<decltype(numbers)>::Read(numbers, json)) return false;
    size_t i = 0;
    ((kParts(value) = numbers[i++]), ...);
    return true;
  }
  static void Write(const T& value, std::string& json) {
    ValueTraits<std::array<float, sizeof...(kParts)>>::Write(Parts(value), json);
  }

 private:
  static std::array<float, sizeof...(kParts)> Parts(T value) { return {kParts(value)...}; }
};

template <>
struct ValueTraits<Vec2> : NumbersTraits<Vec2, [](Vec2& v) -> float& { return v.x; },
                                         [](Vec2& v) -> float& { return v.y; }> {};
template <>
struct ValueTraits<Vec3> : NumbersTraits<Vec3, [](Vec3& v) -> float& { return v.x; },
                                         [](Vec3& v) -> float& { return v.y; },
                                         [](Vec3& v) -> float& { return v.z; }> {};
template <>
struct ValueTraits<Rect> : NumbersTraits<Rect, [](Rect& r) -> float& { return r.center.x; },
                                         [](Rect& r) -> float& { return r.center.y; },
                                         [](Rect& r) -> float& { return r.size.x; },
                                         [](Rect& r) -> float& { return r.size.y; }> {};

template <>
struct ValueTraits<Color> {
  static bool Read(Color& color, JsonCursor& json) {
    std::string text;
    return json.Read(text) && Color::Parse(text, color);
  }
  static void Write(const Color& color, std::string& json) {
    AppendJson(json, std::string_view(color.ToHex()));
  }
};
