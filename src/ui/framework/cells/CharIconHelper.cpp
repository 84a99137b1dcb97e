/*
 * Shows the parts of an icon whose tag matches the chosen hair or face, or is empty, and hides the
 * rest. Setup stores the choice and runs Refresh, which passes a base depth other than 0 to the
 * parts it shows.
 */
#include "ui/framework/cells/CharIconHelper.h"

#include "engine/widgets/Widget.h"

REGISTER_COMPONENT(CharIconHelperTag);
REGISTER_COMPONENT(CharIconHelper);

void CharIconHelperTag::SetDepth(int baseDepth) {
  if (!widget) widget = GetComponent<Widget>();
  if (!widget) return;
  // Read only once, since the widget's depth is overwritten below: an own depth of 3 gives 13 on
  // base 10 and 23 on base 20, not 33.
  if (!initialDone_) origDepth_ = widget->Depth();
  initialDone_ = true;
  widget->SetDepth(baseDepth + origDepth_);
}

void CharIconHelper::Setup(int hair, int face, int newBaseDepth) {
  HairID = hair;
  FaceID = face;
  baseDepth = newBaseDepth;
  Refresh();
}

void CharIconHelper::Refresh() {
  const std::string hair = "Hair" + std::to_string(HairID);
  const std::string face = "Face" + std::to_string(FaceID);
  for (const auto& part : Tags) {
    if (!part) continue;
    bool isSeen = part->Tag.empty() || part->Tag == hair || part->Tag == face;
    part->SetActive(isSeen);
    if (isSeen && baseDepth != 0) part->SetDepth(baseDepth);
  }
}
