// The screens on which the lobby shows rewards in the manner of a battle's result, with the
// experience that came with them:
//
//   SettleScreens::OpenRewardSettleUI("2_lobby_resultTitle_task", answer.text, [] { ... });
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "masterdata/items/Stuff.h"

struct BattleResult;

// What the lobby asks of a result screen.
class ResultScreen {
 public:
  virtual ~ResultScreen() = default;
  // Shows itself. `nowExpAlreadyUpdated`: the account holds the new experience already.
  virtual void Initialize(const std::string& titleKey, std::shared_ptr<BattleResult> settle,
                          const std::vector<std::string>& memberList, std::function<void()> close,
                          bool nowExpAlreadyUpdated) = 0;
  // A template of "places" behind the crew, in place of its own.
  virtual void SetPlace(const std::string& path) = 0;
};

namespace SettleScreens {

using Action = std::function<void()>;

struct Settlement {
  std::string titleKey;
  std::shared_ptr<BattleResult> rewards;
  // For rewards with experience: a layout L, configured as "x_btSettle_" + L + "uiAsset".
  std::string overwriteUI;
  // The cards whose gains are shown.
  std::vector<std::string> members;
  // Where it happened; empty for anywhere.
  std::string place;
  // The account holds the new experience already.
  bool isExpUpdated = true;
  Action closeCB;
};
// The screen is made anew each time. Nothing opens for rewards that hold nothing.
void Open(Settlement settlement);

void OpenRewardSettleUI(const std::string& titleKey, std::shared_ptr<BattleResult> rewards,
                        const std::string& overwriteUI, Action closeCB);
// With the `rewards` of that reply.
void OpenRewardSettleUI(const std::string& titleKey, const std::string& responseResult,
                        Action closeCB);

// Rewards with experience get a settle screen, all others the list of LobbyRewards. The reply's
// `rewards` go before `settleRewards`, and those before `rewardList`.
struct Rewards {
  std::string titleKey;
  std::string settleResponseResult;
  std::shared_ptr<BattleResult> settleRewards;
  std::string settleOverwriteUI;
  std::vector<Stuff> rewardList;
  int uiType = 0;
  Action closeCB, okCB;
  // Otherwise the account's `bonusList` is shown.
  bool isRewardList = true;
};
void OpenRewardSettleOrRewardResult(Rewards rewards);

}  // namespace SettleScreens
