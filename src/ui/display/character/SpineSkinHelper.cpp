/*
 * Builds one skin from the names that `Parts` returns and puts it on the figure. A derived class
 * changes just the names. New ids show only after `Refresh`.
 */
#include "ui/display/character/SpineSkinHelper.h"

#include "engine/figures/Figure.h"
#include "ui/display/character/SpineExtention.h"

REGISTER_COMPONENT(SpineSkinHelper);
REGISTER_COMPONENT(SpineAvatarHelper);

void SpineSkinHelper::Refresh() {
  FigurePose* pose = Skeleton ? Skeleton->Pose() : nullptr;
  if (!pose) return;
  pose->SetSkin(SpineExtention::MakeSkin(pose->Data(), "Custom", Parts()));
  pose->Rest();
  Skeleton->Refresh();
}

std::vector<std::string> SpineSkinHelper::Parts() const {
  return {"face" + std::to_string(FaceID), "hair" + std::to_string(HairID)};
}

std::vector<std::string> SpineAvatarHelper::Parts() const {
  // Gender 1, face 2 and hair 3 give "1", "1_face2" and "1_hair3".
  const std::string gender = std::to_string(Gender);
  return {gender, gender + "_face" + std::to_string(FaceID),
          gender + "_hair" + std::to_string(HairID)};
}
