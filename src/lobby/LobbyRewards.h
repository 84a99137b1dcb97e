// Plays rewards one after the other as if each were drawn:
//
//   rewards.gachaAnimateQueue.assign(list.begin(), list.end());
//   rewards.gachaAnimateEndCallback = [] { ... };
//   rewards.TriggerGachaAnimate(0, false);
#pragma once

#include <deque>
#include <functional>

#include "engine/objects/ComponentType.h"
#include "masterdata/items/Stuff.h"

class LobbyRewards : public Component {
 public:
  using Action = std::function<void()>;

  // Goes on with the next one. `skipType` 2 drops all that wait, 1 passes over them; with
  // `isRelayBGM` the lobby's music starts again at the end.
  void TriggerGachaAnimate(int skipType, bool isRelayBGM);

  std::deque<Stuff> gachaAnimateQueue;
  Action gachaAnimateEndCallback;

 private:
  // False when it has no presentation.
  bool ShowGachaAnimate(const Stuff& actualReward);

  bool replaysMusic_ = false;

  FIELDS(LobbyRewards, Component)
};
