/*
 * Keeps one copy of an icon template below a parent and gives it the avatar's hair and face at
 * every call.
 */
#include "ui/display/character/LayeredIcon.h"

#include "core/files/FileManager.h"
#include "engine/objects/Object.h"
#include "engine/packages/TemplateAsset.h"
#include "model/account/UserInfo.h"
#include "ui/framework/cells/CharIconHelper.h"

bool LayeredIcon::Show(Object& parent, const std::string& package, const std::string& asset,
                       const UserInfo& avatar, int baseDepth) {
  parent.SetActive(true);
  if (gender_ != avatar.gender || !icon_) {
    if (icon_) icon_->GetObject().Destroy();
    // Kept even if the load fails: the empty `icon_` makes the next call try again.
    gender_ = avatar.gender;
    auto icon = FileManager::LoadPrefab(package, asset);
    icon_ = icon ? Object::Copy(icon->Original(), &parent).Get<CharIconHelper>() : nullptr;
  }
  if (icon_) icon_->Setup(avatar.hairID, avatar.faceID, baseDepth);
  return static_cast<bool>(icon_);
}
