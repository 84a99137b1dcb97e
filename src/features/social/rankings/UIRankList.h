// The ranking of one campaign, fetched anew with each Initialize. Its row says of whom: of players
// (UIRankPlayerObject) or of guilds (UIRankKnightObject).
#pragma once

#include <memory>
#include <vector>

#include "engine/loop/Routine.h"
#include "engine/objects/Object.h"

class BaseScrollView;
class Toggle;
struct CampaignInfo;

class UIRankList : public Component {
 public:
  // Opens the list as a screen of its own.
  static void Open(std::shared_ptr<const CampaignInfo> campaign);
  // Shows itself. Ignored while it waits for the server.
  void Initialize(std::shared_ptr<const CampaignInfo> campaign);
  bool isPlayerRank() const;
  void Close() { SetActive(false); }

  // ---- For toggles. The one of the members is called "unit"; waves count from 1.
  void SwitchUnitOrMemoryCard();
  void SwitchTeamWaveDisplay(int wave);

  void disabled() override;

 private:
  Routine Fetch();
  bool HasWaves() const;
  void RefreshUI_player();
  void RefreshUI_knight();

  Ref<Object> subLoading;
  Ref<BaseScrollView> scrollView;
  Ref<Object> switchButton_Wave;
  std::vector<Ref<Toggle>> waveTogglesList;

  std::shared_ptr<const CampaignInfo> campaignInfo;
  int wave_ = 1;
  RoutineHandle fetch_;

  FIELDS(UIRankList, Component, subLoading, scrollView, switchButton_Wave, waveTogglesList)
  OPERATIONS(UIRankList, Close, SwitchUnitOrMemoryCard, SwitchTeamWaveDisplay)
};
