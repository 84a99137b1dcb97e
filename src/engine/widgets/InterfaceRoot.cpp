/*
 * Keeps the shown roots in the order in which they joined, and fits each one's object and camera
 * to the screen. The first of them alone sets the painter's density, since there is one for all.
 */
#include "engine/widgets/InterfaceRoot.h"

#include <algorithm>
#include <vector>

#include "engine/widgets/Camera.h"
#include "engine/widgets/Painter.h"

REGISTER_COMPONENT(InterfaceRoot);

namespace {
std::vector<InterfaceRoot*>& Shown() {
  // Never freed, so a root destroyed while the program exits still finds the list.
  static auto& roots = *new std::vector<InterfaceRoot*>();
  return roots;
}
}  // namespace

InterfaceRoot::~InterfaceRoot() { std::erase(Shown(), this); }

void InterfaceRoot::created() {
  if (!GetCamera()) GetObject().Add<Camera>();
}

void InterfaceRoot::JoinLists() { Shown().push_back(this); }
void InterfaceRoot::LeaveLists() { std::erase(Shown(), this); }

void InterfaceRoot::Fit() {
  Vec2 screen = Painter::ScreenSize();
  if (screen.x <= 0 || screen.y <= 0) return;
  float byHeight = static_cast<float>(height);
  // The height seen when the reference width just fills the screen: 1920 on a screen of 1000 by
  // 2000 gives 3840.
  float byWidth = static_cast<float>(width) * screen.y / screen.x;
  float seen = fitWidth ? (fitHeight ? std::max(byWidth, byHeight) : byWidth) : byHeight;
  if (seen <= 0) return;
  GetObject().SetSize({seen * screen.x / screen.y, seen});
  if (Camera* camera = GetCamera()) camera->size = seen;
  if (this == First()) Painter::SetDensity(screen.y / seen);
}

Rect InterfaceRoot::SafeArea() const {
  Vec2 screen = Painter::ScreenSize();
  Rect safe = Painter::SafeArea();
  // Interface units per pixel, which relies on Fit having set the object's size.
  float unit = screen.y > 0 ? GetObject().Size().y / screen.y : 1;
  return {(safe.center - screen * 0.5f) * unit, safe.size * unit};
}

Camera* InterfaceRoot::GetCamera() const { return GetObject().GetInChildren<Camera>(true); }

InterfaceRoot* InterfaceRoot::First() { return Shown().empty() ? nullptr : Shown().front(); }

void InterfaceRoot::FitAll() {
  for (InterfaceRoot* root : Shown()) root->Fit();
}
