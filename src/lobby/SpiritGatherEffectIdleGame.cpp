/*
 * Fills UIPorts during static initialisation, so that screens can start the effect; without an
 * instance the call does nothing.
 */
#include "lobby/SpiritGatherEffectIdleGame.h"

#include "core/Port.h"
#include "ui/framework/Ports.h"

REGISTER_COMPONENT(SpiritGatherEffectIdleGame);

namespace {
const FillPort<UIPorts> filled([](UIPorts& ports) {
  ports.playGatherEffect = [] {
    if (SpiritGatherEffectIdleGame::ins) SpiritGatherEffectIdleGame::ins->Play();
  };
});
}  // namespace
