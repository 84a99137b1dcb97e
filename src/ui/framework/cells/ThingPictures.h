// What the cells of things have in common: the pictures that say how rare something is, and the
// value by which their list is sorted.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/Ref.h"

class Label;
class Sprite;
struct SerialDataInfo;

namespace ThingPictures {
void ShowRareIcon(Sprite* icon, int rare);
// The frame of that rarity.
void ShowBorder(Sprite* border, int rare);
// False without a prefix.
bool ShowRankBorder(Sprite* border, const std::string& prefix, int rare);
// False when the record has no frame of its own.
bool ShowOwnBorder(Sprite* border, const SerialDataInfo& info);
void ShowSecondIcons(const std::vector<Ref<Sprite>>& icons, const SerialDataInfo& info);
void Hide(Sprite* sprite);

// The name of the sort key and the value, or nothing for -1 and for keys whose numbers only make an
// order. True when there is a value.
bool ShowSortValue(Label* nameLabel, Label* valueLabel, const std::string& sortType, double value);
}  // namespace ThingPictures
