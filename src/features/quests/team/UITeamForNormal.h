// The editor of the player's saved teams. Each change is sent at once, and taken back when the
// server does not take it.
//
//   UITeamForNormal::OpenForQuest(quest, plan, [preview, quest, plan] { preview->Setup(quest,
//   plan); });
//
// Who sets it up by hand shows it with ReOpen. Shown in any other way it edits all kinds of team,
// for no quest.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "features/quests/team/UITeam.h"

class Button;
class UIMember_friend;
struct BattlePlan;
struct Team;

class UITeamForNormal : public UITeam {
 public:
  using Action = std::function<void()>;
  // The battle for which the team is chosen; it learns of the friend who helps.
  using PlanPtr = std::shared_ptr<BattlePlan>;

  // Shows the lobby's editor. `changed` follows each change of the team, also of which one it is.
  static UITeamForNormal* OpenForQuest(MapPtr map, PlanPtr plan, Action changed);
  // The lobby's editor while it is shown; of several the one in front.
  static UITeamForNormal* GetActiveUITeam();

  // After the map and the bonus. Without types: all of them.
  void Setup(std::vector<std::string> teamTypes = {});
  void SetupAbountMapInfo(MapPtr map, Action changed);
  void SetupFriendStatus(bool canSupport, int costMax, Action changed);
  // All of that for one quest, with the plan's type of team.
  void SetupForQuest(MapPtr map, PlanPtr plan, Action changed);
  // All of that for no quest. Without types: all of them.
  void SetupForNoQuest(std::vector<std::string> teamTypes, int costMax = TeamDraft::kAnyCost);
  // Takes the saved team again and draws it.
  void UpdateTeammateCallback();

  void NextTeamType() { TurnType(1); }
  void LastTeamType() { TurnType(-1); }
  void SelectSupporter();
  void SelectSupporterCB(const std::string& UID);
  void ResetSupporterData();
  void Close() override;
  void OnFocus() override;

  std::shared_ptr<Team> ShownTeam() const;

  // Changes stay on this device.
  bool skipUpdateTeammate = false;

  void enabled() override;

 private:
  void Changed(TeamDraft before) override;
  void SelectTeam(int teamID) override;
  void ShowCost(int cost) override;
  bool IsLent(int position) const override;
  bool IsPreparingBattle() const override { return plan_ != nullptr; }

  void TurnType(int step);
  void UpdateTeamUI();
  void Load(int teamID, const TeamDraft& model);
  TeamDraft SetDefaultTeam() const;
  void Save(TeamDraft before);
  Routine Send(std::shared_ptr<Team> team, TeamDraft before);
  void SetVisibleByTeamType();
  void UpdateExtraBG(const std::string& path);
  // Empty for none.
  std::string Supporter() const;
  void SetSupporter(const std::string& UID);
  void ShowSupporter();

  Ref<Object> extraBGRoot, extraBG;
  Ref<Button> changeAllBtn, autoTeamBtn, supportBtn;
  Ref<UIMember_friend> supportUI;
  Ref<Object> supportUsingHint;
  Ref<Object> changeTeamTypeUIRoot, nextTeamTypeBtn, lastTeamTypeBtn;
  Ref<Label> teamTypeLabel;
  std::vector<Ref<Object>> invisibleObj;
  Color costColor, tooDearColor{1, 0, 0, 1};

  Action updateTeamCB;
  std::vector<std::string> teamTypeList;
  int teamTypeIdx = 0;
  bool canSupport_ = false;
  PlanPtr plan_;
  std::string extraBGPath_;

  FIELDS(UITeamForNormal, UITeam, extraBGRoot, changeAllBtn, autoTeamBtn, supportBtn, supportUI,
         supportUsingHint, changeTeamTypeUIRoot, nextTeamTypeBtn, lastTeamTypeBtn, teamTypeLabel,
         invisibleObj, costColor, tooDearColor)
  OPERATIONS(UITeamForNormal, NextTeamType, LastTeamType, SelectSupporter, ResetSupporterData)
};
