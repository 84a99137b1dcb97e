// The sign of a card's role in battle: attacker, defender or healer.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"
#include "engine/values/OrderedMap.h"

class Sprite;

class RoleIconDisplayer : public Component {
 public:
  int Role() const { return role; }
  void Setup(int role);
  // Shows the object too.
  void Show(int role);
  void Refresh();
  // Empty for a role without a sign.
  std::string GetSpriteName(int role, bool big) const;

  // By role, in place of the usual names.
  OrderedMap<int, std::string> overwriteRoleSpriteNameDic, overwriteRoleBigSpriteNameDic;
  Ref<Sprite> iconSprite;
  bool makePixelPerfect = false, isBig = false;
  // Hides the object while there is no sign.
  bool disactiveWhenInvalid = true;

  void enabled() override { Refresh(); }

 private:
  int role = -1;

  FIELDS(RoleIconDisplayer, Component, overwriteRoleSpriteNameDic, overwriteRoleBigSpriteNameDic,
         iconSprite, makePixelPerfect, isBig, disactiveWhenInvalid, role)
};
