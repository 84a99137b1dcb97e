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

// Named, because lambdas in their place are numbered anew in each file, which the linker mixes up.
namespace VectorParts {
template <typename T>
float& X(T& vector) {
  return vector.x;
}
template <typename T>
float& Y(T& vector) {
  return vector.y;
}
inline float& Z(Vec3& vector) { return vector.z; }
inline float& MiddleX(Rect& rect) { return rect.center.x; }
inline float& MiddleY(Rect& rect) { return rect.center.y; }
inline float& Width(Rect& rect) { return rect.size.x; }
inline float& Height(Rect& rect) { return rect.size.y; }
}  // namespace VectorParts

template <>
struct ValueTraits<Vec2> : NumbersTraits<Vec2, VectorParts::X<Vec2>, VectorParts::Y<Vec2>> {};
template <>
struct ValueTraits<Vec3>
    : NumbersTraits<Vec3, VectorParts::X<Vec3>, VectorParts::Y<Vec3>, VectorParts::Z> {};
template <>
struct ValueTraits<Rect> : NumbersTraits<Rect, VectorParts::MiddleX, VectorParts::MiddleY,
                                         VectorParts::Width, VectorParts::Height> {};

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
