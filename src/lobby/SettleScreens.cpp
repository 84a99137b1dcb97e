/*
 * Chooses how rewards are presented and opens that screen. The OpenRewardSettleUI overloads gather
 * their arguments into a Settlement for Open, which finds the screen through the configuration and
 * gives it a callback that releases it on closing. OpenRewardSettleOrRewardResult takes that way
 * for experience, and otherwise passes a plain list through ClientData.
 */
#include "lobby/SettleScreens.h"

#include <utility>

#include "core/settings/ConfigStringData.h"
#include "engine/Log.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "model/ClientData.h"
#include "net/BattleReplies.h"

REGISTER_INTERFACE(ResultScreen);

namespace SettleScreens {
namespace {
std::shared_ptr<BattleResult> RewardsIn(const std::string& reply) {
  APIData::EnterBattleResult record;
  // An unreadable reply gives null, which callers treat like a reply without rewards.
  return ReadJson(reply, record) ? record.rewards : nullptr;
}
}  // namespace

void Open(Settlement settlement) {
  const auto& rewards = settlement.rewards;
  // Returns without running closeCB, so a caller can't rely on it when there is nothing to show.
  if (!rewards || (!rewards->HasReward() && !rewards->HasAnyExp())) return;
  // Without experience the layout is fixed and overwriteUI is ignored. With experience, "task_"
  // leads to "x_btSettle_task_uiBundle", and an empty layout to "x_btSettle_uiBundle".
  const std::string key =
      "x_btSettle_" + (rewards->HasAnyExp() ? settlement.overwriteUI : "onlyReward_");
  const std::string bundle = ConfigStringData::GetInstance().GetConfig(key + "uiBundle");
  const std::string asset = ConfigStringData::GetInstance().GetConfig(key + "uiAsset");
  Object* screen = LobbyMode::instance->Screens().OpenUI(bundle, asset, false);
  if (!screen) return LogError("Cannot open UI.");
  auto* result = screen->Get<ResultScreen>();
  if (!result) return LogError("Din't attach UIBattleRes.");
  // Comes first because Initialize already shows the screen.
  result->SetPlace(settlement.place);
  auto close = [bundle, asset, closeCB = std::move(settlement.closeCB)] {
    LobbyMode::instance->Screens().ReleaseUI(bundle, asset);
    if (closeCB) closeCB();
  };
  result->Initialize(settlement.titleKey, rewards, settlement.members, close,
                     settlement.isExpUpdated);
}

void OpenRewardSettleUI(const std::string& titleKey, std::shared_ptr<BattleResult> rewards,
                        const std::string& overwriteUI, Action closeCB) {
  Open({.titleKey = titleKey,
        .rewards = std::move(rewards),
        .overwriteUI = overwriteUI,
        .closeCB = std::move(closeCB)});
}

void OpenRewardSettleUI(const std::string& titleKey, const std::string& responseResult,
                        Action closeCB) {
  OpenRewardSettleUI(titleKey, RewardsIn(responseResult), {}, std::move(closeCB));
}

void OpenRewardSettleOrRewardResult(Rewards rewards) {
  const std::string& reply = rewards.settleResponseResult;
  // A reply that isn't empty wins even if it can't be read; settleRewards is then ignored and
  // rewardList is shown.
  const auto settled = reply.empty() ? rewards.settleRewards : RewardsIn(reply);
  if (settled && settled->HasAnyExp()) {
    return OpenRewardSettleUI(rewards.titleKey, settled, rewards.settleOverwriteUI,
                              rewards.closeCB);
  }
  if (settled) {
    // These lines replace rewardList even when there are none.
    const std::vector<BattleReward> lines = settled->GetRewardStuffs();
    rewards.rewardList.assign(lines.begin(), lines.end());
  }
  // Must be stored before ShowRewardResult, which isn't handed the list itself.
  ClientData::instance().rewardList = std::move(rewards.rewardList);
  LobbyMode::instance->Rewards().ShowRewardResult(rewards.titleKey, rewards.uiType, rewards.closeCB,
                                                  rewards.okCB, rewards.isRewardList);
}

}  // namespace SettleScreens
