/*
 * Lists areas with stories to retell and either plays a chosen quest's story or opens the
 * preparation of a battle. created() gathers the areas once; SelectArea records the chosen one in
 * specifyArea, from which SetupQuestList fills quest_list. SelectQuest looks up taps in that list,
 * and NextInChain walks it for the story to follow. autoPlayStoryModeActive steers both: with it
 * on, a tap leads to stories even where a battle is possible.
 */
#include "features/quests/memories/MemoryPanel.h"

#include <algorithm>

#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Toggle.h"
#include "features/quests/entry/QuestEntry.h"
#include "features/quests/preparation/QuestPrepareUIForNormal.h"
#include "features/quests/selection/ShownQuests.h"
#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyMode.h"
#include "lobby/Retelling.h"
#include "model/ClientData.h"
#include "story/EventMode.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/widgets/SwitchButton.h"

REGISTER_COMPONENT(MemoryPanel);
REGISTER_COMPONENT(MemoryPanelQuest);

namespace {
using Setting = ClientConfigKey::ForBool;

constexpr float kFadeSeconds = 0.5f;

// A pure story is never fought, even when canBattleInMemory is set.
bool CanBeFought(const BattleMapInformation& quest) {
  return !quest.isPureStory && quest.canBattleInMemory;
}

// Of the main story only as much as the player has been through.
BattleMapData::Infos MemoriesOf(const BattleAreaInformation& area) {
  BattleMapData::Infos memories;
  for (const auto& quest : QuestsOf(area.id)) {
    // Stops at the first quest not passed instead of skipping it. With quests 1 and 2 passed, 3
    // not and 4 passed, only 1 and 2 are considered. Other categories are listed without regard to
    // progress.
    if (area.category == BattleAreaData::Category::MAIN && !quest->IsPassedThisQuest()) break;
    if (!quest->story.empty() || quest->canBattleInMemory) memories.push_back(quest);
  }
  return memories;
}
}  // namespace

bool MemoryPanelQuest::Initialize(Quest mapInfo, Callback cb) {
  // Everything read from mapInfo has to come before the last line, which moves it into the base
  // class.
  const bool hasPreview = !mapInfo->previewTexture.empty();
  for (const Ref<Object>& part : previewList) SetShown(part, hasPreview);
  for (const Ref<Object>& part : noPreviewList) SetShown(part, !hasPreview);
  if (hasPreview) {
    if (preview) preview->SetTexture(FileManager::LoadTexture(mapInfo->previewTexture));
    SetText(previewName, mapInfo->GetName());
  }
  SetShown(hasBattleHint, mapInfo->canBattleInMemory);
  return QuestSelectorQuest::Initialize(std::move(mapInfo), std::move(cb));
}

// ---- Coming and going

void MemoryPanel::created() {
  QuestSelector::created();
  memory_list = BattleAreaData::GetInstance().FindAll([](const BattleAreaInformation& area) {
    // Areas without any quest data are left out, as are those whose memoryCategory is 0.
    return area.memoryCategory != 0 && BattleMapData::GetInstance().GetDataInfos(area.id);
  });
  std::ranges::sort(memory_list, {}, &BattleAreaInformation::id);
  autoPlayStoryModeActive = ClientConfig::Get<bool>(Setting::eventmode_auto_memory);
  if (autoPlayStoryMode) autoPlayStoryMode->SetValueQuietly(autoPlayStoryModeActive);
  ShowAutoPlay();
}

void MemoryPanel::enabled() {
  UIViewFlow::enabled();
  CoverLobby();
  Rebuild();
}

bool MemoryPanel::PlayBGM() {
  MusicManager::play(ProjectConfig::MUSIC_MEMORY, 1, 1);
  return true;
}

void MemoryPanel::Close() {
  QuestSelector::Close();
  // Called through a copy, so that the function stays alive even if it replaces closeCB while
  // running.
  if (const auto closed = closeCB) closed();
}

// ---- The lists

Routine MemoryPanel::ProcessSelectorUI() {
  // An area chosen earlier is kept. Otherwise the first main story area is taken, which has the
  // lowest id because created() sorted the list.
  if (specifyArea == -1) {
    const auto first =
        std::ranges::find(memory_list, Category::MAIN, &BattleAreaInformation::category);
    if (first != memory_list.end()) specifyArea = (*first)->id;
  }
  ShowAreas(memory_list, kListToStart);
  SelectArea(specifyArea, By::Screen);
  co_return;
}

void MemoryPanel::SelectArea(int areaID, By) {
  // Stored before the refill, since SetupQuestList reads the area from here.
  specifyArea = areaID;
  MarkArea(areaID);
  RefillQuests();
}

Routine MemoryPanel::SetupQuestList() {
  const auto area = BattleAreaData::GetInstance().GetDataInfo(specifyArea);
  quest_list = area ? MemoriesOf(*area) : BattleMapData::Infos();
  ShowQuests(quest_list, kListToStart);
  co_return;
}

void MemoryPanel::SelectQuest(int areaID, int questID) {
  const auto quest = std::ranges::find_if(quest_list, [=](const Quest& listed) {
    return listed->areaID == areaID && listed->questID == questID;
  });
  // While stories are running, taps are ignored, for battles as well, so that two chains cannot
  // overlap.
  if (quest == quest_list.end() || stories_.IsRunning()) return;
  if (CanBeFought(**quest) && !autoPlayStoryModeActive) return PrepareBattle(*quest);
  // On the lobby, so that the blocker is lifted whatever becomes of this screen.
  stories_ = LobbyMode::instance->StartRoutine(PlayStories(*quest));
}

// ---- Stories

Routine MemoryPanel::PlayStories(Quest quest) {
  // The notice is awaited before the fade begins, so it does not come up over a black screen.
  if (autoPlayStoryModeActive) {
    co_await Inform(Caption::Get("2_lobby_system_Memory_autoPlayStory_hintTitle"),
                    Caption::Get("2_lobby_system_Memory_autoPlayStory_hintMsg"));
  }
  LobbyMode::instance->Blocker().FadeToBlack(kFadeSeconds);
  // One fade spans the whole chain. The next quest is sought only after a story ends, so a skip or
  // a change of the auto-play switch during it takes effect there.
  for (; quest; quest = NextInChain(*quest)) co_await Retelling::Quest(quest);
  LobbyMode::instance->Blocker().FadeToClear(kFadeSeconds);
}

MemoryPanel::Quest MemoryPanel::NextInChain(const BattleMapInformation& quest) const {
  // The quest just told is the one tested, so a quest with a battle still has its story told and
  // then ends the chain. If 2 of 1, 2 and 3 can be fought, starting at 1 plays 1 and 2.
  if (EventMode::isEndBySkip() || !autoPlayStoryModeActive || CanBeFought(quest)) return nullptr;
  const auto next = std::ranges::find_if(quest_list, [&](const Quest& listed) {
    // Ids may have gaps: in a list of 3, 5 and 8, the quest after 5 is 8.
    return listed->areaID == quest.areaID && listed->questID > quest.questID;
  });
  return next == quest_list.end() ? nullptr : *next;
}

void MemoryPanel::SwitchSutoPlayStoryMode() {
  // When the toggle already agrees with the stored mode, nothing is written.
  if (!autoPlayStoryMode || autoPlayStoryMode->Value() == autoPlayStoryModeActive) return;
  autoPlayStoryModeActive = autoPlayStoryMode->Value();
  ShowAutoPlay();
  ClientConfig::Set(Setting::eventmode_auto_memory, autoPlayStoryModeActive);
  // The same value goes to a second setting and replaces what that held; created() reads back only
  // the first.
  ClientConfig::Set(Setting::eventmode_auto, autoPlayStoryModeActive);
}

void MemoryPanel::ShowAutoPlay() {
  if (!autoPlayStoryMode_btn) return;
  autoPlayStoryMode_btn->active = autoPlayStoryModeActive;
  autoPlayStoryMode_btn->UpdateUI();
}

// ---- Battles

void MemoryPanel::PrepareBattle(const Quest& quest) {
  QuestPrepareUIForNormal* page =
      QuestEntry::OpenPreparation("2_lobby_questPrepareMemory", " (Memory ver.)");
  if (!page) return;
  BattlePlan plan = PlanFor(*quest);
  // The mode has to be set before Setup receives the plan, since PlanFor builds it from the quest
  // alone.
  plan.mode = BATTLE_MODE::MEMORY;
  page->closeCB = nullptr;
  page->Setup(quest, plan, QuestEntry::SetOut);
}
