#include "engine/widgets/CenterOnChild.h"

#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"

REGISTER_COMPONENT(CenterOnChild);

void CenterOnChild::enabled() {
  if (ScrollView* view = View()) view->centering_ = this;
}

void CenterOnChild::disabled() {
  ScrollView* view = View();
  if (view && view->centering_ == this) view->centering_ = nullptr;
}

void CenterOnChild::Recenter() {
  ScrollView* view = View();
  if (!view) return;
  Arrangement::RepositionPending(view->GetObject());
  const Object& holder = view->GetObject();
  const Vec2 middle = view->View().center - view->RemainingWay();
  Object* nearest = nullptr;
  float least = 0;
  for (Object* child : GetObject().Children()) {
    if (!child->IsActiveSelf()) continue;
    const float distance = (holder.ToLocal(child->WorldPosition()).XY() - middle).Length();
    if (nearest && distance >= least) continue;
    nearest = child;
    least = distance;
  }
  if (nearest) CenterOn(*nearest);
}

void CenterOnChild::CenterOn(Object& target) {
  ScrollView* view = View();
  if (!view) return;
  centered_ = target;
  const Object& holder = view->GetObject();
  const Vec2 way = view->View().center - holder.ToLocal(target.WorldPosition()).XY();
  view->SpringTo(holder.Position().XY() + way, springStrength, [self = Ref<CenterOnChild>(this)] {
    if (self && self->onFinished) self->onFinished();
  });
  if (onCenter) onCenter(target);
}
