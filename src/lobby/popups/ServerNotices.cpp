/*
 * Presents a notice by its type and then settles it with the server and the queue. Present picks a
 * routine from kKinds and waits for it; when that answers true and the lobby still stands, Report
 * tells the server. The queue entry is ended in either case, and a successful report asks for the
 * next notice.
 */
#include "lobby/popups/ServerNotices.h"

#include <algorithm>
#include <functional>

#include "core/settings/ProjectConfig.h"
#include "engine/Log.h"
#include "engine/loop/Called.h"
#include "engine/values/TextFormat.h"
#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyStories.h"
#include "lobby/popups/LobbyPopUps.h"
#include "lobby/ports/StoryPorts.h"
#include "masterdata/cards/CharGossipData.h"
#include "net/AccountAPI.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopManager.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

namespace {

// Each answers whether the server is to be told that the notice has been seen.

RoutineOf<bool> ShowMessage(Notify notice) {
  co_await Inform(notice.title, notice.msg);
  co_return true;
}

RoutineOf<bool> ShowToast(Notify notice) {
  // With the blocker in action the toast waits longer. Together with the pause after it, the entry
  // lasts 3.3 seconds, or else 2.
  co_await Seconds(LobbyMode::instance->Blocker().isBlockerInAction() ? 1.8f : 0.5f);
  UIPopUpNoReply::Quick(notice.msg);
  co_await Seconds(1.5f);
  co_return true;
}

RoutineOf<bool> ShowScreen(Notify notice) {
  const Ref<Object> screen =
      LobbyMode::instance->Screens().OpenUI(notice.title, notice.param1, true);
  // Waits until the screen is destroyed or switched off. One that could not be opened counts as
  // seen, so it is reported and does not come back.
  if (screen) co_await Until([screen] { return !screen || !screen->IsActive(); });
  co_return true;
}

bool IsOfAnotherEdition(const std::string& story) {
  constexpr auto kAdult = ProjectConfig::EVENT_TYPE::ADULT;
  // Only stories with "gossip" in their name are looked up, and only where the edition is not the
  // adult one.
  if (story.find("gossip") == std::string::npos || ProjectConfig::isAdult == kAdult) return false;
  const auto gossip = CharGossipData::GetInstance().GetDataInfo(story);
  return gossip && gossip->isAdult == kAdult;
}

RoutineOf<bool> ShowStory(Notify notice) {
  // Answers false, so the server is not told and the notice stays open.
  if (notice.param1.empty() || StoryPorts::Current().isStoryRunning()) co_return false;
  // Reported as seen without being shown, since this edition will not play it.
  if (IsOfAnotherEdition(notice.param1)) co_return true;
  // Turns the callback into something to wait for: the routine goes on when the story calls
  // `ended`.
  co_await Called([name = notice.param1](std::function<void()> ended) {
    LobbyStories::TriggerEvent({.name = name}, std::move(ended));
  });
  co_return true;
}

// The lobby notices a new level by itself.
RoutineOf<bool> PassUpgrade(Notify notice) { co_return notice.param1 == "player"; }

struct Kind {
  std::string_view type;
  RoutineOf<bool> (*show)(Notify notice);
};
constexpr Kind kKinds[] = {{"msg", ShowMessage},
                           {"quickmsg", ShowToast},
                           {"prefab", ShowScreen},
                           {"event", ShowStory},
                           {"upgrade", PassUpgrade}};

RoutineOf<bool> Show(const Notify& notice) {
  const auto kind = std::ranges::find(kKinds, notice.type, &Kind::type);
  if (kind != std::end(kKinds)) return kind->show(notice);
  // An unknown type is still shown as a plain message and then reported like one.
  LogWarning(Format("Invalid notify type: {0}, stamp: {1}", notice.type, notice.stamp));
  return ShowMessage(notice);
}

// True when the server has taken it. A refusal is nothing that the player could act on.
RoutineOf<bool> Report(Notify notice) {
  const Answer answer = co_await Ask(Asking{.covers = false, .showsFailure = false},
                                     ServerAPI::SetNotifyFinish, notice);
  // Only a missing answer is shown to the player. Both a missing answer and a refusal return
  // false.
  if (answer.IsUnanswered()) co_await ShowFailure({}, answer);
  co_return static_cast<bool>(answer);
}

}  // namespace

std::string ServerNotices::KeyOf(const Notify& notice) {
  return Format("Notify_{0}", notice.stamp);
}

Routine ServerNotices::Present(Notify notice) {
  // The Ref turns empty when this lobby goes, which the checks after each wait depend on.
  const Ref<LobbyMode> lobby = LobbyMode::instance;
  const bool wasSeen = co_await Show(notice);
  // What a change of scene has cut short comes again in the next lobby.
  const bool isReported = wasSeen && lobby && co_await Report(notice);
  // Done whether or not the notice was seen or reported, so that its entry does not hold up the
  // queue.
  UIPopManager::GetInstance().TriggerPOPUI(KeyOf(notice));
  // Left out after a failed report.
  if (isReported && lobby) LobbyPopUps::Current().TriggerNotify(LobbyPopUps::Show::Now);
}
