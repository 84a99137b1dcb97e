// The icon of the player's own character, drawn in parts: shows those of the chosen hair and face.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class Widget;

// On each part of the icon.
class CharIconHelperTag : public Component {
 public:
  // The whole icon stands at `baseDepth`; what the part has of its own is added.
  void SetDepth(int baseDepth);

  // "Hair2", "Face1" ...; a part without a tag is always seen.
  std::string Tag;
  // The one on the same object unless set.
  Ref<Widget> widget;

 private:
  int origDepth_ = 0;
  bool initialDone_ = false;

  FIELDS(CharIconHelperTag, Component, Tag, widget)
};

class CharIconHelper : public Component {
 public:
  void Setup(int hair, int face, int baseDepth);
  void Refresh();

  std::vector<Ref<CharIconHelperTag>> Tags;
  int HairID = 1, FaceID = 1;
  // 0 leaves the parts where they are.
  int baseDepth = 0;

  FIELDS(CharIconHelper, Component, Tags, HairID, FaceID, baseDepth)
  OPERATIONS(CharIconHelper, Refresh)
};
