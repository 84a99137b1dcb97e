// The face of the player's own character, put together from the parts that the player has chosen.
#pragma once

#include <optional>
#include <string>

#include "engine/objects/Ref.h"

class CharIconHelper;
class Object;
enum class Gender;
struct UserInfo;

class LayeredIcon {
 public:
  // Below `parent`, which is shown. The template is loaded again only for another gender; false
  // when there is none.
  bool Show(Object& parent, const std::string& package, const std::string& asset,
            const UserInfo& avatar, int baseDepth);

 private:
  std::optional<Gender> gender_;
  Ref<CharIconHelper> icon_;
};
