#include "lobby/LobbyRewards.h"

#include <utility>

#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/Ports.h"
#include "ui/framework/Ports.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(LobbyRewards);

void LobbyRewards::TriggerGachaAnimate(int skipType, bool isRelayBGM) {
  // The wish holds until the last reward, however many are passed over on the way.
  replaysMusic_ |= isRelayBGM;
  if (skipType != 0) gachaAnimateQueue.clear();
  while (!gachaAnimateQueue.empty()) {
    const Stuff reward = gachaAnimateQueue.front();
    gachaAnimateQueue.pop_front();
    if (ShowGachaAnimate(reward)) return;
  }
  if (const Action end = gachaAnimateEndCallback) end();
  UIPorts::Current().showCardArtwork(true);
  if (std::exchange(replaysMusic_, false)) GetObject().GetOrAdd<LobbyDisplay>().ReplayBGM();
}

bool LobbyRewards::ShowGachaAnimate(const Stuff& actualReward) {
  Ref<LobbyRewards> self = this;
  Object* screen = LobbyPorts::Current().presentReward(
      actualReward, [self] { self->TriggerGachaAnimate(0, false); },
      [self] { self->TriggerGachaAnimate(1, false); });
  if (!screen) {
    LogWarning("Cannot find currectly card animate prefab.");
    return false;
  }
  UIViewFlow::PutUIToTheTop(*screen);
  screen->SetActive(true);
  return true;
}
