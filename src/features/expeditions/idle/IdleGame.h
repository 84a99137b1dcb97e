// The lobby's window on the round: the crew that walks, how long it has been out, and the chest
// with what it has found. It also keeps the next quest of the main story, and enters forced ones.
//
// The map and the story's strip use it while it is hidden, so its requests run on the lobby.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "features/expeditions/ExpeditionClock.h"
#include "features/expeditions/idle/StoryProgress.h"
#include "lobby/IdleGamePanel.h"

class Button;
class Label;
class MyUnitSprite;
class Picture;
class Tweener;
class UIIdleGameMapPanel;
struct ExpeditionInformation;

class IdleGame : public Component, public IdleGamePanel {
 public:
  // The lobby's; null where there is none.
  static IdleGame* OfLobby();
  // Without it a forced quest waits for the player like any other.
  static inline bool entersForcedQuests = true;

  void Setup() override;
  void SetShown(bool shown) override { SetActive(shown); }

  // ---- The round.
  bool CanReceive() const;
  void ReceivedGift();
  // Collects the one that is under way; to any other the crew changes over.
  void SelectCallback(int expeditionID);
  void SelectArea();
  void SelectAreaByQuestArea(int areaID) override;
  void GoQuickIdleGame();

  // ---- The main story.
  void AutoCheckProgress() override;
  bool IsCheckingProgress() const override { return isCheckingProgress; }
  int main_playerAreaID() const override { return progress_.next.areaID; }
  int main_playerLatestQuestID() const override { return progress_.next.questID; }
  bool cannotExploreNext() const override { return progress_.isAtEnd; }
  void GoNextStage() override;

  void enabled() override { Setup(); }
  void frame() override;

 private:
  void InitializeData();
  void ShowNextQuest();
  void ShowTeammates();
  void UpdateExpdStatus();
  void Walk(bool isWalking);
  void RequestUpdate(std::vector<std::string> collections, bool isClientCrossDay);
  Routine Collect();
  Routine ChangeExpedition(int expeditionID);
  UIIdleGameMapPanel* GetMap();
  void RefreshMap();
  Routine Search();
  RoutineOf<bool> EnterForced(StoryProgress::Quest quest);

  Ref<Label> questName, cumulativeTime;
  Ref<Picture> questBG;
  Ref<Button> receivedReward, goNextStage;
  // Shown from the first find on, with a sparkle for each minute.
  Ref<Object> findBox;
  // ---- Any of these may be missing.
  // Where the main story goes on.
  Ref<Label> nextQuest;
  Ref<Object> canGoNextStageHint, cantGoNextStageHint, idleGameReachHint;
  Ref<Tweener> exploring_pos, exploring_u;
  std::vector<Ref<MyUnitSprite>> teammates;
  // It asks the server at each step and each new day.
  bool AutoUpdateUserData = false;
  int main_Group = 1;
  std::string useTeamType = "normal";

  // Null until the player has an idle expedition.
  std::shared_ptr<const ExpeditionInformation> selectInfo;
  int main_expeditionID = -1;
  ExpeditionClock clock_;
  std::string questNameCache;
  bool isStartCounting = false, isResting_ = false, isReceivingGift = false, hasWarned_ = false;
  float secondsTimer = 0;
  // By the server's clock, which goes on while the device sleeps.
  DateTime nextUpdateExpdTime = DateTime::MinValue;
  StoryProgress progress_;
  bool isCheckingProgress = false;

  FIELDS(IdleGame, Component, questName, cumulativeTime, questBG, receivedReward, goNextStage,
         findBox, nextQuest, canGoNextStageHint, cantGoNextStageHint, idleGameReachHint,
         exploring_pos, exploring_u, teammates, AutoUpdateUserData, main_Group, useTeamType)
  OPERATIONS(IdleGame, ReceivedGift, SelectArea, GoQuickIdleGame, GoNextStage)
};
