// Plays stories over the lobby, for whoever has one to tell:
//
//   LobbyStories::TriggerEvent({.name = quest->story, .outline = quest->GetOutline(false),
//                               .tagList = quest->storyTag}, [] { ... });
//
// A story with tags that the player wants to be warned of asks first. Afterwards the music of what
// lies beneath it plays again.
#pragma once

#include <functional>
#include <string>
#include <vector>

struct Story {
  // The name of its script.
  std::string name;
  // What a player who skips it is told instead.
  std::string outline;
  // Skipping is asked about first.
  bool showSkipPoPUP = false;
  // The first and the last node that are shown; -1 for the whole script.
  int startIndex = -1, endIndex = -1;
  std::vector<int> tagList;
};

namespace LobbyStories {
using Action = std::function<void()>;

// `cb` runs when the story has ended, was refused or could not begin; not when the lobby is gone.
void TriggerEvent(Story story, Action cb = {});
// Lets the player choose the tags to be warned of. `cb` follows unless saving them fails.
void SelectWarningTag(Action cb = {});

// For developers: asks for the name of a story or a tutorial, or for "#AREA_QUEST", and starts it.
void OpenDebugPreview();
// Whether the lobby has a button for that.
inline bool offersDebugPreview = false;
// A tutorial was started in that way.
inline bool TutorialDebugFlag = false;
}  // namespace LobbyStories

// What the lobby asks of the screen that plays a story, and which destroys itself at the end.
class StoryPlayer {
 public:
  virtual ~StoryPlayer() = default;
  // False when there is no such script.
  virtual bool Load(const Story& story) = 0;
};

// A screen with music of its own, which returns after a story in place of the lobby's.
class ScreenWithMusic {
 public:
  virtual ~ScreenWithMusic() = default;
  // False when it has none at the moment.
  virtual bool PlayBGM() = 0;
};
