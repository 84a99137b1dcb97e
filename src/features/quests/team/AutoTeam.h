// Fills a team for the player: the rules, and the panels that ask for the wishes.
#pragma once

#include <array>
#include <functional>
#include <vector>

#include "features/quests/team/TeamDraft.h"
#include "ui/framework/screens/UIViewFlow.h"

class Toggle;
class UITeam;
struct ExpeditionInformation;

struct TeamWish {
  enum class Priority { Attack, Magic, Balance };

  // The strongest first; those that are too dear or of another element after all others.
  CardList Ranked(CardList cards) const;
  // Bonus cards, then the roles that are asked for, then the strongest that fit.
  CardList Members(int memberMax) const;
  CardList MemoryCards(int count, int memoryCardCostMax) const;

  Priority priority = Priority::Balance;
  int costMax = TeamDraft::kAnyCost;
  // -1 for any.
  int element = -1;
  bool bonusFirst = false;
  // How many attackers, defenders and healers.
  std::array<int, 3> quotas{};
};

class AutoTeam : public UIViewFlow {
 public:
  void Open(int costMax);
  void OK();

  Ref<UITeam> Team;
  int teamCostMax = TeamDraft::kAnyCost;

 protected:
  virtual TeamWish Wish() const;

 private:
  // Balance holds while neither is on.
  Ref<Toggle> UIToggleAttack, UIToggleMagic;
  int memoryCardCostMax = TeamDraft::kAnyCost;

  FIELDS(AutoTeam, UIViewFlow, Team, UIToggleAttack, UIToggleMagic, memoryCardCostMax)
  OPERATIONS(AutoTeam, OK)
};

class AutoTeamExpand : public AutoTeam {
 public:
  // All who can be members, the strongest first.
  static CardList GetListAll();
  void OnClickRoleNoLimit();
  void OnClickAnyRoleToggle();

 private:
  using Toggles = std::vector<Ref<Toggle>>;
  TeamWish Wish() const override;

  // One for each element, by its number.
  Toggles elementToggles;
  Ref<Toggle> UIToggleBonusBenefit, UIToggleRoleNoLimit;
  // Each that is on asks for one card of its role.
  Toggles UIToggleRoleAttack, UIToggleRoleTank, UIToggleRoleHeal;

  FIELDS(AutoTeamExpand, AutoTeam, elementToggles, UIToggleBonusBenefit, UIToggleRoleNoLimit,
         UIToggleRoleAttack, UIToggleRoleTank, UIToggleRoleHeal)
  OPERATIONS(AutoTeamExpand, OnClickRoleNoLimit, OnClickAnyRoleToggle)
};

// The button that fills a mission's team by level, experience and the tags that it asks for.
class AutoTeamForExpedition : public Component {
 public:
  static CardList Choose(CardList cards, const ExpeditionInformation& mission, int memberMax,
                         int costMax);
  void BtnClick();

  Ref<UITeam> Team;
  int teamCostMax = TeamDraft::kAnyCost;
  // The expedition screen keeps it up to date.
  int selectorMissionID = -1;

 private:
  FIELDS(AutoTeamForExpedition, Component, Team, teamCostMax)
  OPERATIONS(AutoTeamForExpedition, BtnClick)
};
