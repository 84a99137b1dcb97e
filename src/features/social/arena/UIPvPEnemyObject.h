// An opponent in an arena's list, with their defence team: one battle's crew at a time.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "ui/framework/lists/BaseScrollViewObject.h"

class Arrangement;
class Label;
class UICard;
class UIPlayerTitle;
class UIRankInfo;
struct BattleMapInformation;
struct CampaignInfo;
struct PlayerData;

class UIPvPEnemyObject : public BaseScrollViewObject {
 public:
  using EnterPVPCallback = std::function<void(const std::string& UID)>;

  void Setup(std::shared_ptr<const CampaignInfo> arena, std::shared_ptr<const PlayerData> opponent,
             EnterPVPCallback tapped, EnterPVPCallback held);
  void OnClk();
  void OnLongPress();
  // The crew of the next battle; after the last, the first.
  void Next();

 private:
  void UpdateRepresentList();
  void ShowBattleHint();

  Ref<UIPlayerTitle> title;
  Ref<Label> Name, battleHint;
  Ref<UIRankInfo> rankInfo;
  Ref<Arrangement> representsGrid;
  std::vector<Ref<UICard>> represents;

  std::shared_ptr<const CampaignInfo> campaignInfo;
  std::shared_ptr<const BattleMapInformation> mapInfo;
  std::shared_ptr<const PlayerData> playerData;
  EnterPVPCallback clkCB, pressCB;
  // From 0.
  int battleOrWaveCount = 0;

  FIELDS(UIPvPEnemyObject, BaseScrollViewObject, title, Name, rankInfo, battleHint, representsGrid,
         represents)
  OPERATIONS(UIPvPEnemyObject, OnClk, OnLongPress, Next)
};
