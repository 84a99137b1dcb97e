// Skins put together from others that a figure has, as an avatar of a face and hair.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Figure;
class FigureData;
class FigureSkin;

namespace SpineExtention {
// Those that the figure lacks are left out.
std::shared_ptr<const FigureSkin> MakeSkin(const FigureData& data, std::string_view name,
                                           const std::vector<std::string>& skinNames);
// Dresses the figure in all of them.
void CombineSkins(Figure& figure, const std::vector<std::string>& skinNames);
}  // namespace SpineExtention
