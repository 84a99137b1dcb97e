/*
 * Handles a reply that may carry rewards, from the request to the pop-ups. Merged sends the
 * request, sorts the reply into unreadable, refused or good, and writes a good one's expeditions
 * into ClientData before the caller sees the answer. Present then plays the single reveals and
 * queues the reward list and, if there is any, the experience screen, each under a key built from
 * the caller's prefix. The pop-ups share the rewards through a shared pointer, because they are
 * built later than Present runs.
 */
#include "features/expeditions/ExpeditionRewards.h"

#include <utility>

#include "core/texts/Caption.h"
#include "core/texts/LanguageLoader.h"
#include "lobby/AfterRefresh.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "lobby/ScreenName.h"
#include "lobby/SettleScreens.h"
#include "model/ClientData.h"
#include "net/ServerAPI.h"
#include "ui/framework/Ports.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopManager.h"

namespace {
using Action = std::function<void()>;

constexpr char kTitle[] = "2_lobby_btSettle_expd_title";

// `show` gets what ends the pop-up, and answers whether there is anything to see.
void Queue(const std::string& key, std::function<bool(Action end, Object*& screen)> show) {
  PopUIData::Parameters parameters;
  parameters["key"] = key;
  parameters["isSuper"] = true;
  const auto create = [key, show](PopUIData::Parameters&, Object*& screen) {
    return show([key] { UIPopManager::GetInstance().TriggerPOPUI(key); }, screen);
  };
  UIPopManager::GetInstance().EnqueueData(
      std::make_shared<PopUIData>(std::move(parameters), nullptr, create));
}

bool ShowThings(const BattleResult& rewards, Action closed, Action end) {
  // The caller's callback runs before the pop-up is ended, so it has done its work when the queue
  // moves on.
  const auto close = [closed, end] {
    if (closed) closed();
    end();
    UIPorts::Current().playGatherEffect();
  };
  // The result screen is not handed the loots as an argument; they are put into ClientData before
  // it is opened.
  ClientData::instance().rewardList = rewards.loots;
  return LobbyMode::instance->Rewards().ShowRewardResult(kTitle, LobbyRewards::kPlain, close, close,
                                                         true);
}

Object* ShowExperience(std::shared_ptr<BattleResult> rewards, Action end) {
  SettleScreens::OpenRewardSettleUI(kTitle, std::move(rewards), "onlyExp_", std::move(end));
  // Opening the screen gives nothing back that is used here, so the object that the queue needs is
  // looked up by its name afterwards.
  const ScreenName name = ScreenName::ByKey("x_btSettle_onlyExp");
  return LobbyMode::instance->Screens().GetUI(name.bundle, name.asset);
}
}  // namespace

Routine ExpeditionRewards::Present(std::shared_ptr<BattleResult> rewards, Presentation how) {
  if (!rewards) {
    co_await Inform(Caption::Get("2_lobby_expedition_subTitle"),
                    Caption::Get("2_lobby_expedition_settleResultEmpty"));
    if (how.closed) how.closed();
    if (LobbyMode::instance) LobbyMode::instance->Refresh().MustTriggerAfterEveryGetUserData();
    co_return;
  }
  if (how.playsEach) co_await LobbyMode::instance->Rewards().Reveal(rewards->loots);
  Queue(how.key + "RewardResult", [rewards, closed = how.closed](Action end, Object*&) {
    const bool isShown = ShowThings(*rewards, closed, std::move(end));
    // Without a list on screen there is nothing for the player to close, so the caller's callback
    // is run here and a flow waiting for it still goes on.
    if (!isShown && closed) closed();
    return isShown;
  });
  if (rewards->HasAnyExp()) {
    Queue(how.key + "RewardSettleUI", [rewards](Action end, Object*& screen) {
      screen = ShowExperience(rewards, std::move(end));
      return screen != nullptr;
    });
  }
  // Triggered only after both entries are queued, and with the key of the list, which comes first.
  UIPopManager::GetInstance().TriggerPOPUI(how.key + "RewardResult");
}

void ExpeditionRewards::ShowPredicted(BaseScrollView& list, int expeditionID) {
  // The prediction is read as ids alone, so every card is set up with an amount of 1.
  list.Show<UITemplateCard>(
      ClientData::instance().GetExpeditionReward(expeditionID),
      [](UITemplateCard& cell, int id, int index) { cell.Setup(index, Stuff(id, 1)); });
}

RoutineOf<ExpeditionAnswer> ExpeditionRewards::Merged(Asking asking, Asked::Send send) {
  ExpeditionAnswer answer{co_await Asked::Merged(asking, std::move(send))};
  // A request that failed goes back as it is. What follows deals with replies that did arrive but
  // may still be unreadable or a refusal.
  if (!answer) co_return answer;
  if (!ReadJson(answer.text, answer.reply) || !answer.reply) {
    answer.errorCode = ServerAPI::ERROR::RESULT_UNREADABLE;
    answer.isInDoubt = ServerAPI::NoteDoubt({}, answer.errorCode);
  } else if (!answer->result.empty()) {
    // A result text in the reply means that the server refused; the text, put through the language
    // loader, becomes the message of the failure.
    answer.errorCode = -1;
    answer.errorRes = LanguageLoader::ProcessString(answer->result);
  } else {
    // Empty entries are taken out first, so that neither ClientData nor the caller meets a null
    // record.
    std::erase(answer->expedition, nullptr);
    ClientData::instance().UpdateExpeditionList(answer->expedition);
    ClientData::instance().UpdateHint({HintType::Expedition});
  }
  if (asking.showsFailure) co_await ShowFailure(asking.captions, answer);
  // The new fetch is tried only when the outcome is in doubt, and the answer is dropped only when
  // that fetch fails too.
  if (answer.isInDoubt && !co_await FetchAnew()) answer.Drop();
  co_return answer;
}
