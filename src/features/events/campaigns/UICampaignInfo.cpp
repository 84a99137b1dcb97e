// The page's life and its way into a quest. What it draws: UICampaignInfoView.cpp.
#include "features/events/campaigns/UICampaignInfo.h"

#include <utility>

#include "battle/session/EventAPI.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/Log.h"
#include "engine/loop/Time.h"
#include "engine/widgets/Optional.h"
#include "features/events/campaigns/EventEntry.h"
#include "features/events/campaigns/UICampaignQuest.h"
#include "features/quests/entry/QuestEntry.h"
#include "features/quests/preparation/QuestPrepareUIForNormal.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "model/ClientData.h"
#include "model/features/CampaignInfo.h"
#include "model/social/Ranking.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/framework/screens/Dialogs.h"

REGISTER_COMPONENT(UICampaignInfo);

namespace {
// A failure is not shown by the request itself but comes back in the answer, so that GiveUp or
// EventEntry::Prepare can put it into words.
constexpr Asking kQuietly{.followsUp = true, .showsFailure = false};
}

// ---- Coming and going

void UICampaignInfo::enabled() {
  UIViewFlow::enabled();
  SetShown(rankInfo, false);
  Update(queryWhenEnable ? Source::Server : Source::Account);
}

void UICampaignInfo::Close() {
  // The pointer is emptied before the screen is called, because UICampaignQuest::Close calls this
  // method again. The second call finds null and closes the page itself, so the two do not call
  // each other without end.
  if (const auto screen = std::exchange(uICampaignQuest, {})) return screen->Close();
  SwitchFadeObject(false);
  UIViewFlow::Close();
  LobbyMode::instance->Display().ReplayBGM();
}

void UICampaignInfo::frame() {
  if (IsCovered()) enterFadeActiveDuration += Time::Delta();
  if (autoUpdateTime <= 0) return;
  // The counter starts at 0, so the first frame calls AutoUpdate at once. With autoUpdateTime 5 it
  // is then set to 5, runs down frame by frame, and the first frame that finds it at 0 or less
  // calls again.
  if (counter > 0) {
    counter -= Time::Delta();
  } else {
    counter = autoUpdateTime;
    AutoUpdate();
  }
}

bool UICampaignInfo::PlayBGM() {
  if (!campaignInfo) return false;
  constexpr float kFadeSeconds = 0.5f;
  const std::string& own = campaignInfo->bgm;
  MusicManager::play(own.empty() ? ProjectConfig::MUSIC_CAMPAIGN : own, kFadeSeconds, kFadeSeconds);
  return true;
}

void UICampaignInfo::SwitchActive(bool isShown) {
  for (const Ref<Object>& part : switchActiveRoot) SetShown(part, isShown);
}

void UICampaignInfo::SwitchFadeObject(bool isShown) {
  if (isShown) enterFadeActiveDuration = 0;
  SetShown(enterFadeObject, isShown);
}

// ---- Fetching

void UICampaignInfo::UpdateCampaign() { Update(Source::Server); }

void UICampaignInfo::Update(Source source) {
  // Both older routines stop first: an earlier answer must not draw over the new one, nor an
  // earlier Uncover lift the new cover.
  update_.Stop();
  uncovering_.Stop();
  if (!IsActive()) return;
  SwitchFadeObject(true);
  update_ = StartRoutine(Draw(source));
}

RoutineOf<Answer> UICampaignInfo::Fetch() {
  return Ask(kQuietly, ServerAPI::GetCampaignInfo, displayType);
}

std::shared_ptr<CampaignInfo> UICampaignInfo::FindRecord() const {
  return ClientData::instance().campaignInfo.Get(displayType);
}

Routine UICampaignInfo::Draw(Source source) {
  if (source == Source::Server) {
    if (const Answer answer = co_await Fetch(); !answer) {
      // With no record, the buttons and EnterPVE do nothing while the failure is being shown.
      campaignInfo = nullptr;
      // Apart from this routine, for whose end others wait under their covers.
      StartRoutine(GiveUp(answer));
      co_return;
    }
  }
  campaignInfo = FindRecord();
  if (!campaignInfo) {
    LogWarning("Campaign info is null.");
    co_return Close();
  }
  PlayBGM();
  RefreshUI();
  // Runs apart from update_, so IsRefreshing turns false once the page is drawn, even if
  // BeforeUncovering holds the cover for longer.
  uncovering_ = StartRoutine(Uncover());
}

Routine UICampaignInfo::GiveUp(Outcome failure) {
  co_await ShowFailure({.refused = FetchFailed(), .needsWords = true}, failure);
  Close();
}

Routine UICampaignInfo::Uncover() {
  co_await BeforeUncovering();
  SwitchFadeObject(false);
}

// ---- Into a quest

void UICampaignInfo::EnterPVE(int questID) {
  // A second tap while an entry is still running is dropped.
  if (campaignInfo && !entry_.IsRunning()) entry_ = StartRoutine(Enter(questID));
}

Routine UICampaignInfo::Enter(int questID) {
  const Answer reply =
      co_await Ask(kQuietly, ServerAPI::EnterPVE, displayType, campaignInfo->id, questID, false);
  const Ref<UICampaignInfo> self = this;
  const auto offerQuickWays = [self](QuestPrepareUI& page) {
    if (auto* normal = dynamic_cast<QuestPrepareUIForNormal*>(&page)) {
      normal->mopUpCB = [self](const Quest& quest, int count, std::function<void()> done) {
        self->StartRoutine(self->MopUp(quest, count, std::move(done)));
      };
    }
    return true;
  };
  co_await EventEntry::Prepare(reply, {.type = displayType,
                                       .screenKey = "2a_pve_questPrepare",
                                       .failed = "2a_pve_EnterPVE_failed",
                                       .opposition = {.ranking = myRanking},
                                       .adjust = offerQuickWays});
}

Routine UICampaignInfo::MopUp(Quest quest, int count, std::function<void()> done) {
  // The caption is picked by the ranking's type and shows its highest point; without a ranking,
  // the page's key and 0 take their place.
  const std::string question =
      Caption::Get("2a_campaign_mopup_message_" + (myRanking ? myRanking->type : displayType),
                   CountText(myRanking ? myRanking->highestPoint : 0));
  if (!co_await Confirm(Caption::Get("uipop_system"), question)) co_return;
  // done runs even if the page has gone by then, but the way back into the quest needs the page
  // alive and active.
  QuestEntry::MopUpCB({{quest, count}}, quest->teamType(), [self = Ref(this), quest, done] {
    if (done) done();
    if (self && self->IsActive()) self->StartRoutine(self->EnterAfterMopUp(quest->questID));
  });
}

// The preparation begins anew, with the numbers as they are now.
Routine UICampaignInfo::EnterAfterMopUp(int questID) {
  UpdateCampaign();
  // EnterPVE needs campaignInfo, which Draw sets anew. If the fetch fails, it is null after the
  // wait and no entry begins.
  co_await Until([this] { return !IsRefreshing(); });
  EnterPVE(questID);
  if (uICampaignQuest) uICampaignQuest->RefillQuests();
}
