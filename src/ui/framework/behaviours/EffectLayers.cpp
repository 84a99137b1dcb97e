/*
 * Adds the sorting order of a panel or renderer to particle effects and moves their objects to its
 * layer. Each enabled() settles its target, then hands order and layer to the shared Adjust.
 */
#include "ui/framework/behaviours/EffectLayers.h"

#include <utility>

#include "engine/particles/ParticleEffect.h"
#include "engine/widgets/Panel.h"

REGISTER_COMPONENT(FxLayerControlByPanel);
REGISTER_COMPONENT(FxLayerControlByParent);

void FxLayerControl::Adjust(int sortingOrder, int layer) {
  // Orders are added up, so a second pass would shift twice: 2 below a panel at 10 becomes 12,
  // then 22. Without a target this is never reached, and the next enabling tries again.
  if (std::exchange(isInitialize_, true)) return;
  if (nodes.empty()) {
    const auto below = GetObject().GetAllInChildren<ParticleEffect>(true);
    nodes.assign(below.begin(), below.end());
  }
  for (const Ref<ParticleEffect>& node : nodes) {
    if (!node) continue;
    if (needAutoSetOrder) node->SetSortingOrder(node->SortingOrder() + sortingOrder);
    if (needAutoSetLayer) node->GetObject().SetLayer(layer);
  }
}

void FxLayerControlByPanel::enabled() {
  if (!target) target = GetComponent<Panel>();
  if (target) Adjust(target->sortingOrder, target->GetObject().Layer());
}

void FxLayerControlByParent::enabled() {
  if (!target && GetObject().Parent()) target = GetObject().Parent()->Get<Renderer>();
  if (target) Adjust(target->SortingOrder(), target->GetObject().Layer());
}
