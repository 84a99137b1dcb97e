/*
 * Presents rewards one by one and then lists them. Present waits for Reveal, which fills
 * `gachaAnimateQueue` and starts TriggerGachaAnimate; each presentation calls that again when it
 * ends, until the queue is empty and the end callback lets Reveal go on. ShowList then picks a
 * screen by `uiType`. ShowRewardResult feeds the same list from the account's data, and other
 * interface code reaches it through UIPorts.
 */
#include "lobby/LobbyRewards.h"

#include <utility>

#include "core/Port.h"
#include "core/settings/ConfigStringData.h"
#include "engine/Log.h"
#include "engine/loop/Called.h"
#include "engine/objects/Object.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "lobby/ScreenName.h"
#include "lobby/SettleScreens.h"
#include "lobby/ports/FeaturePorts.h"
#include "model/ClientData.h"
#include "model/battle/BattleResult.h"
#include "ui/framework/Ports.h"
#include "ui/framework/cells/UIRewardRes.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(LobbyRewards);

namespace {
// Lets interface code show rewards without knowing the lobby. The answer is false while there is
// no LobbyMode, just as when no list opens.
const FillPort<UIPorts> filled([](UIPorts& ports) {
  ports.showRewardResult = [](const UIPorts::RewardResult& result) {
    return LobbyMode::instance &&
           LobbyMode::instance->Rewards().ShowRewardResult(
               result.titleKey, result.uiType, result.closeCB, result.okCB, result.isRewardList);
  };
});

// Borrows the screen of a battle's result by wrapping the lines as the loot of an otherwise
// untouched BattleResult. Of the two actions only `closeCB` is handed on.
bool ShowAsSettlement(LobbyMode& lobby, const LobbyRewards::List& list) {
  const ScreenName name = ScreenName::ByKey("x_btSettle");
  Object* screen = lobby.Screens().OpenUI(name.bundle, name.asset, false);
  auto* result = screen ? screen->Get<ResultScreen>() : nullptr;
  if (!result) return false;
  const auto settle = std::make_shared<BattleResult>();
  settle->loots = list.lines;
  result->Initialize(list.titleKey, settle, {}, list.closeCB, true);
  return true;
}
}  // namespace

Routine LobbyRewards::Present(List list) {
  // Reveal gets a copy of the lines, because the list itself is still needed afterwards and is
  // moved only then.
  co_await Reveal(list.lines);
  ShowList(std::move(list));
}

Routine LobbyRewards::Reveal(std::vector<Stuff> lines) {
  // Without lines the end steps of TriggerGachaAnimate, artwork and music, do not run either.
  if (lines.empty()) co_return;
  gachaAnimateQueue.assign(lines.begin(), lines.end());
  co_await Called([this](Action done) {
    // Must be stored before the queue starts: when no reward has a presentation,
    // TriggerGachaAnimate reaches the end within this very call.
    gachaAnimateEndCallback = std::move(done);
    TriggerGachaAnimate(0, false);
  });
}

bool LobbyRewards::ShowRewardResult(const std::string& titleKey, int uiType, Action closeCB,
                                    Action okCB, bool isRewardList) {
  const ClientData& account = ClientData::instance();
  return ShowList({titleKey, isRewardList ? account.rewardList : account.bonusList, uiType,
                   std::move(closeCB), std::move(okCB)});
}

bool LobbyRewards::ShowList(List list) {
  if (list.lines.empty()) return false;
  std::erase_if(list.lines, [](const Stuff& line) { return line.amount <= 0; });
  if (list.uiType == kWithExperience) return ShowAsSettlement(*GetComponent<LobbyMode>(), list);
  // Example: `uiType` 2 reads "ui_rewardRes_retry_bundle" and "ui_rewardRes_retry_asset"; 0 reads
  // "ui_rewardRes_bundle" and "ui_rewardRes_asset".
  const std::string key = list.uiType == kWithRetry ? "ui_rewardRes_retry" : "ui_rewardRes";
  auto& config = ConfigStringData::GetInstance();
  Object* screen = GetComponent<LobbyMode>()->Screens().OpenUI(
      config.GetConfig(key + "_bundle"), config.GetConfig(key + "_asset"), true);
  auto* result = screen ? screen->Get<UIRewardRes>() : nullptr;
  if (!result) return false;
  // `list` belongs to this call, so the pointer to its lines is good only until Setup returns.
  result->Setup(list.titleKey, &list.lines, std::move(list.closeCB), std::move(list.okCB));
  return true;
}

void LobbyRewards::TriggerGachaAnimate(int skipType, bool isRelayBGM) {
  // The wish holds until the last reward, however many are passed over on the way.
  replaysMusic_ |= isRelayBGM;
  // Any value but 0 empties the queue, so the loop is passed over and the end steps follow at
  // once.
  if (skipType != 0) gachaAnimateQueue.clear();
  while (!gachaAnimateQueue.empty()) {
    // Copied and taken out before it is shown, so that the call from its screen goes on with the
    // next. With A, B, C where only B has a presentation, the first call drops A, shows B and
    // returns; the second takes C and comes to the end.
    const Stuff reward = gachaAnimateQueue.front();
    gachaAnimateQueue.pop_front();
    if (ShowGachaAnimate(reward)) return;
  }
  // Called through a copy, since what goes on from here may start another Reveal, which replaces
  // the member while it runs.
  if (const Action end = gachaAnimateEndCallback) end();
  // The draw has put the lobby's artwork away, and brings it back itself.
  if (!UIPorts::Current().isGachaOpen()) UIPorts::Current().showCardArtwork(true);
  // Reads the wish and takes it back in one step, so it does not carry over to the next queue.
  if (std::exchange(replaysMusic_, false)) GetObject().GetOrAdd<LobbyDisplay>().ReplayBGM();
}

bool LobbyRewards::ShowGachaAnimate(const Stuff& actualReward) {
  // Both actions run long after this call has returned, so they hold a reference of their own. The
  // first goes on with the next reward, the second skips the rest.
  Ref<LobbyRewards> self = this;
  Object* screen = FeaturePorts::Current().presentReward(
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
