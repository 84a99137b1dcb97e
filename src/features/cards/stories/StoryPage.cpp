/*
 * Turns a card's stories into sorted rows and carries out what a click on one starts. Subjects()
 * feeds the badge, the list and the offer of the next story, so all three judge by the same rules
 * and the current account. A click on a watchable row goes to QuestEntry for a battle and to
 * Watch() for a scene, while a locked one leads to Unlock() or to a message with the reasons.
 * Watch() takes a record, plays the scene, sends the record, and only then redraws, shows the
 * reward and offers the next story.
 */
#include "features/cards/stories/StoryPage.h"

#include <algorithm>

#include "core/files/FileManager.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/loop/Called.h"
#include "engine/values/StableSort.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "features/cards/growth/Growth.h"
#include "features/cards/profile/CharaProfile.h"
#include "features/quests/entry/QuestEntry.h"
#include "lobby/BattleRequests.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyStories.h"
#include "lobby/SettleScreens.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/cards/CharEventData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/lobby/TagData.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"
#include "model/battle/BattleResult.h"
#include "net/BattleAPI.h"
#include "net/ServerAPI.h"
#include "ui/framework/cells/UIStuff.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/tabs/UITag.h"

REGISTER_COMPONENT(UIStoryCard);
REGISTER_COMPONENT(StoryPage);

namespace {
using Tale = CharEventInformation;
using Edition = ProjectConfig::EVENT_TYPE;

constexpr FailureCaptions kUnlock{"2_lobby_unlockstory", "2_lobby_unlockstory_failed"};

bool IsBattle(const Tale& story) { return story.type == Tale::CHAR_EVENT_TYPE::BATTLE; }
bool IsAdultEdition() { return ProjectConfig::isAdult == Edition::ADULT; }
// Such a story keeps its row, but ShowPreview() gives it the common picture and Watch() a message
// in place of the scene.
bool IsWithheld(const Tale& story) { return story.isAdult == Edition::ADULT && !IsAdultEdition(); }

// Null for a scene, but also for a battle without map data; RewardOf() asks IsBattle() again to
// tell the two apart.
RecordPtr<BattleMapInformation> QuestOf(const Tale& story) {
  if (!IsBattle(story)) return nullptr;
  return BattleMapData::GetInstance().GetDataInfo(story.cardID, story.id);
}

// What the first time brings, until it has been.
std::optional<Stuff> RewardOf(const Tale& story) {
  // A battle counts as passed under its card's id and its own, a scene under its own id and 0. A
  // battle without map data gets no reward, not the scene's one.
  const ClientData& account = ClientData::instance();
  Stuff reward;
  if (const auto quest = QuestOf(story)) {
    if (!account.IsPassedBattle(story.cardID, story.id)) {
      reward = {quest->id_gift1, quest->amount_gift1};
    }
  } else if (!IsBattle(story) && !account.IsPassedBattle(story.id, 0)) {
    reward = {story.rewardID, story.rewardAmount};
  }
  return reward.id > 0 ? std::optional(reward) : std::nullopt;
}

// Told only of a limited battle that has given its reward.
std::optional<int> PlaysLeftOf(const Tale& story) {
  const auto quest = QuestOf(story);
  if (!quest || !quest->HasDailyLimit() || RewardOf(story)) return {};
  // Never below zero, so -1 left is told as 0.
  return std::max(quest->RestDailyTimes(), 0);
}

bool CouldRiseInRank(const Card& card) {
  const ClientData& account = ClientData::instance();
  const auto costs = CardData::GetInstance().GetDataInfo(card.id)->GetRareUpRequire(card.rare);
  // An empty price list means no rise at all; without that test it might pass as affordable.
  return costs && !costs->empty() && account.IsConsumeEnough(*costs) && account.CanRareUpCard(card);
}

// The first match wins: an adult story whose name holds "gossip" is still "isAdult". Otherwise a
// type of 2 gives "hintType2", and 0 or less gives "normal". Setup() appends the result to a
// caption key, so each kind needs its caption.
std::string KindOf(const Tale& story) {
  if (story.isAdult == Edition::ADULT) return "isAdult";
  if (story.eventName.find("gossip") != std::string::npos) return "gossip";
  const int type = static_cast<int>(story.type);
  return type <= 0 ? "normal" : "hintType" + std::to_string(type);
}

// Null when the server has not recorded it.
RoutineOf<std::shared_ptr<APIData::ExitBattleResult>> Record(std::unique_ptr<BattleHold> record) {
  const BattleRequests::Exit exit = co_await BattleRequests::RecordStory(std::move(record));
  if (!exit) co_return nullptr;
  // Waits until the changed user data has been fetched, so that the caller redraws from the new
  // account and not the old one.
  if (!exit->updateList.empty()) {
    co_await Called([&](auto done) {
      ServerAPI::GetUserData(exit->updateList,
                             {.needRetryWhenFailed = true, .triggerLobbyThings = true},
                             [done](auto&&...) { done(); });
    });
  }
  co_return exit.reply;
}

// Lets other features open a card's stories without knowing this page. The profile gets its data
// before it opens, and the story page is opened last; a profile without one just stays open.
const FillPort<FeaturePorts> filled([](FeaturePorts& ports) {
  ports.openCardStory = [](Object& screen, const std::string& assetID,
                           const std::vector<std::string>& cards, FeaturePorts::Action closed) {
    const Ref profile = screen.Get<CharaProfile>();
    profile->InitialData({.assetID = assetID, .assetidList = cards, .closeCB = std::move(closed)});
    profile->Open();
    if (auto* stories = profile->PageOf<StoryPage>()) stories->Open();
  };
});
}  // namespace

// ---- A row

bool UIStoryCard::Subject::CanWatch() const { return !notOwn && card && info->CanWatch(*card); }

// A rise in rank that can be paid for makes every story of an owned card news, and battle plays
// left count even while the story is locked. No limit to tell of compares as not above 0.
bool UIStoryCard::Subject::IsNews() const {
  if (notOwn || !card) return false;
  return (CanWatch() && RewardOf(*info)) || CouldRiseInRank(*card) || PlaysLeftOf(*info) > 0;
}

// Each optional part is shown or hidden anew, so a row that is set up again keeps nothing from the
// story before. Reward and plays left exclude each other, since PlaysLeftOf() is empty while a
// reward is open.
void UIStoryCard::Setup(Subject subject) {
  subject_ = std::move(subject);
  const Tale& story = *subject_.info;
  SetText(hint, Caption::Get("2_lobby_character_story_" + KindOf(story)));
  SetText(title, story.GetTitle());
  if (uiTag) {
    uiTag->Setup(IsAdultEdition() ? TagData::GetInstance().GetVisibleDataInfos(story.tag)
                                  : TagData::Infos());
  }
  const auto first = RewardOf(story);
  SetShown(reward, first.has_value());
  if (reward && first) reward->Setup(*first);
  const auto plays = PlaysLeftOf(story);
  SetShown(restTimesLabel, plays.has_value());
  if (plays) {
    SetText(restTimesLabel,
            Caption::Get("2_lobby_btSettle_restQuestTimes", std::to_string(*plays)));
  }
  const bool isLocked = !subject_.CanWatch();
  SetShown(invalidHint, isLocked);
  SetShown(invalidHintLabel, isLocked);
  if (isLocked) {
    SetText(invalidHintLabel, Caption::Get("2_lobby_character_story_cantWatch") + Conditions());
  }
  if (preview) ShowPreview();
}

// Works for a card that isn't owned too: the card may be null here, and only its master record is
// required. Without that record the text is empty.
std::string UIStoryCard::Conditions() const {
  const auto cardInfo = CardData::GetInstance().GetDataInfo(subject_.info->cardID);
  if (!cardInfo) return {};
  return subject_.info->GetCannotWatchCondition(*cardInfo, subject_.card.get(), subject_.notOwn);
}

void UIStoryCard::ShowPreview() {
  const Tale& story = *subject_.info;
  const bool hasOwn =
      !story.previewBundle.empty() && !story.previewAsset.empty() && !IsWithheld(story);
  preview->SetTexture(hasOwn ? FileManager::LoadTexture(story.previewBundle, story.previewAsset)
                             : FileManager::LoadTexture("eventpreview", "0000"));
  if (previewMakePixelPerfect) preview->MakePixelPerfect();
}

void UIStoryCard::WatchStory() {
  // A copy, because the callbacks may redraw the list and set this very row up again while they
  // still run.
  const Subject subject = subject_;
  if (!subject.card) return LogWarning("No card data, cannot check detail condition.");
  if (subject.CanWatch()) return subject.cb ? subject.cb(subject.info) : void();
  // An unlock is offered only for an owned card whose memoryStory attribute is still 0. Any other
  // locked story falls through to the message with its conditions.
  const bool isForSale = subject.info->refineType_unlock > 0 && !subject.notOwn &&
                         subject.card->GetAttribute(AttributeKey::Card::memoryStory) == 0;
  if (isForSale && subject.unlockCB) return subject.unlockCB(subject.info);
  StartRoutine(Inform(Caption::Get("2_lobby_character_story_cantWatch_title"),
                      Caption::Get("2_lobby_character_story_cantWatch_msg", Conditions())));
}

// ---- The list

std::vector<UIStoryCard::Subject> StoryPage::Subjects() {
  CharaProfile::Stories stories = Profile().GetStories();
  // The id settles equal orders: (1, 7) comes before (1, 9), and both before (2, 3).
  StableSort(stories.list, [](const auto& a, const auto& b) {
    return std::pair(a->order, a->id) < std::pair(b->order, b->id);
  });
  UIStoryCard::Subject common{.card = stories.card, .notOwn = stories.notOwn, .cb = stories.replay};
  // A profile that brings its own replay callback takes over the clicks. Its rows get no unlockCB,
  // so a locked story there only tells its conditions.
  if (!stories.replay) {
    common.cb = [this](StoryPtr story) { ClickStoryCB(std::move(story)); };
    common.unlockCB = [this](StoryPtr story) { StartRoutine(Unlock(std::move(story))); };
  }
  std::vector<UIStoryCard::Subject> subjects;
  for (const StoryPtr& story : stories.list) subjects.emplace_back(common).info = story;
  return subjects;
}

// Needs only the tab's button and badge, so the list itself is left to ShowContent().
void StoryPage::Show() {
  const auto subjects = Subjects();
  if (kizunaBtn) kizunaBtn->SetInteractable(!subjects.empty());
  SetShown(hint_story, std::ranges::any_of(subjects, &UIStoryCard::Subject::IsNews));
}

void StoryPage::ShowContent() {
  SetShown(kizuna_storyUnavailableHint, Profile().Opened().isPreparingBattle);
  // The first filling after Forget() scrolls to the start; later ones, such as the redraw after a
  // story, keep the player's place.
  storyScrollView->Show<UIStoryCard>(
      Subjects(), [](UIStoryCard& row, const auto& subject) { row.Setup(subject); },
      std::exchange(isAtStart_, false) ? kListToStart : kListStays);
}

void StoryPage::Forget() {
  isAtStart_ = true;
  CloseOffer();
}

void StoryPage::CloseOffer() { SetShown(autoReadNextStoryObject, false); }

// ---- Watching, fighting, unlocking

void StoryPage::ClickStoryCB(StoryPtr story) {
  CloseOffer();
  // Stories of a card that isn't the player's own do nothing here, as watching would be recorded
  // and rewarded.
  if (!View().IsOwn()) return;
  if (Profile().Opened().isPreparingBattle) {
    return UIPopUpNoReply::Quick(Caption::Get("cards_story_later"));
  }
  // The server has to hear of the end, whatever becomes of this screen meanwhile.
  IsBattle(*story) ? Fight(*story) : void(::StartRoutine(Watch(story)));
}

Routine StoryPage::Watch(StoryPtr story) {
  // The routine isn't bound to the page and may outlast it, so this reference is tested again
  // after each wait before a member is used.
  const Ref self(this);
  // Shared with the scene's callback, which may still fire when this routine has already ended.
  const auto isOver = std::make_shared<bool>(false);
  auto record = co_await BattleRequests::TakeRecord(BattleRequests::PlanForStory(story->id));
  if (!self) co_return;
  // The message stands in for the scene only; the story is still recorded below and can bring its
  // reward.
  if (IsWithheld(*story)) {
    co_await Inform(Caption::Get("uipop_adultStory_title"),
                    Caption::Get("uipop_adultStory_message"));
    *isOver = true;
  } else {
    LobbyStories::TriggerEvent(
        {.name = story->eventName, .outline = story->GetOutline(), .tagList = story->tag},
        [isOver] { *isOver = true; });
  }
  // Sent without waiting for the scene to end. The loop after it then holds back the redraw and
  // the reward until both are done, whichever takes longer.
  const auto exit = co_await Record(std::move(record));
  while (self && !*isOver) co_await NextFrame();
  if (!self || !exit) co_return;
  Profile().RefreshUI();
  // Runs at once without a reward, or else when the reward screen closes. By then the page may be
  // gone or shut, hence the test.
  const auto offerNext = [self, story] {
    if (self && self->IsOpen()) self->ShowCheckAutoReadNextStory(*story);
  };
  if (!exit->finalRewards || !exit->finalRewards->HasReward()) co_return offerNext();
  SettleScreens::OpenRewardSettleOrRewardResult({.titleKey = "2_lobby_character_story_watched",
                                                 .settleRewards = exit->finalRewards,
                                                 .closeCB = offerNext});
}

void StoryPage::ShowCheckAutoReadNextStory(const CharEventInformation& last) {
  // Built afresh, so that a story which the last one has just made watchable is already found so.
  const auto subjects = Subjects();
  // Looks for the direct successor only: after order 3 it wants order 4 of the same card, and
  // offers nothing if there is only a 5.
  const auto next = std::ranges::find_if(subjects, [&](const auto& subject) {
    return subject.info->cardID == last.cardID && subject.info->order == last.order + 1;
  });
  if (next == subjects.end() || !next->CanWatch() || !autoReadNextStoryObject) return;
  autoReadNextStoryObject->SetActive(true);
  autoReadNextStoryCard->Setup(*next);
}

void StoryPage::Fight(const CharEventInformation& story) {
  // These callbacks run later, from the preparation screen, so they hold copies and nothing of the
  // story that was passed by reference.
  const auto setOut = [cards = Profile().Opened().assetidList](BattlePlan plan) {
    plan.cardList = cards;
    QuestEntry::SetOut(std::move(plan));
  };
  const auto redraw = Profile().Refresher();
  const auto endMopUp = [redraw] {
    QuestEntry::ClosePreparation();
    redraw();
  };
  QuestEntry::ForceIntoQuest(story.cardID, story.id,
                             {.recoverDone = redraw, .endMopUp = endMopUp, .prepareDone = setOut});
}

Routine StoryPage::Unlock(StoryPtr story) {
  // The same list is shown as the price and sent for use, so the player pays exactly what the
  // dialog names.
  const auto costs =
      RefineData::GetInstance().GetRefineRequire(*View().cardInfo, story->refineType_unlock, 0);
  Growth::Step step{.dialogKey = "2_lobby_itemConsume",
                    .cost = {.fixedConsume = costs,
                             .title = Caption::Get("2_lobby_memoryCard_story_unLock_title"),
                             .lines = {Caption::Get("2_lobby_memoryCard_story_unLock_msg")}},
                    .captions = kUnlock,
                    .screen = Profile(),
                    .send = Growth::UseItems(View().card->assetID, costs),
                    .redraw = Profile().Refresher()};
  if (co_await Growth::Take(std::move(step))) {
    UIPopUpNoReply::Quick(Caption::Get("2_lobby_memoryCard_story_unLock_finish"));
  }
}
