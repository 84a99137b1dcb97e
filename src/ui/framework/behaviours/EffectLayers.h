// Puts the particles below an object into the order and on the layer of what they belong to, once.
// A screen lifts its particles too when it is opened: give those that are handled here an
// IgnoreUIViewFlow.
#pragma once

#include <vector>

#include "engine/objects/ComponentType.h"

class Panel;
class ParticleEffect;
class Renderer;

class FxLayerControl : public Component {
 public:
  // All below it, where none are named.
  std::vector<Ref<ParticleEffect>> nodes;
  bool needAutoSetOrder = true, needAutoSetLayer = true;

 protected:
  void Adjust(int sortingOrder, int layer);

 private:
  // A copy has the shifted orders too.
  bool isInitialize_ = false;

  FIELDS(FxLayerControl, Component, nodes, needAutoSetOrder, needAutoSetLayer, isInitialize_)
};

class FxLayerControlByPanel : public FxLayerControl {
 public:
  // The panel whose order it follows; that of its own object where none is named.
  Ref<Panel> target;

  void enabled() override;

 private:
  FIELDS(FxLayerControlByPanel, FxLayerControl, target)
};

class FxLayerControlByParent : public FxLayerControl {
 public:
  // The renderer whose order it follows; that of its parent where none is named.
  Ref<Renderer> target;

  void enabled() override;

 private:
  FIELDS(FxLayerControlByParent, FxLayerControl, target)
};
