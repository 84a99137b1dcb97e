/*
 * Plays stories over the lobby and lets the player choose the tags to be warned of. TriggerEvent
 * starts WarnAndPlay, which asks first if the story has such a tag, and then _TriggerEvent, which
 * loads the screen, waits until it is gone and brings the music back. SelectWarningTag stores the
 * choice that those warnings go by. OpenDebugPreview takes typed text and leads to a quest, a
 * tutorial or a story. All of it runs on LobbyMode::instance, which must exist.
 */
#include "lobby/LobbyStories.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "core/files/FileManager.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyPanels.h"
#include "lobby/ProfileEdit.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/lobby/TagData.h"
#include "masterdata/quests/BattleMapData.h"
#include "model/ClientData.h"
#include "model/account/UserInfoPrivate.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopUpInput.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/screens/UIViewFlow.h"
#include "ui/framework/tabs/UITagSelectPanel.h"

using LobbyStories::Action;

namespace {

// ---- Playing

// The story's screen; null when it cannot begin.
Object* Begin(const Story& story) {
  if (story.name.empty()) return nullptr;
  Object* screen = FileManager::OpenUI("lobbyui1", "EventMode",
                                       LobbyMode::instance->Screens().GetRootTransform());
  if (!screen) {
    LogWarning("Load resource in \"EventMode\" failed.");
    return nullptr;
  }
  // Two things can still fail: the asset may lack a StoryPlayer, or the player may refuse the
  // story. Either way the screen just opened is destroyed, so nothing is left lying over the
  // lobby.
  StoryPlayer* player = screen->Get<StoryPlayer>();
  if (!player) LogWarning("EventMode prefab didn't attach Script.");
  if (player && player->Load(story)) return screen;
  screen->Destroy();
  return nullptr;
}

// The screen now on top may have music of its own and goes first; the lobby's is played only if
// there is no such screen or its PlayBGM returns false.
void RestoreMusic() {
  const UIViewFlow* top = UIViewFlow::GetTop();
  auto* screen = top ? top->GetComponent<ScreenWithMusic>() : nullptr;
  if (!screen || !screen->PlayBGM()) LobbyMode::instance->Display().ReplayBGM();
}

Routine _TriggerEvent(Story story, Action endCB) {
  if (const Ref<Object> screen = Begin(story)) {
    // The reference turns null when the screen is destroyed, and that is the sign that the story
    // is over.
    co_await Until([screen] { return !screen; });
    RestoreMusic();
  }
  // Also runs when the story could not begin, so a caller that waits for it does not get stuck.
  if (endCB) endCB();
}

Routine WarnAndPlay(Story story, Action cb) {
  const TagData& tags = TagData::GetInstance();
  std::vector<int> warned;
  // Fills `warned` with the story's tags that call for a warning, and the question names only
  // these.
  if (tags.ContainWarningTag(story.tagList, warned)) {
    const std::string names =
        tags.GetNameListByTagList(warned, Caption::Get("2_lobby_story_tag_format"));
    if (!co_await Confirm(Caption::Get("x_eventmode_tagWarning_title"),
                          Caption::Get("x_eventmode_tagWarning_msg", names))) {
      // Declining counts as finished: the caller goes on as after the story, and cannot tell the
      // two apart.
      if (cb) cb();
      co_return;
    }
  }
  co_await _TriggerEvent(std::move(story), std::move(cb));
}

// ---- Warning tags

// The choice holds on this device even when the server does not take it.
Routine SelectWarningTagCB(std::vector<int> selectList, bool isCancel, Action cb) {
  if (!isCancel) {
    // One change for both places: applied to the local profile first, then handed to ProfileEdit.
    // If that fails, `cb` is not called; after a cancel it is, with nothing changed.
    const auto choose = [selectList](UserInfoPrivate& own) {
      own.warningStoryTagList = selectList;
    };
    choose(*ClientData::instance().myProfilePrivate);
    if (!co_await ProfileEdit::ChangeOwn(choose)) co_return;
  }
  if (cb) cb();
}

// ---- The preview

void PreviewQuest(std::string_view place) {
  const size_t gap = place.find('_');
  int64_t area = 0, quest = 0;
  // The order counts: without a "_" the later parts must not run, since `gap + 1` would wrap round
  // to 0. The range check keeps a number such as 4294967297 from turning into 1 in the casts
  // below. Example: "3_12" gives area 3 and quest 12.
  const bool isPlace = gap != place.npos && ParseJsonKey(place.substr(0, gap), area) &&
                       ParseJsonKey(place.substr(gap + 1), quest) && std::in_range<int>(area) &&
                       std::in_range<int>(quest);
  const int areaID = static_cast<int>(area), questID = static_cast<int>(quest);
  // A well-formed pair still has to be in the master data; "3_12" without an entry gets the same
  // notice as unreadable text.
  if (isPlace && BattleMapData::GetInstance().GetDataInfo(areaID, questID)) {
    return FeaturePorts::Current().forceIntoQuest(areaID, questID);
  }
  UIPopUpNoReply::Quick("Invalid area/quest data. Please enter \"#areaID_questID\"");
}

bool IsTutorial(const std::string& name) {
  const std::string_view word = "tutorial";
  const auto lower = [](unsigned char letter) { return static_cast<char>(std::tolower(letter)); };
  // Capitals in the typed name do not matter for the first eight letters, but HasUI gets the name
  // as typed. Shorter text differs in length and so is no tutorial.
  return std::ranges::equal(name.substr(0, word.size()), word, {}, lower) &&
         FileManager::HasUI("tutorialforce", name);
}

void Preview(const std::string& text) {
  if (text.empty()) return;
  // The "#" marks a place and is cut off before reading. Other text is a tutorial if one of that
  // name exists, or else the name of a story.
  if (text.starts_with('#')) return PreviewQuest(std::string_view(text).substr(1));
  if (!IsTutorial(text)) return LobbyStories::TriggerEvent({.name = text});
  // Set before the screen opens, so that the tutorial finds it from its start.
  LobbyStories::TutorialDebugFlag = true;
  LobbyMode::instance->Screens().OpenUI("tutorialforce", text, true);
}

}  // namespace

void LobbyStories::TriggerEvent(Story story, Action cb) {
  // Returns at once; the routine owns the story and the action from here on.
  LobbyMode::instance->StartRoutine(WarnAndPlay(std::move(story), std::move(cb)));
}

void LobbyStories::SelectWarningTag(Action cb) {
  auto* selector = LobbyMode::instance->Panels().GetTagSelectUI();
  // If the selector does not open, `cb` is never called.
  if (!selector) return;
  // Offers the tags meant for stories, with the player's present choice handed along. The answer
  // starts a routine, because storing it has to wait for the server.
  selector->Setup(
      TagData::GetInstance().GetTagIDByUsage(TagData::Usage::Story),
      ClientData::instance().GetMyWarningTagList(),
      [cb](const std::vector<int>& chosen, bool isCancel) {
        LobbyMode::instance->StartRoutine(SelectWarningTagCB(chosen, isCancel, cb));
      },
      Caption::Get("2_lobby_TagSelect_hint_Story"), UITagSelectPanel::kNoLimit);
}

void LobbyStories::OpenDebugPreview() {
  UIPopUpInput::Open(Caption::Get("uipop_system"), Caption::Get("uipop_openEventMode"), Preview,
                     [] {});
}
