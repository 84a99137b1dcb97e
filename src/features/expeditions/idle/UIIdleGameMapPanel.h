// The sea chart with the rounds, an area at a time: what each finds, which one the crew is on, and
// the way to send it on another.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "features/quests/map/IdleNodes.h"
#include "lobby/commands/Destinations.h"
#include "masterdata/quests/ExpeditionData.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class OpenLobbyUIButton;
class Picture;
class UIDropdown;

class UIIdleGameMapPanel : public UIViewFlow, public IdleMapScreen {
 public:
  struct Opening {
    // What the main button does with the chosen one; without it the lobby's idle game decides.
    std::function<void(int expeditionID)> StartExpeditionCB;
    // -1 for the one that the player has under way.
    int currentExpeditionID = -1;
    bool onlySelectArea = false;
  };
  // False where there is no such expedition, or it lies in no area.
  bool Setup(int selectExpedID, Opening opening);
  void Setup(int expeditionID) override;
  bool SetupByQuestArea(int questAreaID);
  // The crew has changed over; what is chosen stays.
  void Refresh(int currentExpeditionID);

  Routine StartExpedition();
  void GoQuestMap();
  void GoQuickIdleGame();
  void GoCollection();

  void enabled() override;
  void AccountFetched() override;
  void frame() override { UpdateExpdStatus(); }

 private:
  void SetupArea();
  void SelectArea(int areaID);
  void ShowNodes(const ExpeditionData::Infos& rounds);
  Routine DelayCenterOnNode();
  void UpdateUI();
  void UpdateExpdStatus();

  Ref<Label> areaNameLabel, expedNameLabel, statusLabel, cumulativeTime;
  Ref<BaseScrollView> predictedStuff_ScrollView;
  Ref<Button> startBtn;
  Ref<Object> statusRoot, quickIdleGameBtn;
  // ---- Any of these may be missing.
  Ref<UIDropdown> menuDropdown;
  // Says what the main button will do.
  Ref<Label> startLabel;
  // The rounds stand on a chart, or in a list.
  Ref<NodeMap::IdleGameMapController> mapController;
  Ref<BaseScrollView> mapScrollView;
  Ref<Picture> areaBGTexture, areaLogoTexture;
  std::string areaBGTexture_defaultName;
  Ref<Object> idleGameReachHint;
  Ref<OpenLobbyUIButton> collectionLobbyUIBtn;

  int currentExpeditionID = -1, selectAreaID = -1, selectExpeditionID = -1;
  // Those that the player has opened.
  std::vector<int> areaList;
  std::map<int, ExpeditionData::Infos> infoList;
  std::function<void(int expeditionID)> StartExpeditionCB;

  FIELDS(UIIdleGameMapPanel, UIViewFlow, areaNameLabel, expedNameLabel, statusLabel, cumulativeTime,
         predictedStuff_ScrollView, startBtn, statusRoot, quickIdleGameBtn, menuDropdown,
         startLabel, mapController, mapScrollView, areaBGTexture, areaLogoTexture,
         areaBGTexture_defaultName, idleGameReachHint, collectionLobbyUIBtn)
  OPERATIONS(UIIdleGameMapPanel, StartExpedition, GoQuestMap, GoQuickIdleGame, GoCollection)
};
