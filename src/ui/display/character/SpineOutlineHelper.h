// An outline around a whole figure.
#pragma once

class Figure;
struct Color;

namespace SpineOutlineHelper {
// The width counts in interface units. May be called in every frame.
void CreateOutline(Figure& source, const Color& color, float width);
void CloseOutLine(Figure& source);
}  // namespace SpineOutlineHelper
