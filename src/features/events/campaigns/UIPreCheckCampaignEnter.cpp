/*
 * Makes sure that a campaign's team is fit for its map before the player leaves the check.
 * Enabling the screen finds the map, deals a first team for one campaign type if there is none,
 * and opens the team editor with the rules given here. Close then acts as the gate: a valid team
 * is sent to the server and the screen goes once the answer is in, while an invalid one can keep
 * it open. The static rules rest on one test, that each battle with places for teammates has at
 * least one member.
 */
#include "features/events/campaigns/UIPreCheckCampaignEnter.h"

#include <algorithm>
#include <map>
#include <utility>

#include "battle/rules/BattlePlan.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "features/cards/list/CardFill.h"
#include "features/cards/list/CardSelector.h"
#include "features/quests/team/AutoTeam.h"
#include "features/quests/team/UITeamForNormal.h"
#include "masterdata/quests/BattleMapData.h"
#include "model/ClientData.h"
#include "model/battle/Team.h"
#include "model/features/CampaignInfo.h"
#include "net/BattleReplies.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

REGISTER_COMPONENT(UIPreCheckCampaignEnter);

namespace {
using Self = UIPreCheckCampaignEnter;
constexpr auto kTeammate = BattleMapPoint::PointType::Teammate;

// Null for one that is fought with teams of another type.
Self::MapPtr MapOf(const CampaignInfo* campaign, Self::MapPtr map = nullptr) {
  // A map handed in is checked as well: if its team type is not the campaign's, the result is
  // null. Without one, the map comes from the campaign's area.
  if (!campaign || campaign->type.empty()) return nullptr;
  if (!map) map = BattleMapData::GetInstance().GetDataInfo(campaign->areaID, 0);
  return map && map->teamType() == campaign->type ? map : nullptr;
}

std::shared_ptr<Team> TeamOf(const std::string& type, Self::Check check) {
  ClientData& account = ClientData::instance();
  const auto team = account.GetTeam(type, account.GetTeamStatus(type));
  // The fallback applies only to an empty team; one with members is returned even if it breaks the
  // rules.
  const bool fallsBack = check == Self::Check::OrFirstTeam && team->member.empty();
  return fallsBack ? account.GetInit3v3Team(type) : team;
}
}  // namespace

// ---- The rules

bool Self::CoversEachBattle(const AssetIDs& members, const BattleMapInformation& map) {
  if (!map.IsGvGBattle()) return true;
  std::map<int, bool> covered;
  int position = 0;
  for (const BattleMapPoint& point : map.pointObject) {
    if (point.type != kTeammate) continue;
    // The n-th teammate point belongs to the n-th member, so the position advances only on such
    // points. With points in battles 0, 0, 1 and members a, none, none, battle 0 is covered and
    // battle 1 is not, so the team fails.
    covered[point.battle] |= !TeamDraft::At(members, position++).empty();
  }
  return std::ranges::all_of(covered, [](const auto& battle) { return battle.second; });
}

bool Self::IsValidTeamData(const CampaignInfo* campaign, MapPtr map, Check check) {
  map = MapOf(campaign, std::move(map));
  const auto team = map ? TeamOf(campaign->type, check) : nullptr;
  return team && CoversEachBattle(team->member, *map);
}

Self::AssetIDs Self::SetMembersRule_3v3(const AssetIDs& cards, MapPtr map) {
  return map ? TeamDraft::Deal(cards, map->GetPointCount(kTeammate), map->BattleCount()) : cards;
}

std::string Self::SetMemberRule_3v3(int position, const std::string& assetID, MapPtr map) {
  // The text returned is the reason for refusal; an empty one accepts the change.
  if (!map) return Caption::Get("2_lobby_setMemberFailedReason_invalid_mapdata");
  const CardSelector* picker = CardSelector::GetCardSelectorUI();
  if (picker && picker->IsChoosingMemoryCards()) return {};
  // One who stands in another battle leaves it for this one.
  TeamDraft changed{TeamOf(map->teamType(), Check::ChosenTeam)->member, {}};
  // Makes room up to the position: placing at 2 needs three entries.
  changed.Pad(position + 1);
  changed.PlaceMember(position, assetID);
  if (CoversEachBattle(changed.memberList, *map)) return {};
  return Caption::Get("2_lobby_setMemberFailedReason_invalid_eachBattleNeedOne");
}

void Self::GiveRules(UITeam& editor) {
  editor.selectCardSetMemberCallback = SetMemberRule_3v3;
  editor.multiSelectCardSetMemberCallback = SetMembersRule_3v3;
}

// ---- The screen

void Self::Setup(std::shared_ptr<const CampaignInfo> campaign, std::function<void()> closed) {
  campaignInfo = std::move(campaign);
  closeCB = std::move(closed);
  SetActive(true);
}

void Self::enabled() {
  UIViewFlow::enabled();
  mapInfo = MapOf(campaignInfo.get());
  // With no map, Close finds no valid team and no battles to warn about, so the screen closes at
  // once.
  if (!mapInfo) return Close();
  displayType = campaignInfo->type;
  if (displayType == CampaignInfo::GetType(CampaignInfo::Type::PLAYER_3v3)) DealFirstTeam();
  EditTeam();
}

void Self::DealFirstTeam() const {
  ClientData& account = ClientData::instance();
  const auto team = TeamOf(displayType, Check::ChosenTeam);
  if (!team->member.empty()) return;
  team->member = SetMembersRule_3v3(CardFill::AssetIDs(AutoTeamExpand::GetListAll()), mapInfo);
  // A team that has no type yet is given one and added to the account's teams; one that has a type
  // was filled in place.
  if (team->member.empty() || !team->type().empty()) return;
  team->SetType(displayType);
  account.myTeams.push_back(team);
}

void Self::EditTeam() {
  teamUI = dynamic_cast<UITeamForNormal*>(UITeam::OpenTeamUI(false));
  if (!teamUI) return;
  // Stays set while this screen is up, as Close sends the team itself; disabled takes it back.
  teamUI->skipUpdateTeammate = true;
  teamUI->SetupForQuest(mapInfo, std::make_shared<BattlePlan>(PlanFor(*mapInfo)), {});
  GiveRules(*teamUI.Get());
  teamUI->ReOpen();
}

void Self::Close() {
  if (IsValidTeamData(campaignInfo.get(), mapInfo, Check::OrFirstTeam)) {
    ::StartRoutine(Send(TeamOf(displayType, Check::OrFirstTeam)));
    return;
  }
  if (mapInfo && mapInfo->IsGvGBattle()) {
    UIPopUpNoReply::Quick(Caption::Get("2_lobby_knight_pvp_invalidTeammate"));
    // One card per battle is the least that can pass. With three battles and two cards no team
    // could, so the player is let out instead of being held here.
    const bool canBeMended = std::ssize(AutoTeamExpand::GetListAll()) >= mapInfo->BattleCount();
    if (canBeMended) return;
  }
  UIViewFlow::Close();
}

Routine Self::Send(std::shared_ptr<Team> team) {
  const Ref<Self> self = this;
  const auto send = [team](ServerAPI::callback_sro cb) {
    ClientData::instance().UpdateTeammate(team, std::move(cb));
    return true;
  };
  const auto answer = co_await AskFor<APIData::UpdateTeamResult>({.showsFailure = false}, send);
  // A failure is only logged, and the screen closes all the same.
  if (answer.errorCode < 0) {
    LogWarning(Format("Auto set teammate failed, error code={0}, error result: {1}",
                      answer.errorCode, answer.errorRes));
  }
  // The screen may have been destroyed or hidden while the answer was on its way, so self is
  // tested before IsActive.
  if (self && IsActive()) UIViewFlow::Close();
}

// However it goes away, the editor is everybody's again.
void Self::disabled() {
  UIViewFlow::disabled();
  if (const auto editor = std::exchange(teamUI, {})) editor->skipUpdateTeammate = false;
  campaignInfo.reset();
  mapInfo.reset();
}
