// Two other ways for a scroll view to rest on a child.
#pragma once

#include "engine/values/VectorFields.h"
#include "engine/widgets/CenterOnChild.h"

// Goes no farther than the content reaches, so the first and last children rest at the view's ends.
// The content stands around the view's origin.
class UICenterOnChildLite : public CenterOnChild {
 public:
  // How far from the origin the middle of the view may go. Zero: as the content's size tells at the
  // next centring.
  Vec2 limit;

 protected:
  Vec2 Reachable(const ScrollView& view, Vec2 place) override;

 private:
  FIELDS(UICenterOnChildLite, CenterOnChild, limit)
};

// Children rest at a point of the world instead of the view's middle, from the start on.
class UIFocusOnChild : public CenterOnChild {
 public:
  Vec3 panelCenter;

  void started() override { Recenter(); }

 protected:
  Vec3 RestingPoint(const ScrollView&) const override { return panelCenter; }

 private:
  FIELDS(UIFocusOnChild, CenterOnChild, panelCenter)
};
