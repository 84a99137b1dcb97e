/*
 * Edits one saved team at a time. ShownTeam is the account's record for teamType and selectTeamID,
 * and draft is the working copy of it. Save writes the draft into the record and Send asks the
 * server, putting the former lists back if that fails. UpdateTeammateCallback then copies the
 * record into the draft again and redraws. The quest's plan has to be known before Setup, and
 * SetupFriendStatus has to come after it, because Setup clears updateTeamCB.
 */
#include "features/quests/team/UITeamForNormal.h"

#include <algorithm>
#include <ranges>

#include "battle/rules/BattlePlan.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/cards/list/CardFill.h"
#include "features/quests/team/AutoTeam.h"
#include "features/quests/team/BattlePreviewAtLobby.h"
#include "features/quests/team/UIMember.h"
#include "features/social/friends/UIFriendSelector.h"
#include "lobby/LobbyMode.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "model/ClientData.h"
#include "model/battle/Team.h"
#include "net/AccountAPI.h"
#include "net/BattleReplies.h"
#include "net/CollectionName.h"
#include "net/ServerAPI.h"
#include "ui/framework/Ports.h"
#include "ui/framework/screens/Ask.h"

REGISTER_COMPONENT(UITeamForNormal);

namespace {
constexpr int kSupporter = ProjectConfig::SUPPORT_INDEX;
// Send shows the failure itself, after the team has been taken back and redrawn.
constexpr Asking kSave{
    .captions = {"2_lobby_choose_team", "2_lobby_choose_team_failed", "uipop_changeTeam"},
    .showsFailure = false};

const FillPort<UIPorts> cells([](UIPorts& ports) {
  ports.teamBeingEdited = []() -> std::shared_ptr<const Team> {
    const UITeamForNormal* editor = UITeamForNormal::GetActiveUITeam();
    return editor ? editor->ShownTeam() : nullptr;
  };
});
const FillPort<FeaturePorts> tabs([](FeaturePorts& ports) {
  ports.showTeamPage = [](Object& screen) { screen.SetActive(true); };
});

TeamDraft DraftOf(const Team& team) { return {team.member, team.memoryCard}; }

TeamDraft ChosenTeam(const std::string& type) {
  ClientData& account = ClientData::instance();
  return DraftOf(*account.GetTeam(type, account.GetTeamStatus(type)));
}

// Only gaps at the end go: {"a", "", "b", ""} becomes {"a", "", "b"}, because a gap in the middle
// still holds a position. Lists that differ only in their padding thus compare as equal.
TeamDraft WithoutLastEmptyPlaces(TeamDraft lists) {
  for (TeamDraft::AssetIDs* list : {&lists.memberList, &lists.memoryCardList}) {
    while (!list->empty() && list->back().empty()) list->pop_back();
  }
  return lists;
}

void Write(Team& team, TeamDraft lists) {
  team.member = std::move(lists.memberList);
  team.memoryCard = std::move(lists.memoryCardList);
}
}  // namespace

UITeamForNormal* UITeamForNormal::OpenForQuest(MapPtr map, PlanPtr plan, Action changed) {
  auto* editor = dynamic_cast<UITeamForNormal*>(OpenTeamUI(false));
  if (!editor) return LogWarning("Cannot find script [UITeam]"), nullptr;
  // Setting up comes before ReOpen. An editor shown without ReOpen is set up by enabled for no
  // quest, which would drop the plan.
  editor->SetupForQuest(std::move(map), std::move(plan), std::move(changed));
  editor->ReOpen();
  return editor;
}

UITeamForNormal* UITeamForNormal::GetActiveUITeam() {
  for (const InfoPtr& info : openingViewFlowList() | std::views::reverse) {
    auto* editor = dynamic_cast<UITeamForNormal*>(info->viewFlow.Get());
    if (editor && editor->IsActive()) return editor;
  }
  return nullptr;
}

std::shared_ptr<Team> UITeamForNormal::ShownTeam() const {
  return ClientData::instance().GetTeam(teamType, selectTeamID);
}

// ---- Setting it up

void UITeamForNormal::enabled() {
  if (!isIgnoreManagement) {
    // The flag counts for one showing only. The next one without ReOpen starts again with all
    // types and no quest.
    isRootUI = !std::exchange(isReOpen, false);
    if (isRootUI) {
      SetupForNoQuest({}, TeamDraft::kAnyCost);
    }
  }
  UITeam::enabled();
}

// What lay above may have changed the same team.
void UITeamForNormal::OnFocus() { UpdateTeammateCallback(); }

// Needs both a map and a plan. SetupAbountMapInfo stands last because Setup forgets the callback,
// so `changed` would be lost if it were stored earlier.
void UITeamForNormal::SetupForQuest(MapPtr map, PlanPtr plan, Action changed) {
  plan_ = std::move(plan);
  SetupByQuest(map);
  SetupBonusForMember(map->areaID, map->questID);
  Setup({plan_->type});
  SetupAbountMapInfo(map, std::move(changed));
}

void UITeamForNormal::SetupForNoQuest(std::vector<std::string> teamTypes, int costMax) {
  // Without a plan there is no supporter: Supporter gives an empty string and SetSupporter does
  // nothing.
  plan_ = nullptr;
  hasMemoryCard = true;
  SetupWithOutQuest(false);
  SetupBonusForMember(-1, -1);
  Setup(std::move(teamTypes));
  SetupFriendStatus(false, costMax, {});
}

void UITeamForNormal::Setup(std::vector<std::string> teamTypes) {
  teamTypeList = teamTypes.empty() ? ProjectConfig::teamTypeList() : std::move(teamTypes);
  teamTypeIdx = 0;
  updateTeamCB = nullptr;
  UpdateExtraBG(mapInfo ? mapInfo->previewTeamBG : "");
  UpdateTeamUI();
}

void UITeamForNormal::TurnType(int step) {
  teamTypeIdx += step;
  UpdateTeamUI();
}

void UITeamForNormal::UpdateTeamUI() {
  const int last = int(teamTypeList.size()) - 1;
  // TurnType may step past either end: with three types, 2 + 1 = 3 becomes 2 again. The list must
  // hold at least one type, or the upper bound would be -1.
  teamTypeIdx = std::clamp(teamTypeIdx, 0, last);
  teamType = teamTypeList[size_t(teamTypeIdx)];
  SetShown(nextTeamTypeBtn, teamTypeIdx < last);
  SetShown(lastTeamTypeBtn, teamTypeIdx > 0);
  SetText(teamTypeLabel, Caption::Get("2_lobby_teamType_" + teamType));
  // The type decides this only where no map is set; a quest's own setting is left alone.
  if (!mapInfo) {
    SetMultiBattle(teamType == BATTLE_TYPE::PVP_3v3 || teamType == BATTLE_TYPE::PVP_DEFENCE_3v3);
  }
  ShowPage(1);
  // Load trims the team to memberMax, so this has to be known first.
  memberMax = Places();
  teamMax = ConfigIntData::GetInstance().GetConfig("team_" + teamType + "_max_size");
  SetVisibleByTeamType();
  Load(ClientData::instance().GetTeamStatus(teamType), ChosenTeam("normal"));
  UpdateTeamList();
}

// A team that was never saved begins as the model.
void UITeamForNormal::Load(int teamID, const TeamDraft& model) {
  // ShownTeam reads selectTeamID, so it is set before the record is looked up.
  selectTeamID = teamID;
  const TeamDraft saved = DraftOf(*ShownTeam());
  TeamDraft lists = saved;
  if (lists.memberList.empty()) {
    lists = teamType == BATTLE_TYPE::MOP_UP ? SetDefaultTeam() : model;
  }
  lists.Trim(memberMax);
  draft = std::make_shared<TeamDraft>(lists);
  // A team that was filled from the model or cut to the places is saved at once. For a new one
  // `saved` has no members, which tells Send to remove the record again on failure. A draft
  // without members is not sent.
  if (lists != saved && !lists.memberList.empty()) Save(saved);
}

// The memory cards begin as empty places, one for each member: four members give four empty
// strings.
TeamDraft UITeamForNormal::SetDefaultTeam() const {
  AssetIDs members = ChosenTeam("normal").memberList;
  if (mapInfo) {
    members = TeamDraft::Deal(CardFill::AssetIDs(AutoTeamExpand::GetListAll()),
                              mapInfo->GetPointCount(BattleMapPoint::PointType::Teammate),
                              mapInfo->BattleCount());
  }
  return {members, AssetIDs(members.size())};
}

void UITeamForNormal::SelectTeam(int teamID) {
  ClientData::instance().UpdateTeam(teamType, teamID);
  // The draft still holds the team shown so far, so a team that was never saved starts as a copy
  // of that one, except for MOP_UP.
  Load(teamID, TeamDraft(*draft));
  UpdateTeammateCallback();
}

void UITeamForNormal::SetVisibleByTeamType() {
  if (invisibleObj.empty()) return;
  const std::string types =
      ConfigStringData::GetInstance().GetConfig("ui_teamPanel_invisibleTeamType");
  if (types.empty()) return;
  // The commas on both sides make only whole names match: "ab" is not found in "abc,d", as ",ab,"
  // does not occur in ",abc,d,". The setting must have no spaces after its commas.
  const bool isListed = ("," + types + ",").find("," + teamType + ",") != std::string::npos;
  for (const Ref<Object>& object : invisibleObj) object->SetActive(!isListed);
}

void UITeamForNormal::UpdateExtraBG(const std::string& path) {
  if (!extraBGRoot) return;
  ShowPlace(path.empty() ? ProjectConfig::DEFAULT_PREVIEW_TEAM_BG : path, *extraBGRoot, extraBG,
            extraBGPath_);
}

void UITeamForNormal::SetupAbountMapInfo(MapPtr map, Action changed) {
  if (!map) return;
  UpdateExtraBG(map->previewTeamBG);
  SetupFriendStatus(map->canSupport, map->teamCostMax, std::move(changed));
}

void UITeamForNormal::SetupFriendStatus(bool canSupport, int costMax, Action changed) {
  // With a single card there is nothing to exchange, so both buttons need at least two.
  for (const Ref<Button>& button : {changeAllBtn, autoTeamBtn}) {
    if (button) button->SetStateCustom(ClientData::instance().myCards.size() > 1);
  }
  canSupport_ = canSupport;
  SetShown(supportBtn, canSupport);
  // Both stand in one place.
  SetShown(changeTeamTypeUIRoot, !canSupport);
  teamCostMax = costMax;
  updateTeamCB = std::move(changed);
  UpdateTeamList();
}

// ---- Drawing

void UITeamForNormal::UpdateTeammateCallback() {
  // The record wins over the draft, which is how a change that was taken back disappears from the
  // screen. A record without members leaves the draft as it is.
  if (const auto team = ShownTeam(); !team->member.empty()) *draft = DraftOf(*team);
  // By a pick, by another team or by a change that was taken back: an own card has the place.
  if (!TeamDraft::At(draft->memberList, kSupporter).empty()) SetSupporter("");
  UpdateTeamList();
  // Called through a copy, because the callback may set the editor up again and so replace
  // updateTeamCB while it runs.
  if (const Action changed = updateTeamCB) changed();
}

void UITeamForNormal::ShowCost(int cost) {
  ShowSupporter();
  if (!nowTeamCost) return;
  // A maximum of 0 or less means no limit. A cost of 35 is drawn as "35/50" with a maximum of 50,
  // and as "35" without one.
  const bool isLimited = teamCostMax > 0;
  nowTeamCost->SetText(std::to_string(cost) + (isLimited ? "/" + std::to_string(teamCostMax) : ""));
  const bool isTooDear = isLimited && ShownTeam()->GetTotalCost() > teamCostMax;
  nowTeamCost->SetColor(isTooDear ? tooDearColor : costColor);
}

// ---- Saving

void UITeamForNormal::Changed(TeamDraft before) {
  Save(std::move(before));
  UpdateTeammateCallback();
}

void UITeamForNormal::Save(TeamDraft before) {
  const auto team = ShownTeam();
  // A record without a type is not yet among the account's teams. It gets its type and joins them
  // here, once.
  if (team->type().empty()) {
    team->SetType(teamType);
    ClientData::instance().myTeams.push_back(team);
  }
  Write(*team, *draft);
  if (!skipUpdateTeammate) ::StartRoutine(Send(team, std::move(before)));
}

Routine UITeamForNormal::Send(std::shared_ptr<Team> team, TeamDraft before) {
  // The record can be edited again while the answer is awaited, so the comparison uses a copy of
  // what was sent.
  const TeamDraft sent = DraftOf(*team);
  // The editor may be gone when the answer comes. Up to the check of `self` the code touches only
  // the team and global state, so the record is put right even then.
  const Ref<UITeamForNormal> self = this;
  const auto answer =
      co_await AskFor<APIData::UpdateTeamResult>(kSave, ServerAPI::UpdateTeam, team);
  if (answer) {
    // What the server has kept instead comes with the next refresh.
    team->isInDoubt = answer->team && WithoutLastEmptyPlaces(DraftOf(*answer->team)) !=
                                          WithoutLastEmptyPlaces(sent);
    if (team->memoryCard.empty()) team->memoryCard.resize(team->member.size());
    if (LobbyMode::instance) LobbyMode::instance->SetRefreshTeaammate();
  } else {
    // No members before means that the team was new, so the whole record goes instead of being
    // emptied.
    if (before.memberList.empty()) {
      std::erase(ClientData::instance().myTeams, team);
    } else {
      Write(*team, std::move(before));
    }
    // The server may have taken it all the same.
    team->isInDoubt = true;
  }
  if (team->isInDoubt) {
    // Asks for the teams with the next refresh, so that the server's version settles the doubt.
    ServerAPI::UserDataAdditionUpdateList().emplace_back(APIData::CollectionName::TEAM);
  }
  if (!self) co_return;
  UpdateTeammateCallback();
  co_await ShowFailure(kSave.captions, answer);
  // Showing the failure waits too, so `self` is checked a second time. Without any answer the
  // editor closes, if it is still shown and manages itself.
  if (self && answer.IsUnanswered() && IsActive() && !isIgnoreManagement) Close();
}

void UITeamForNormal::Close() {
  // An empty team keeps the editor open only if the player owns a unit to put in; otherwise there
  // would be no way out.
  const bool couldFill = !CardFill::OfKind(CardType::Unit).empty();
  if (draft && draft->memberList.empty() && couldFill) return Tell("2_lobby_choose_team_cantEmpty");
  UITeam::Close();
}

// ---- The supporter

bool UITeamForNormal::IsLent(int position) const {
  return position == kSupporter && !Supporter().empty();
}

std::string UITeamForNormal::Supporter() const {
  // A friend picked in the plan counts only while the quest allows support.
  return plan_ && canSupport_ ? plan_->supporterUID : "";
}

void UITeamForNormal::SetSupporter(const std::string& UID) {
  if (plan_) plan_->supporterUID = UID;
}

void UITeamForNormal::ShowSupporter() {
  const std::string UID = Supporter();
  if (supportUI) supportUI->Setup(UID, kSupporter);
  SetShown(supportUsingHint, !UID.empty());
}

void UITeamForNormal::SelectSupporter() {
  UIFriendSelector::Choose(
      [self = Ref(this)](const std::string& UID) { self->SelectSupporterCB(UID); });
}

void UITeamForNormal::SelectSupporterCB(const std::string& UID) {
  SetSupporter(UID);
  if (UID.empty()) return UpdateTeammateCallback();
  const TeamDraft before = *draft;
  // The player's own card must leave the place, because UpdateTeammateCallback drops the supporter
  // as soon as it finds a card there.
  draft->PlaceMember(kSupporter, "");
  Changed(before);
}

void UITeamForNormal::ResetSupporterData() {
  SetSupporter("");
  const TeamDraft before = *draft;
  // Trim tells whether it cut anything, so a team that already fits causes no request.
  if (draft->Trim(memberMax)) Save(before);
  UpdateTeammateCallback();
}
