/*
 * Fits the interface to the screen with two independent components. One switches its anchor off,
 * waits for a frame in which no clip plays, shifts its object by the inset of its side plus an
 * offset and then switches itself off. The other picks a reference height by the screen's height
 * divided by its width and hands the size to the interface root and to the panel's clip area.
 */
#include "ui/framework/widgets/ScreenFitting.h"

#include "engine/clips/ClipPlayer.h"
#include "engine/device/Device.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "masterdata/lobby/DeviceInformationData.h"

REGISTER_COMPONENT(FittingToSafeArea);
REGISTER_COMPONENT(UIRootMobile);

namespace {
using Side = FittingToSafeArea::Side;

struct Insets {
  float left, right, top, bottom;
};

// All four are distances from the screen's edges. The safe area counts y from the bottom, so on a
// screen 2400 high a safe top of 2300 gives a top inset of 100.
Insets InsetsOfDevice() {
  if (auto info =
          DeviceInformationData::GetInstance().GetDeviceModelInfo(Device::Current().model)) {
    return {static_cast<float>(info->paddingLeft), static_cast<float>(info->paddingRight),
            static_cast<float>(info->paddingTop), static_cast<float>(info->paddingBottom)};
  }
  const Rect safe = Painter::SafeArea();
  const Vec2 screen = Painter::ScreenSize();
  return {safe.Left(), screen.x - safe.Right(), screen.y - safe.Top(), safe.Bottom()};
}

// Relies on the order of Side, which runs clockwise from BottomLeft = 0 to Bottom = 7. A corner
// falls into two ranges and moves both ways: TopRight = 4 goes left and down.
Vec2 WayFrom(Side side, const Insets& insets) {
  Vec2 way;
  if (side <= Side::TopLeft) way.x = insets.left;
  if (side >= Side::TopRight && side <= Side::BottomRight) way.x = -insets.right;
  if (side >= Side::TopLeft && side <= Side::TopRight) way.y = -insets.top;
  if (side == Side::BottomLeft || side >= Side::BottomRight) way.y = insets.bottom;
  return way;
}

struct Shape {
  float height, ratio;
  // The screen is of an extreme kind, for which the height is kept.
  bool isExtreme;
};

Shape ShapeFor(float ratio, const UIRootMobile& root) {
  constexpr float k16to9 = 16.f / 9, k4to3 = 4.f / 3;
  if (ratio >= k16to9 || root.fixedTo16_9) return {1136, k16to9, ratio > k16to9};
  if (ratio >= 1.6f || root.fixedTo16_10) return {1024, 1.6f, false};
  if (ratio >= 1.5f) return {960, 1.5f, false};
  return {854, k4to3, ratio < k4to3};
}
}  // namespace

void FittingToSafeArea::enabled() {
  Anchor* anchor = GetComponent<Anchor>();
  if (!anchor || !anchor->IsEnabled()) return;
  anchor->Hold();
  anchor->SetEnabled(false);
}

void FittingToSafeArea::frame() {
  const ClipPlayer* clips = GetComponent<ClipPlayer>();
  if (clips && clips->IsEnabled() && clips->IsPlaying()) return;
  const Vec2 way = WayFrom(side, InsetsOfDevice()) + pixelOffset;
  GetObject().SetPosition(GetObject().Position() + Vec3{way.x, way.y, 0});
  // The shift is added to the present position, so staying enabled would push the object further
  // in each frame.
  SetEnabled(false);
}

void UIRootMobile::ApplyChange() {
  const Vec2 screen = Painter::ScreenSize();
  InterfaceRoot* root = GetComponent<InterfaceRoot>();
  if (!root || screen.x <= 0) return;
  const float ratio = screen.y / screen.x;
  const Shape shape = ShapeFor(ratio, *this);
  height = shape.height;
  // A ratio of 1.7 takes the 1.6 shape and grows to about 1.7 / 1.6 * 1024 = 1088. A ratio of 2 is
  // extreme and keeps 1136.
  const bool growsTaller = ratio > shape.ratio && !shape.isExtreme;
  root->width = static_cast<int>(width);
  root->height = static_cast<int>(growsTaller ? ratio / shape.ratio * height : height);
  // On an exact match the root keeps the fit it had.
  if (ratio != shape.ratio) {
    root->fitHeight = ratio < shape.ratio;
    root->fitWidth = !root->fitHeight;
  }
  root->Fit();
  if (Panel* panel = GetComponent<Panel>()) {
    panel->clipArea = {{}, {static_cast<float>(root->width), static_cast<float>(root->height)}};
  }
}

float UIRootMobile::ActualHeight() const {
  const InterfaceRoot* root = GetComponent<InterfaceRoot>();
  return root ? static_cast<float>(root->height) : height;
}
