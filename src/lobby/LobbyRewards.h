// Shows the player what they have been given. Most screens only need
//
//   co_await LobbyMode::instance->Rewards().Present(answer, "2_lobby_resultTitle_receiveGifts");
//
// which plays the rewards that have a presentation, one after the other as if each were drawn, and
// then lists them all.
#pragma once

#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "masterdata/items/Stuff.h"
#include "ui/framework/screens/Ask.h"

class LobbyRewards : public Component {
 public:
  using Action = std::function<void()>;

  // The `uiType` of a list of rewards.
  enum Layout { kPlain = 0, kWithExperience = 1, kWithRetry = 2 };
  struct List {
    std::string titleKey;
    std::vector<Stuff> lines;
    int uiType = kPlain;
    Action closeCB, okCB;
  };

  // The reply's own lines. Goes on when their list has opened; at once when there are none.
  Routine Present(const Answer& answer, std::string titleKey) {
    return Present({std::move(titleKey), RewardsOf(answer)});
  }
  Routine Present(List list);
  // The presentations alone.
  Routine Reveal(std::vector<Stuff> lines);
  // The list alone, without the lines of which there is nothing. False when it has none at all, or
  // no screen.
  bool ShowList(List list);
  // The same for the account's `rewardList`, or else its `bonusList`.
  bool ShowRewardResult(const std::string& titleKey, int uiType, Action closeCB, Action okCB,
                        bool isRewardList);

  // Goes on with the next one of the queue. `skipType` 2 drops all that wait, 1 passes over them;
  // with `isRelayBGM` the lobby's music starts again at the end.
  void TriggerGachaAnimate(int skipType, bool isRelayBGM);

  std::deque<Stuff> gachaAnimateQueue;
  Action gachaAnimateEndCallback;

 private:
  // False when it has no presentation.
  bool ShowGachaAnimate(const Stuff& actualReward);

  bool replaysMusic_ = false;

  FIELDS(LobbyRewards, Component)
};
