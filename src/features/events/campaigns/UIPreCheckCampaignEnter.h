// Stands before an event of several battles until the player's team has somebody in each:
//
//   if (!UIPreCheckCampaignEnter::IsValidTeamData(campaign.get())) {
//     screens.OpenUIByConfig<UIPreCheckCampaignEnter>("20_precheck_entrance", false)
//         ->Setup(campaign, [] { ... ask again ... });
//   }
//
// It deals a first team, lets the player change it, and sends it when it closes.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "features/quests/team/UITeam.h"
#include "ui/framework/screens/UIViewFlow.h"

class UITeamForNormal;
struct CampaignInfo;
struct Team;

class UIPreCheckCampaignEnter : public UIViewFlow {
 public:
  using AssetIDs = UITeam::AssetIDs;
  using MapPtr = UITeam::MapPtr;
  // Whether the first team of the type stands in for a chosen one that was never made.
  enum class Check { ChosenTeam, OrFirstTeam };

  // Without a map: quest 0 of the campaign's area.
  static bool IsValidTeamData(const CampaignInfo* campaign, MapPtr map = nullptr,
                              Check check = Check::ChosenTeam);
  // True on a map of one battle.
  static bool CoversEachBattle(const AssetIDs& members, const BattleMapInformation& map);

  // ---- The rules for the team editor.
  static AssetIDs SetMembersRule_3v3(const AssetIDs& cards, MapPtr map);
  // Why that card may not stand there, or nothing.
  static std::string SetMemberRule_3v3(int position, const std::string& assetID, MapPtr map);
  static void GiveRules(UITeam& editor);

  // Shows it. `closed` follows whether or not the team has become valid.
  void Setup(std::shared_ptr<const CampaignInfo> campaign, std::function<void()> closed);
  void EditTeam();
  void Close() override;

  void enabled() override;
  void disabled() override;

 private:
  void DealFirstTeam() const;
  Routine Send(std::shared_ptr<Team> team);

  Ref<UITeamForNormal> teamUI;
  std::shared_ptr<const CampaignInfo> campaignInfo;
  MapPtr mapInfo;

  FIELDS(UIPreCheckCampaignEnter, UIViewFlow)
  OPERATIONS(UIPreCheckCampaignEnter, EditTeam)
};
