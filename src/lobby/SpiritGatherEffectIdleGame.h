// The lobby's own sparks, which fly to the purse when rewards have been gathered. Screens start
// them with UIPorts::playGatherEffect.
#pragma once

#include "ui/display/effects/WidgetSpiritGatherEffect.h"

class SpiritGatherEffectIdleGame : public WidgetSpiritGatherEffect {
 public:
  // None outside the lobby.
  static inline Ref<SpiritGatherEffectIdleGame> ins;

  void created() override { ins = this; }

 private:
  FIELDS(SpiritGatherEffectIdleGame, WidgetSpiritGatherEffect)
};
