// The small figures of a card, for battles and for maps. One that cannot be loaded is replaced by a
// default.
#pragma once

#include <memory>
#include <string>

class Figure;
class Object;
struct CardInformation;
struct UserInfo;

namespace SmallFigures {
using CardPtr = std::shared_ptr<const CardInformation>;
using AvatarPtr = std::shared_ptr<const UserInfo>;

struct Place {
  // The figure is a copy of the template below the parent, or without one the template itself.
  Object* parent = nullptr;
  Object* figure = nullptr;
  int sortingOrder = 0;
};

// Any figure in a place; null when it cannot be loaded.
Figure* Make(const std::string& package, const std::string& asset, const Place& place);

// In place of the old figure; null when there is none.
Figure* Setup_btChar(const CardPtr& card, const AvatarPtr& avatar, Figure* old, const Place& place);
Figure* Setup_mapChar(const CardPtr& card, const AvatarPtr& avatar, Figure* old,
                      const Place& place);
void Clear_sd(Figure* figure);
}  // namespace SmallFigures
