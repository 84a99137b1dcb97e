// The bars over the opponents' heads. Each is seen for a second after it has changed, and goes when
// its fighter is beaten.
#pragma once

#include <map>

#include "battle/session/ObservableBattleState.h"
#include "engine/objects/ComponentType.h"
#include "engine/tweens/Motion.h"

class ProgressBar;
class Widget;

namespace RBattleSystem::Client {

class OverheadBars {
 public:
  struct Parts {
    Ref<Object> object;
    // The bar with all that fades with it.
    Ref<Widget> widget;
    // The second may be missing.
    Ref<ProgressBar> hp, shield;
  };
  // The object must not outlive the list's owner.
  void Add(const ShownUnit& unit, const Parts& parts);
  void SetHidden(bool hide);
  // Null for one who has none.
  Object* Find(int index) const;
  template <typename Visit>
  void ForEach(Visit visit) const {
    for (const auto& [index, bar] : bars_) visit(*bar.object);
  }

 private:
  struct Bar : Parts {
    int maxHP = 1;
    Motion fade;
  };
  static void Slide(Bar& bar, const Ref<ProgressBar>& gauge, int points);

  // By the fighters' indices.
  std::map<int, Bar> bars_;
};

}  // namespace RBattleSystem::Client
