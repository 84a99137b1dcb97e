/*
 * Fills the guild's lists of players from ClientData and sends what is done to the people in them.
 * Applications and management share one course: BeginSelection ties a list to a request, the list
 * gathers the ticks, and MultiOk ends the selection, waits for the request and refills the list if
 * the screen accepts the answer. The list being ticked is the state from which the buttons are
 * derived, so ShowButtons has to follow each change of it. The buttons also depend on how many
 * players a list holds, so lists are filled before buttons are drawn.
 */
#include "features/social/guild/KnightPeoplePages.h"

#include <algorithm>
#include <utility>

#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/values/StableSort.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "features/social/friends/PlayerRequests.h"
#include "features/social/guild/GuildAPI.h"
#include "features/social/guild/GuildRules.h"
#include "masterdata/account/KnightJobData.h"
#include "model/ClientData.h"
#include "model/features/CampaignInfo.h"
#include "model/social/KnightActionLog.h"
#include "model/social/KnightPositionName.h"
#include "model/social/PlayerData.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/widgets/TypedByPlayer.h"

REGISTER_COMPONENT(KnightMembersPage);
REGISTER_COMPONENT(KnightSelectingPage);
REGISTER_COMPONENT(KnightAppliesPage);
REGISTER_COMPONENT(KnightManagePage);
REGISTER_COMPONENT(UIKnightPosition);
REGISTER_COMPONENT(UIKnightLog);

namespace {
using UIDs = std::vector<std::string>;

constexpr FailureCaptions kInvite{"2_lobby_knight_SendKnightInvitation",
                                  "2_lobby_knight_SendKnightInvitationFail"};
constexpr FailureCaptions kWithdraw{"2_lobby_knight_CancelKnightInvitation",
                                    "2_lobby_knight_CancelKnightInvitationFailed"};
constexpr FailureCaptions kReply{"2_lobby_knight_ReplyApplyOfKnight",
                                 "2_lobby_knight_ReplyApplyOfKnightFailed"};
constexpr FailureCaptions kKick{"2_lobby_knight_KickOutFromKnight",
                                "2_lobby_knight_KickOutFromKnightFailed"};
constexpr FailureCaptions kAppoint{"2_lobby_knight_ChangePositionOfKnight",
                                   "2_lobby_knight_ChangePositionOfKnightFailed"};
constexpr FailureCaptions kLeave{"2_lobby_knight_LeaveKnight", "2_lobby_knight_LeaveKnightFailed"};

bool May(KnightJob job) { return KnightJobData::GetInstance().CheckPermission(job); }
// Reads the profile unchecked, so a caller with doubtful entries has to test them first, as
// KnightManagePage::Fill does.
bool IsPlayer(const PlayerData& player) {
  return player.profile->UID == ClientData::instance().myProfile->UID;
}

// The list that the configuration names under that key.
PlayerList::Players PlayersOf(const char* key) {
  return ClientData::instance().GetPlayerInfoByType(ConfigStringData::GetInstance().GetConfig(key));
}

// Counts 0 while no campaign is on, and also for a member who has no ranking in it. Otherwise the
// first ranking of the campaign's type decides.
int PointsInLongBouts(const PlayerData& member) {
  const auto campaign = ClientData::instance().GetPVPInfo("player3v3");
  if (!campaign) return 0;
  for (const auto& ranking : member.ranking.Get(campaign->type)) {
    if (ranking && ranking->type == campaign->type) return ranking->point;
  }
  return 0;
}

void ShowPoints(UISocialCard& row, const PlayerData& member) {
  SetText(row.knightLatestRankingPoint, CountText(PointsInLongBouts(member)));
}

// Shown to those who may, and flat while there is nobody to do it to.
void Offer(Button& button, bool isShown, const PlayerList& list) {
  // The two switches differ: a missing right hides the button, while an empty list leaves it in
  // sight but dead.
  button.SetActive(isShown);
  button.SetInteractable(list.Count() > 0);
}
}  // namespace

// ---- Members

void KnightMembersPage::Fill(ListPlace place) {
  uims_InviteBtn->SetActive(May(KnightJob::SendKnightInvitation));
  const auto offer = [this](const PlayerData& member) -> UISocialCard::Offer {
    const auto& friends = ClientData::instance().speedFriendList;
    // Neither the player nor someone who is already a friend is offered a friend request.
    if (IsPlayer(member) || std::ranges::count(friends, member.profile->UID) > 0) return {};
    return {.apply = [this](const std::string& UID) { StartRoutine(Memb_AddFriendCB(UID)); }};
  };
  uims_ScrollView->Show({.players = PlayersOf("2_lobby_knight_list_members"),
                         .displayType = "KnightMember",
                         .offer = offer,
                         .decorate = ShowPoints,
                         .leastToSort = 2},
                        place);
}

Routine KnightMembersPage::SearchPlayer() {
  const Answer answer = co_await PlayerRequests::Search();
  // The result is read from ClientData below, so an answer that was not accepted must stop here,
  // with the members still in sight.
  if (!Screen().Accepts(answer)) co_return;
  // Unlike the members, everyone found gets the same offer, an invitation.
  const UISocialCard::Offer offer{
      .apply = [this](const std::string& UID) { StartRoutine(InvitePlayer(UID)); }};
  // Those found take over the list of the members. Sorting it calls Fill, which brings the members
  // back from the top.
  uims_ScrollView->Show({.players = ClientData::instance().GetPlayerInfoByType("searchlist"),
                         .displayType = "KnightMember",
                         .emptyKey = "2_lobby_social_empty_searchlist",
                         .offer = [offer](const PlayerData&) { return offer; },
                         .leastToSort = 2,
                         .row = foundRow,
                         .sorted = [this] { Fill(kListToStart); }});
}

// The UID is taken by value, because the routine goes on after the callback that passed a
// reference to it has returned.
Routine KnightMembersPage::InvitePlayer(std::string UID) {
  const Answer answer = co_await Ask(kInvite, ServerAPI::SendKnightInvitation, UID);
  if (!Screen().Accepts(answer)) co_return;
  co_await Inform(Caption::Get("guild_invited"),
                  Caption::Get("2_lobby_knight_SendKnightInvitationSuccess"));
}

Routine KnightMembersPage::Memb_AddFriendCB(std::string UID) {
  const Answer answer =
      co_await PlayerRequests::AskToBeFriends(UIKnightInfo::kGuildCaptions, UID, "");
  // The screen receives the answer whether or not the request succeeded. The list is not filled
  // again here.
  Screen().GetMyKnightInfoCB(answer);
}

// ---- Ticking several

void KnightSelectingPage::BeginSelection(PlayerList& list, const std::string& captionID,
                                         Request request, int limit) {
  // Starts the ticking in one list. The list must live as long as its callbacks, which refer to
  // it; the callers pass lists that are fields of the page.
  list_ = &list;
  // A request should hand on the routine of Ask, as those below do, and not be a coroutine with
  // captures of its own. The next selection may replace it while MultiOk still waits, and such
  // captures would go with it.
  request_ = std::move(request);
  // The confirming button is ready just while somebody is ticked, so removing the last tick makes
  // it unready again.
  list.selectionChanged = [this, &list] { multiModeOk->SetReady(!list.Selected().empty()); };
  // The one place where list_ is cleared. Confirming and cancelling both end the selection through
  // the list and so bring the ordinary buttons back the same way.
  list.selectionEnded = [this] {
    list_ = {};
    ShowButtons();
  };
  // The callbacks are in place before this call, so that nothing the list reports from here on is
  // lost.
  list.BeginSelection(limit);
  multiModeLabel->SetText(Caption::Get(captionID));
  // Nobody is ticked at first, and the button may still be ready from an earlier selection.
  multiModeOk->SetReady(false);
  ShowButtons();
}

void KnightSelectingPage::ShowButtons() {
  const bool isSelecting = static_cast<bool>(list_);
  multiModeOk->SetActive(isSelecting);
  for (const auto& button : {multiModeNo, selectAll}) button->SetActive(isSelecting);
  ShowOwnButtons(isSelecting);
}

Routine KnightSelectingPage::MultiOk() {
  // A copy is needed, since EndSelection clears list_ through the callback above while Refill
  // still has to know the list.
  const Ref<PlayerList> list = list_;
  if (!list || list->Selected().empty()) co_return;
  // The ticks are copied before the selection that holds them ends.
  const UIDs selected = list->Selected();
  // Ending it before the request brings the ordinary buttons back while the server is still at
  // work.
  list->EndSelection();
  const Answer answer = co_await request_(selected);
  // After a failure the list stays as it was, but the ticks are gone and the player has to start
  // over.
  if (Screen().Accepts(answer)) Refill(*list);
}

void KnightSelectingPage::MultiNo() {
  // A second press does nothing, because ending the selection has cleared list_.
  if (list_) list_->EndSelection();
}

void KnightSelectingPage::SelectAll() {
  if (list_) list_->SelectAll();
}

// ---- Applications and invitations

void KnightAppliesPage::Fill(ListPlace place) {
  // Both lists come before the buttons, which are enabled by the number of players in each.
  Show(*uia_ApplyScrollView, place);
  Show(*uia_InviteScrollView, place);
  ShowButtons();
}

void KnightAppliesPage::Refill(PlayerList& list) {
  // Just the list that was acted on is drawn again, and it keeps its place. The buttons follow
  // because its last player may have gone.
  Show(list, kListStays);
  ShowButtons();
}

void KnightAppliesPage::Show(PlayerList& list, ListPlace place) {
  // Which list it is decides what it shows. Any list but that of the invitations is filled with
  // applications.
  const bool isInvited = &list == uia_InviteScrollView.Get();
  list.Show({.players = PlayersOf(isInvited ? "2_lobby_knight_list_invitations"
                                            : "2_lobby_knight_list_applies"),
             .displayType = "KnightSocial",
             .emptyKey = isInvited ? "2_lobby_social_empty_knightInvite"
                                   : "2_lobby_social_empty_knightApply",
             .leastToSort = 1},
            place);
}

void KnightAppliesPage::ShowOwnButtons(bool isSelecting) {
  // Answering applications and withdrawing invitations hang on different rights, so a player may
  // see one kind of button without the other. All three are hidden during a selection.
  const bool canReply = !isSelecting && May(KnightJob::UpdateKnightApply);
  Offer(*uia_AgreeBtn, canReply, *uia_ApplyScrollView);
  Offer(*uia_DisagreeBtn, canReply, *uia_ApplyScrollView);
  Offer(*uia_CancelBtn, !isSelecting && May(KnightJob::SendKnightInvitation),
        *uia_InviteScrollView);
}

void KnightAppliesPage::Reply(bool agree) {
  // Accepting and refusing are one request with a flag. The flag is captured by value, since the
  // request runs long after this method has returned.
  BeginSelection(*uia_ApplyScrollView, agree ? "guild_letIn" : "guild_refuse", [agree](UIDs ids) {
    return Ask(kReply, ServerAPI::ReplyApplyOfKnight, ids, agree);
  });
}

void KnightAppliesPage::AI_CancelInvite() {
  BeginSelection(*uia_InviteScrollView, "guild_withdraw",
                 [](UIDs ids) { return Ask(kWithdraw, ServerAPI::CancelKnightInvitation, ids); });
}

// ---- Management

void UIKnightPosition::Setup(KnightPosition position, bool clickPermission,
                             std::function<void(KnightPosition)> cb) {
  this->position = position;
  this->cb = std::move(cb);
  positionLabel->SetText(Caption::GetKnight_Position(PositionName(position)));
  btn->SetInteractable(clickPermission);
  activeGO->SetActive(!clickPermission);
}

void UIKnightPosition::SelectThis() {
  // The callback is empty until Setup has given one.
  if (cb) cb(position);
}

void UIKnightLog::Setup(const KnightActionLog& log, const std::string& sentence) {
  ShowTyped(logLabel, sentence);
  SetText(timeLabel, Format(Caption::Get("2_lobby_knight_log_time"), log.createdAt));
}

void KnightManagePage::Fill(ListPlace place) {
  // A list of the page's own, so that erasing from it leaves ClientData's members whole for the
  // other pages.
  PlayerList::Players members = PlayersOf("2_lobby_knight_list_members");
  // The order of the tests matters: the entry and its profile have to exist before IsPlayer and
  // the position read them. What remains are the members the player manages.
  std::erase_if(members, [](const auto& member) {
    return !member || !member->profile || IsPlayer(*member) ||
           !GuildRules::IsBelowPlayer(member->profile->knightPosition);
  });
  uimg_ScrollView->Show({.players = std::move(members),
                         .displayType = "KnightMember",
                         .emptyKey = "2_lobby_social_empty_knightManage",
                         .decorate = ShowPoints,
                         .leastToSort = 1},
                        place);
  // A picker left open from before is closed, so a refill starts with neither a position nor a
  // selection half chosen.
  Mang_MultiSelectPositionNo();
  ShowButtons();
  InitializeLogList();
}

// The newest first; those of one moment stay in the server's order.
void KnightManagePage::InitializeLogList() {
  // The line shares ownership of its log, which therefore outlives a change of ClientData's own
  // list.
  struct Line {
    std::shared_ptr<KnightActionLog> log;
    std::string sentence;
  };
  std::vector<Line> lines;
  for (const auto& log : ClientData::instance().knightActionLog) {
    if (!log) continue;
    // An action without a sentence gets no line at all, rather than an empty one.
    if (auto sentence = GuildRules::Sentence(*log)) lines.push_back({log, std::move(*sentence)});
  }
  // Comparing the second with the first turns the order round: moments 10, 30 and 20 come out as
  // 30, 20 and 10.
  StableSort(lines,
             [](const Line& a, const Line& b) { return b.log->createdAt < a.log->createdAt; });
  uimg_LogScrollView->Show<UIKnightLog>(
      lines, [](UIKnightLog& row, const Line& line) { row.Setup(*line.log, line.sentence); });
}

void KnightManagePage::ShowOwnButtons(bool isSelecting) {
  Offer(*uimg_multiKickOut, !isSelecting && May(KnightJob::KickOutFromKnight), *uimg_ScrollView);
  Offer(*uimg_multiChangePosition, !isSelecting && May(KnightJob::ChangeKnightMember3),
        *uimg_ScrollView);
}

void KnightManagePage::Mang_MultiKickOutMode() {
  BeginSelection(*uimg_ScrollView, "guild_kick",
                 [](UIDs ids) { return Ask(kKick, ServerAPI::KickOutFromKnight, ids); });
}

void KnightManagePage::Mang_MultiChangePosition() {
  using enum KnightPosition;
  // Without a picker no position can be chosen, so no selection begins either.
  if (!uimg_selectPosition) return;
  uimg_selectPosition->SetActive(true);
  // All five positions are listed, including those the player may not give. MayAppoint only
  // decides whether a row can be pressed.
  uimg_PosScrollView->Show<UIKnightPosition>(
      std::vector{President, VicePresident, Member1, Member2, Member3},
      [this](UIKnightPosition& row, KnightPosition position) {
        row.Setup(position, GuildRules::MayAppoint(position),
                  std::bind_front(&KnightManagePage::Mang_MultiSelectPositionOk, this));
      });
}

void KnightManagePage::Mang_MultiSelectPositionOk(KnightPosition position) {
  // The picker closes before the ticking starts. The position comes first and the members second,
  // so it has to travel inside the request.
  Mang_MultiSelectPositionNo();
  const auto appoint = [position](UIDs ids) {
    return Ask(kAppoint, ServerAPI::ChangePositionOfKnight, ids, position);
  };
  // Only one member can be ticked for President; the other positions set no limit.
  BeginSelection(*uimg_ScrollView, "guild_appoint", appoint,
                 position == KnightPosition::President ? 1 : PlayerList::kNoLimit);
}

void KnightManagePage::Mang_MultiSelectPositionNo() { SetShown(uimg_selectPosition, false); }

Routine KnightManagePage::Mang_LeaveKnight() {
  const bool isSure = co_await Confirm(Caption::Get("ui_doubleCheck"),
                                       Caption::Get("2_lobby_knight_doubleCheckLeaveKnight"));
  if (!isSure) co_return;
  const Answer answer = co_await Ask(kLeave, ServerAPI::LeaveKnight);
  // Once the player is out, the page is drawn from what ClientData holds now. After a refusal or a
  // failure it stays untouched.
  if (Screen().Accepts(answer)) Fill(kListStays);
}
