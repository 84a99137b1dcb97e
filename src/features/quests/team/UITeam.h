// The base of the team editors. It shows a draft in its slots, offers candidates through the card
// picker and places the player's choice. What becomes of the draft is up to the derived screen.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "features/quests/team/TeamDraft.h"
#include "ui/framework/screens/UIViewFlow.h"

class Label;
class NumAnimation;
class Toggle;
class UIMember;
class UIMemberMemoryCard;
struct BattleMapInformation;

class UITeam : public UIViewFlow {
 public:
  using AssetIDs = TeamDraft::AssetIDs;
  using MapPtr = std::shared_ptr<const BattleMapInformation>;
  // Answers why that card may not stand there, or nothing. Places count on from page to page.
  using SetMemberCB = std::function<std::string(int place, const std::string& assetID, MapPtr map)>;
  // Answers the list to write for the chosen ones.
  using SetMembersCB = std::function<AssetIDs(const AssetIDs& chosen, MapPtr map)>;

  // The lobby's screen of the key "2_lobby_" + `teamUIType`; null when it is no team editor.
  static UITeam* OpenTeamUI(bool active, const std::string& teamUIType = "team");

  // ---- Setting it up.
  void SetupByQuest(MapPtr map);
  void SetupWithOutQuest(bool isMultiWave);
  void SetupBonusForMember(int areaID, int questID);
  void SetHasMemoryCard(bool has);

  // ---- Drawing. A newer refresh takes the place of a running one.
  void UpdateTeamList();
  void RefreshUI_loopMembers();
  void SwtichSpine(bool shown);

  // ---- What the slots and buttons call.
  void ClickMember(const Card* inSlot, int slot);
  void ClickMemberMemoryCard(const Card* inSlot, int slot);
  void OpenProfile(const std::string& assetID, CardType kind);
  void ExchangeAll();
  void AutoTeammate();
  // Whom the picker offers for the whole team.
  virtual AssetIDs GetExchangeAllForOverride();
  void NextTeam() { TurnTeam(1); }
  void LastTeam() { TurnTeam(-1); }
  // For the page toggles.
  void GetOtherWaveOrBattleTeam();

  // ---- Placing. The empty text removes.
  void SelectCardCB(int slot, const std::string& assetID, CardType kind);
  // The memory cards stay as they are unless others are given. False when it was refused.
  bool SelectCardCB(const AssetIDs& members, std::optional<AssetIDs> memoryCards = {});

  std::string teamType;
  // ---- Rules of the quest or event for which the team is chosen. Setting it up takes them away.
  SetMemberCB selectCardSetMemberCallback;
  SetMembersCB multiSelectCardSetMemberCallback;
  std::shared_ptr<TeamDraft> draft;
  std::vector<Ref<UIMember>> targetMembers;
  int memberMax = 0;
  int teamCostMax = TeamDraft::kAnyCost;
  bool hasMemoryCard = false;
  int areaID = -1, questID = -1;

  void enabled() override;

 protected:
  virtual AssetIDs GetExchangeOneForOverride(const Card* inSlot);
  // The draft is no longer `before`.
  virtual void Changed(TeamDraft before) { UpdateTeamList(); }
  virtual void SelectTeam(int teamID) { selectTeamID = teamID; }
  virtual void ShowCost(int cost);
  // Whether a friend's card stands there.
  virtual bool IsLent(int position) const { return false; }
  virtual bool IsPreparingBattle() const { return false; }
  bool HasPages() const { return isMultiWave || isMultiBattle; }
  // For a team that is shown without its map.
  void SetMultiBattle(bool is);
  int Places() const;
  void ShowPage(int page);
  static void Tell(const std::string& caption);

  MapPtr mapInfo;
  int teamMax = 1, selectTeamID = -1;
  Ref<Label> nowTeamCost;

 private:
  int PositionOf(int slot) const;
  void UseSlots();
  void TurnTeam(int step);
  void PickOne(int slot, CardType kind, AssetIDs candidates, bool canRemove);
  std::optional<AssetIDs> Checked(const AssetIDs& chosen) const;
  AssetIDs Spread(const AssetIDs& chosen) const;
  void SortMembers();
  Routine FillSlots();

  // A layout may use the same slots for both, and then has no `MembersRoot`.
  std::vector<Ref<UIMember>> Members, multiMembers;
  Ref<Object> MembersRoot, MultiMembersRoot;
  std::vector<Ref<UIMemberMemoryCard>> memberMemoryCards;
  std::vector<Ref<Object>> memoryCardUIRoot, bossUI;
  Ref<Label> teamLabel;
  Ref<NumAnimation> bpNum;
  Ref<Object> nextBtn, lastBtn, teamPager, leaderHint;
  std::vector<Ref<Toggle>> togglesList;

  int multiMemberCurrentNumber = 1;
  bool isMultiWave = false, isMultiBattle = false;
  RoutineHandle filling_;

  FIELDS(UITeam, UIViewFlow, Members, multiMembers, MembersRoot, MultiMembersRoot,
         memberMemoryCards, memoryCardUIRoot, bossUI, teamLabel, bpNum, nowTeamCost, nextBtn,
         lastBtn, teamPager, leaderHint, togglesList)
  OPERATIONS(UITeam, ExchangeAll, AutoTeammate, NextTeam, LastTeam, GetOtherWaveOrBattleTeam)
};

// One team over a draft that its caller owns. Nothing is saved.
class UITeamForIndependent : public UITeam {
 public:
  using ExchangeOne = std::function<AssetIDs(const Card* inSlot, const AssetIDs& team)>;
  using ExchangeEveryone = std::function<AssetIDs()>;

  // -1 for as many members as it has slots.
  void Setup(std::shared_ptr<TeamDraft> lists, int memberMax, ExchangeOne one = {},
             ExchangeEveryone all = {});
  AssetIDs GetExchangeAllForOverride() override;

 private:
  AssetIDs GetExchangeOneForOverride(const Card* inSlot) override;

  ExchangeOne overwriteGetExchangeOne;
  ExchangeEveryone overwriteGetExchangeAll;

  FIELDS(UITeamForIndependent, UITeam)
};
