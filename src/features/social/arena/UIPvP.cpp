/*
 * Supplies the rules of the simpler arena and tells a story on the first visit. Each RefreshUI
 * starts TellFirstStory, and the flag kStorySeen lets only one of them tell it. Until then the
 * help pages are held back.
 */
#include "features/social/arena/UIPvP.h"

#include "battle/rules/BattleFormula.h"
#include "lobby/AfterRefresh.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyStories.h"
#include "lobby/buttons/HelpAndInfoSystem.h"
#include "model/ClientData.h"
#include "story/EventMode.h"
#include "story/tutorial/TutorialPage.h"

REGISTER_COMPONENT(UIPvP);

namespace {
constexpr char kStorySeen[] = "FirstArenaEventEnd";
}

ArenaPage::Rules UIPvP::GetRules() const {
  return {.refreshKey = "20_pvp_refreshEnemyCD",
          .damageRate = BattleFormula::pvp_damageRate(),
          .healRate = BattleFormula::pvp_healRate(),
          .crew = EventEntry::Crew::Any,
          .mergesEntry = false};
}

void UIPvP::created() {
  if (!instance) instance = this;
  // Remembered at creation, because the flag is set before the story starts and could no longer
  // tell that this is the first visit.
  needDelayOpenHelper = !ClientData::instance().HasFlag(kStorySeen);
  ArenaPage::created();
}

void UIPvP::Close() {
  ArenaPage::Close();
  if (!ClientData::instance().HasFlag("TutorialGuildSkill_1")) {
    LobbyMode::instance->Refresh().MustTriggerAfterEveryGetUserData();
  }
}

void UIPvP::RefreshUI() {
  ArenaPage::RefreshUI();
  StartRoutine(TellFirstStory());
}

void UIPvP::SetupHelperAndInfo() {
  HelpPageTrigger* help = helperAndInfo ? helperAndInfo->helpButton.Get() : nullptr;
  if (auto* pages = dynamic_cast<TutorialPageTrigger*>(help); pages && needDelayOpenHelper) {
    pages->isTargetObjectOpening = [this] {
      // Counts as still opening until the story has been triggered, and then for as long as an
      // event runs.
      return !isFirstEventOpened || EventMode::eventRunning();
    };
  }
  ArenaPage::SetupHelperAndInfo();
}

Routine UIPvP::TellFirstStory() {
  co_await Seconds(1);
  ClientData& account = ClientData::instance();
  // Tested after the wait, since several redraws within that second each start a routine. The
  // first to wake sets the flag and the others leave.
  if (account.HasFlag(kStorySeen)) co_return;
  account.SetFlag(kStorySeen);
  LobbyStories::TriggerEvent({.name = "arena_1"});
  isFirstEventOpened = true;
}
