/*
 * Holds what a widget shows and tells the Painter or the panel's mesh when that changes. Depth and
 * shader only affect the order of drawing, so they go to the mesh; colour and pivot go through
 * Redraw, which has the quads made anew. Joining and leaving the lists follows the widget's being
 * shown.
 */
#include "engine/widgets/Widget.h"

#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/PanelMesh.h"
#include "engine/widgets/Surroundings.h"

REGISTER_COMPONENT(Widget);

Widget::Widget() { drawn_.serial = Painter::NextSerial(); }

Widget::~Widget() { Painter::Remove(*this); }

void Widget::JoinLists() {
  GetObject().Observe(true);
  Painter::Add(*this);
}

void Widget::LeaveLists() { Painter::Remove(*this); }

void Widget::SetDepth(int depth) {
  if (depth_ == depth) return;
  depth_ = depth;
  if (drawn_.panel) drawn_.panel->mesh_->ChangeOrder();
}

void Widget::SetColor(const ::Color& color) {
  if (color_ == color) return;
  bool isFaded = color_.a != color.a;
  color_ = color;
  Redraw();
  // Only a change of opacity reaches the widgets below; red to blue at equal alpha resettles
  // nothing.
  if (isFaded && IsActiveAndEnabled() && !GetObject().Children().empty()) {
    Painter::Resettle(GetObject());
  }
}

void Widget::SetAlpha(float alpha) { SetColor(color_.WithAlpha(alpha)); }

void Widget::SetShader(const ::Shader& shader) {
  if (shader_ == shader) return;
  shader_ = shader;
  // Drawn in one go with other neighbours from now on.
  if (drawn_.panel) drawn_.panel->mesh_->ChangeOrder();
}

void Widget::SetPivot(Vec2 pivot) {
  pivot_ = pivot;
  Redraw();
}

Rect Widget::Area() const {
  // Comes first because it may set the size read next. Pivot (0, 0) with size 100 by 40 puts the
  // centre at (50, 20).
  FitObject();
  Vec2 size = Size();
  return {{(0.5f - pivot_.x) * size.x, (0.5f - pivot_.y) * size.y}, size};
}

std::array<Vec3, 4> Widget::WorldCorners() const { return CornersOf(Area(), GetObject().World()); }

bool Widget::Covers(Vec3 world) const { return Area().Contains(GetObject().ToLocal(world).XY()); }

float Widget::FinalAlpha() const { return Surroundings::Of(GetObject()).alpha * color_.a; }

void Widget::Redraw() {
  // Marked even while hidden, when the Painter is not told.
  drawn_.quadsAreOld = true;
  if (IsActiveAndEnabled()) Painter::Change(*this);
}

float Widget::PixelScale() const { return Painter::Density() * drawn_.letterScale; }
