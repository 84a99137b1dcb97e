/*
 * Turns a role number into a sprite name and puts it on the sprite, preferring the names set for
 * this component over the usual ones. Setup and Show store the role and end in Refresh, which also
 * runs on enabling.
 */
#include "ui/framework/widgets/RoleIconDisplayer.h"

#include <iterator>

#include "engine/widgets/Sprite.h"

REGISTER_COMPONENT(RoleIconDisplayer);

std::string RoleIconDisplayer::GetSpriteName(int role, bool big) const {
  static constexpr const char* kNames[] = {"icon_job_atk", "icon_job_def", "icon_job_heal"};
  const auto& own = big ? overwriteRoleBigSpriteNameDic : overwriteRoleSpriteNameDic;
  if (const std::string* name = own.Find(role)) return *name;
  if (role < 0 || role >= std::ssize(kNames)) return {};
  return std::string(kNames[role]) + (big ? "_b" : "");
}

void RoleIconDisplayer::Setup(int role) {
  this->role = role;
  Refresh();
}

void RoleIconDisplayer::Show(int role) {
  this->role = role;
  SetActive(true);
  // Comes after the activation, so that a role without a sign can still hide the object.
  Refresh();
}

void RoleIconDisplayer::Refresh() {
  const std::string name = GetSpriteName(role, isBig);
  if (iconSprite) {
    iconSprite->SetSpriteName(name);
    iconSprite->SetEnabled(!name.empty());
    if (makePixelPerfect) iconSprite->MakePixelPerfect();
  }
  // Setup does not undo this; Show does.
  if (disactiveWhenInvalid && (!iconSprite || name.empty())) SetActive(false);
}
