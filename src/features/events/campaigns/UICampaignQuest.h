// The screen of a campaign with quests. It has two layers: the campaign's front page, and its
// quests as a list or as a chart. Of all of them it alone stands in the stack of screens.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "lobby/LobbyStories.h"
#include "lobby/commands/Destinations.h"
#include "ui/framework/screens/UIViewFlow.h"

class MapSelector;
class QuestMapPanel;
class UICampaignInfo;

class UICampaignQuest : public UIViewFlow, public CampaignScreen, public ScreenWithMusic {
 public:
  void SetupCampaign(const std::string& campaign) override;
  void SetEnableCB(std::function<void()> action) override { enableCB = std::move(action); }
  QuestScreen* Map() override;
  bool IsRefreshing() const override;
  bool PlayBGM() override;

  // To the quests; nothing happens without the campaign's record.
  void EnterMapMode() override;
  void BackActivityMode();
  void RefillQuests();

  void Close() override;
  void enabled() override;
  void disabled() override;

 private:
  bool HasLayers() const;
  void ShowFirstLayer(bool isShown);
  Routine OpenQuestOnStart();
  void SelectQuest(int areaID, int questID, const std::function<void(int, int)>& usual);

  Ref<UICampaignInfo> campaignUI;
  // Every page on the screen that has to know the campaign's key.
  std::vector<Ref<UICampaignInfo>> allCampaign;
  // One of the two, as `showQuestByNode` says.
  Ref<MapSelector> questUI;
  Ref<QuestMapPanel> questMapPanel;
  bool showQuestByNode = false;
  bool isOpenQuestOnStart = false;

  std::function<void()> enableCB;
  bool isOnFirstLayer = true;

  FIELDS(UICampaignQuest, UIViewFlow, campaignUI, allCampaign, questUI, questMapPanel,
         showQuestByNode, isOpenQuestOnStart)
  OPERATIONS(UICampaignQuest, EnterMapMode, BackActivityMode)
};
