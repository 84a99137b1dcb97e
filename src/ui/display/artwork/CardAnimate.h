// Shows the models of some cards for a few seconds, each in a slot of its own, and goes away.
//
//   CardAnimate::Open("screens", "CardAnimate", cardIDs, [self = Ref(this)] { self->SetOut(); });
#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/objects/ComponentType.h"

class CardAnimate : public Component {
 public:
  using Action = std::function<void()>;

  // Stands in the scene by itself. Null when there is no such piece; `endCB` then never runs.
  static CardAnimate* Open(std::string_view bundle, std::string_view asset,
                           const std::vector<int>& cards, Action endCB);
  // An id below 1 leaves its slot as it is. `endCB` runs once, however the piece goes away.
  void Setup(const std::vector<int>& ids, Action endCB);
  void Close();

  // The slots.
  std::vector<Ref<Object>> cards;
  // Seconds that are left.
  float lifeTime = 4;

  void frame() override;
  void destroyed() override { CallEnd(); }

 private:
  void CallEnd();

  Action endCB_;

  FIELDS(CardAnimate, Component, cards, lifeTime)
  OPERATIONS(CardAnimate, Close)
};
