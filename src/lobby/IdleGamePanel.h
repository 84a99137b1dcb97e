// What the lobby asks of the idle expedition that it shows.
#pragma once

#include "engine/loop/Routine.h"

class IdleGamePanel {
 public:
  virtual ~IdleGamePanel() = default;
  // Builds it anew with the present team.
  virtual void Setup() = 0;
  virtual void SetShown(bool shown) = 0;
  // Looks whether the idle team has got on; `AutoCheckProgress` may start a story.
  virtual void AutoCheckProgress() = 0;
  virtual bool IsCheckingProgress() const = 0;
  // Where the main story stands: its area and the latest quest there.
  virtual int main_playerAreaID() const = 0;
  virtual int main_playerLatestQuestID() const = 0;

  // ---- For the story map.
  virtual bool cannotExploreNext() const { return false; }
  // Enters the next quest of the main story.
  virtual void GoNextStage() {}
  // Opens the idle map where that quest area lies.
  virtual void SelectAreaByQuestArea(int /*areaID*/) {}
};
