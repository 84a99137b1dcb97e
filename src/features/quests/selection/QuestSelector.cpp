// The quest screen's life, and its view of the areas. That of the quests: QuestSelectorQuests.cpp.
#include "features/quests/selection/QuestSelector.h"

#include <algorithm>
#include <utility>

#include "battle/rules/BattleDataCache.h"
#include "core/files/FileManager.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "core/time/UITimePeriod.h"
#include "engine/Log.h"
#include "engine/values/StableSort.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Optional.h"
#include "features/quests/QuestAPI.h"
#include "features/quests/entry/PlaysLeft.h"
#include "features/quests/map/QuestNodes.h"
#include "features/quests/selection/QuestChoice.h"
#include "features/quests/selection/ShownQuests.h"
#include "lobby/AfterBattle.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyPanels.h"
#include "lobby/ScreenName.h"
#include "model/ClientData.h"
#include "net/BattleReplies.h"
#include "ui/display/artwork/CharacterCardCG.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/display/video/VideoController.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIPopUp_.h"
#include "ui/framework/tabs/UITab.h"

REGISTER_COMPONENT(QuestSelector);

namespace {
constexpr FailureCaptions kProgress{"2_lobby_quest_getProgress", "2_lobby_quest_getProgress"};

RecordPtr<BattleAreaInformation> AreaOf(int areaID) {
  return BattleAreaData::GetInstance().GetDataInfo(areaID);
}
}  // namespace

// ---- Coming and going

void QuestSelector::PresetSelect(int areaID, int questID) {
  specifyArea = areaID;
  specifyQuest = questID;
  // With `lastSelectQusetID` at -1, SetupQuestTabs treats the area as new and makes its tabs
  // afresh; `isFirstTimeSetupQuest` puts the list at its start.
  isPreSelect = isFirstTimeSetupQuest = true;
  lastSelectQusetID = -1;
}

void QuestSelector::PresetSelect(Category category) {
  // Both at -1 make ProcessSelectorUI show the areas although `isPreSelect` is set. GetNowCategory
  // then uses the category once.
  PresetSelect(-1, -1);
  specifyCategory = category;
}

void QuestSelector::created() {
  UIViewFlow::created();
  displayType = "BattleArea";
}

void QuestSelector::enabled() {
  UIViewFlow::enabled();
  // A reopening keeps what is on screen: the flag is cleared as it is read, and no progress is
  // fetched.
  if (std::exchange(isReOpen, false)) return;
  if (!areaScrollView) return Close();
  CoverLobby();
  request_ = StartRoutine(FetchProgress());
}

bool QuestSelector::PlayBGM() {
  MusicManager::play(ProjectConfig::MUSIC_QUEST_SELECT, 1, 1);
  return true;
}

void QuestSelector::CoverLobby() {
  PlayBGM();
  LobbyMode::instance->SwitchLobbyUI(false);
  CharacterCardCG::CloseActive();
}

void QuestSelector::OnFocus() {
  // The qualified name bypasses virtual dispatch, so an override of ExitBattleCB in a subclass
  // does not run on focus.
  if (!std::exchange(skipFocusOnce, false)) QuestSelector::ExitBattleCB();
}

void QuestSelector::ExitBattleCB() {
  // When enabling has already started a request, a focus that follows must not send a second one.
  if (!IsActive() || request_.IsRunning()) return;
  // If a quest is still chosen, the build that follows the reply returns to it; with
  // `specifyQuest` at -1 it shows the areas.
  isPreSelect = true;
  request_ = StartRoutine(FetchProgress());
}

void QuestSelector::Close() {
  // Popped first, so that GetTop below looks at what lay under this screen. If that is another
  // QuestSelector, the lobby stays hidden and its music is not replayed.
  PopUI(this);
  SetActive(false);
  // The memories may lie over the quests.
  if (auto* below = dynamic_cast<QuestSelector*>(GetTop())) return below->CoverLobby();
  LobbyMode::instance->Display().ReplayBGM();
  LobbyMode::instance->SwitchLobbyUI(true);
  CharacterCardCG::OpenActive();
}

// The story map may lie beneath it already.
void QuestSelector::OpenQuestMap() {
  Close();
  if (!LobbyMode::instance->Panels().IsQuestMapShown())
    LobbyMode::instance->Panels().OpenQuestMap();
}

void QuestSelector::Close_ForUI() {
  Close();
  LobbyMode::instance->BackToLobby();
}

void QuestSelector::disabled() {
  UIViewFlow::disabled();
  // A battle must leave `specifyQuest` alone, since ShowQuestView compares it with the quest that
  // was fought to tell whether the player is coming back from it.
  if (BattleDataCache::isEnteringBattle) return;
  specifyQuest = -1;
  VideoController::Close();
}

// ---- Building

Routine QuestSelector::FetchProgress() {
  const auto answer =
      co_await AskFor<APIData::AreaListAndProgress>(kProgress, ServerAPI::GetAreaListAndProgress);
  // Without a reply that is not lost either, neither line acts and the screen stays as it was.
  if (answer.isLost) Close();
  if (answer) GetProgressCB(*answer.reply);
}

void QuestSelector::GetProgressCB(const APIData::AreaListAndProgress& reply) {
  ClientData::instance().myQuestProgress = reply.progress;
  // Set before Rebuild, because DropUnavailableChoice and the list of areas both read `openArea`.
  ClientData::instance().myOpenArea = openArea = reply.openArea;
  Rebuild();
}

void QuestSelector::Rebuild() {
  build_.Stop();
  // A fill may still be waiting for its tabs or rows in SetupQuestList, and would go on to change
  // them under the new build.
  fill_.Stop();
  build_ = StartRoutine(ProcessSelectorUI());
}

Routine QuestSelector::ProcessSelectorUI() {
  DropUnavailableChoice();
  // The exchange stands first so that the flag is used up by this build even if one of the ids is
  // -1.
  if (std::exchange(isPreSelect, false) && specifyArea != -1 && specifyQuest != -1) {
    co_await ShowQuestView();
  } else {
    // The last battle is taken and dropped here, as only the quest view acts on it.
    AfterBattle::TakeLast();
    ShowAreaView();
  }
}

void QuestSelector::DropUnavailableChoice() {
  if (specifyArea == -1) return;
  // The area must be both available in the data and among those the server reported open. Dropping
  // it is enough to bring up the areas, so the quest need not be looked at.
  if (!BattleAreaData::GetInstance().IsAvailableArea(specifyArea) ||
      std::ranges::find(openArea, specifyArea) == openArea.end()) {
    specifyArea = -1;
    return;
  }
  if (specifyQuest == -1) return;
  const bool hasQuests = !QuestsOf(specifyArea).empty();
  if (hasQuests && BattleMapData::GetInstance().IsAvailableQuest(specifyArea, specifyQuest)) return;
  // An area entered without quests arrives here with 0 and gets a message; another quest that is
  // not available is dropped silently. Either way -1 sends the build to the areas.
  if (specifyQuest == 0) {
    UIPopUp_::Open(Caption::Get("2_lobby_quest_noQuestData_title"),
                   Caption::Get("2_lobby_quest_noQuestData_msg"), [] {});
  }
  specifyQuest = -1;
}

void QuestSelector::SwitchTab(View view) {
  const bool areas = view == View::Areas;
  // For `infoRoot` this is only a first setting: SetupAreaList hides it when no area is listed,
  // and HighlightArea decides by the area's `keepInfo`.
  for (const Ref<Object>& part : {enterArea, infoRoot, backMenuBtn, mopupBtn}) {
    SetShown(part, areas);
  }
  SetShown(areaScrollView, areas);
  SetShown(areaUItab, areas);
  SetShown(backAreaBtn, !areas);
  SetShown(questScrollView, !areas);
  SetShown(questUItab, !areas);
}

// ---- The areas

QuestSelector::Category QuestSelector::GetNowCategory() {
  // A preset category counts once; afterwards the active tab decides, or EVENT in a layout without
  // tabs.
  if (specifyCategory != Category::NONE) return std::exchange(specifyCategory, Category::NONE);
  return areaUItab ? BattleAreaInformation::GetCategory(areaUItab->activeTab) : Category::EVENT;
}

void QuestSelector::ShowAreaView() {
  specifyQuest = -1;
  SwitchTab(View::Areas);
  if (areaUItab) areaUItab->Initialize("BattleArea", [this] { SortNFilterCB_area(); });
  Category category = GetNowCategory();
  // A chosen area outranks the tab, so that the list shown is the one that contains it. The preset
  // category has been used up by then all the same.
  if (const auto area = AreaOf(specifyArea)) category = area->category;
  if (areaUItab) {
    areaUItab->activeTab = BattleAreaInformation::GetCategory(category);
    areaUItab->RefreshTabSelection();
  }
  const QuestChoice::Areas areas = QuestChoice::ListedAreas(category, openArea);
  if (specifyArea == -1) specifyArea = QuestChoice::DefaultArea(areas);
  SetupAreaList(areas);
  // SelectArea enters an area that is already specified. Setting the field to -1 first makes it
  // see a change and only highlight; entering would call Rebuild and stop the very build that is
  // running.
  if (specifyArea != -1) SelectArea(std::exchange(specifyArea, -1), By::Screen);
}

void QuestSelector::SetupAreaList(QuestChoice::Areas areas) {
  // Without tabs the order descends: areas with `order` 1, 2, 3 are listed as 3, 2, 1.
  const bool ascends = areaUItab && areaUItab->order == SortOrder::ASCENDING;
  StableSort(areas, [ascends](const auto& a, const auto& b) {
    return ascends ? a->order < b->order : a->order > b->order;
  });
  if (areas.empty()) {
    ShowEmptyPiece();
    RefreshAreaUI(nullptr);
  }
  SetShown(infoRoot, !areas.empty());
  SetShown(enterArea, !areas.empty());
  ShowAreas(std::move(areas),
            std::exchange(resetViewToTop_area, false) ? kListToStart : kListStays);
}

void QuestSelector::ShowAreas(QuestChoice::Areas areas, ListPlace place) {
  const auto fill = [this](QuestSelectorArea& row, const auto& area) {
    row.Initialize(area->id, [this](int areaID, By by) { SelectArea(areaID, by); });
    row.SelectThis(area->id == specifyArea);
  };
  areaScrollView->Show<QuestSelectorArea>(std::move(areas), fill, place);
}

void QuestSelector::SortNFilterCB_area() {
  // A callback raised while a build sets up the tabs is ignored, as it would clear the chosen area
  // and start the build over.
  if (build_.IsRunning()) return;
  specifyArea = -1;
  resetViewToTop_area = true;
  Rebuild();
}

void QuestSelector::SelectArea(int areaID, By by) {
  // With area 7 specified, a first click on 12 highlights it and a second finds it specified and
  // enters. Under `directlyEnterAreaWhenSelect` the first click on a row enters at once, without
  // the intro; a choice by the screen still highlights first.
  if (areaID != specifyArea) {
    const bool enters = directlyEnterAreaWhenSelect && by == By::Row;
    lastSelectQusetID = -1;
    isFirstTimeSetupQuest = true;
    specifyArea = areaID;
    specifyQuest = -1;
    if (!enters) return HighlightArea(areaID);
  }
  EnterSpecifiedArea();
}

void QuestSelector::MarkArea(int areaID) {
  for (QuestSelectorArea* row : areaScrollView->Rows<QuestSelectorArea>()) {
    row->SelectThis(row->areaID == areaID);
  }
}

void QuestSelector::HighlightArea(int areaID) {
  MarkArea(areaID);
  const auto area = AreaOf(areaID);
  // An unknown area blanks the labels and stops here, leaving the piece behind the list as it was.
  RefreshAreaUI(area.get());
  if (!area) return;
  if (area->isVideo_intro) {
    PlayVideo(area->introPrefabBundle, area->introPrefabAsset);
  } else {
    TriggerPrefab(area->introPrefabBundle, area->introPrefabAsset);
  }
  SetShown(infoRoot, area->keepInfo);
}

void QuestSelector::EnterSpecifiedArea() {
  const BattleMapData::Infos quests = QuestsOf(specifyArea);
  // Without this flag the build would show the areas again.
  isPreSelect = true;
  // A fresh choice of area takes the quest that QuestOnEntering gives. Otherwise the last selected
  // quest is used if its data still exists; if not, `specifyQuest` keeps its value.
  if (lastSelectQusetID == -1 || quests.empty()) {
    specifyQuest = QuestChoice::QuestOnEntering(quests);
  } else if (BattleMapData::GetInstance().GetDataInfo(specifyArea, lastSelectQusetID)) {
    specifyQuest = lastSelectQusetID;
  }
  Rebuild();
}

void QuestSelector::EnterArea() {
  LogInfo(Format("Enter {0}", specifyArea));
  if (specifyArea != -1) SelectArea(specifyArea, By::Screen);
}

void QuestSelector::BackArea() {
  // Clearing the quest is enough to show the areas. The area stays chosen, so ShowAreaView
  // highlights it again.
  specifyQuest = -1;
  Rebuild();
}

void QuestSelector::RefreshAreaUI(const BattleAreaInformation* area) {
  SetText(nameLabel, area ? area->GetName() : "");
  SetText(titleLabel, area ? area->GetName() : "");
  SetText(infoLabel, area ? area->GetInfo() : "");
  // Null blanks the texts and hides the rest; both flags test `area` first, so nothing below them
  // reads a null area.
  const bool ends = area && !area->dateEnd.empty();
  if (timeHint && ends) timeHint->Setup(area->time());
  SetShown(timeHint, ends);
  const bool isLimited = area && area->HasDailyLimit();
  SetShown(playLogLimit, isLimited);
  SetShown(playLogInfoBtn, isLimited);
  if (isLimited) SetText(playLogLimit, PlaysLeftText(*area));
}

void QuestSelector::CheckPlayLogLimitInfo() {
  if (const auto area = AreaOf(specifyArea)) ExplainPlayLimit(*area);
}

// ---- What stands behind the lists

void QuestSelector::CloseAllPrefab() {
  for (const auto& [key, piece] : prefabList) SetShown(piece, false);
}

Object* QuestSelector::TriggerPrefab(const std::string& bundle, const std::string& asset) {
  if (bundle.empty() || asset.empty()) return nullptr;
  // The key joins both names, "ui" and "map" giving "ui_map". A piece that failed to open stays in
  // the map as null, so the next call tries again.
  Ref<Object>& piece = prefabList[bundle + "_" + asset];
  // A piece already showing is left untouched; the others were hidden when it was opened.
  if (piece && piece->IsActiveSelf()) return piece.Get();
  CloseAllPrefab();
  if (!piece) piece = FileManager::OpenUI(bundle, asset, prefabRoot.Get());
  if (!piece) LogWarning(Format("Cannot find prefab. bundle:{0}.asset:{1}.", bundle, asset));
  SetShown(piece, true);
  RefreshViewFlowPanels();
  return piece.Get();
}

void QuestSelector::ShowEmptyPiece() {
  const ScreenName name = ScreenName::ByKey("2_lobby_questEmpty");
  TriggerPrefab(name.bundle, name.asset);
}

void QuestSelector::PlayVideo(const std::string& bundle, const std::string& asset) {
  CloseAllPrefab();
  VideoController::Open(bundle, asset);
  LobbyMode::instance->SetRefreshTeaammate();
}
