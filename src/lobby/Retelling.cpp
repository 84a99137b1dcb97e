/*
 * Plays stories as routines that wait for each other: Quest awaits the opening scene before it
 * starts the ending, and either may be skipped for lack of a name.
 */
#include "lobby/Retelling.h"

#include "core/texts/Caption.h"
#include "engine/loop/Called.h"
#include "ui/framework/screens/Dialogs.h"

namespace Retelling {
Routine Scene(Story story, ProjectConfig::EVENT_TYPE audience) {
  if (story.name.empty()) co_return;
  if (audience == ProjectConfig::EVENT_TYPE::ADULT && ProjectConfig::isAdult != audience) {
    co_await Inform(Caption::Get("uipop_adultStory_title"),
                    Caption::Get("uipop_adultStory_message"));
  } else {
    // The reference to `story` holds during the wait, since the parameter lives in this suspended
    // coroutine's frame.
    co_await Called([&story](auto done) { LobbyStories::TriggerEvent(story, done); });
  }
}

Routine Quest(RecordPtr<BattleMapInformation> quest) {
  co_await Scene(
      {.name = quest->story, .outline = quest->GetOutline(false), .tagList = quest->storyTag});
  co_await Scene({.name = quest->endStory,
                  .outline = quest->GetOutline(true),
                  .tagList = quest->storyTag_end});
}
}  // namespace Retelling
