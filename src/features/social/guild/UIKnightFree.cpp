/*
 * Runs the screen of a player without a guild. The active tab decides which request is sent, which
 * list of ClientData is drawn and which buttons a row gets, so it has to be right before an answer
 * is handled. Answers that change a list go to GetListCB, and those that may bring a guild go to
 * JoinKnightSuccessCB; both close the screen when the answer is lost and leave it for the guild's
 * own page once there is a guild id. The founding and search forms gather their values locally and
 * send them only on confirmation.
 */
#include "features/social/guild/UIKnightFree.h"

#include <utility>
#include <vector>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/values/NameOrder.h"
#include "engine/values/StableSort.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "features/social/guild/GuildAPI.h"
#include "features/social/guild/GuildRules.h"
#include "features/social/guild/RecruitmentForm.h"
#include "features/social/guild/UIKnightCard.h"
#include "lobby/buttons/OpenLobbyUIButton.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/framework/bound/ConditionUI.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/Questions.h"
#include "ui/framework/screens/UIViewFlow.h"
#include "ui/framework/tabs/UITab.h"
#include "ui/framework/widgets/TypedByPlayer.h"

REGISTER_COMPONENT(UIKnightFree);

namespace {
using enum KnightFreeType;
using GuildRules::TextQuestion;
using Mode = KnightInfo::Recruit::Mode;
using Policy = KnightInfo::Recruit::Policy;

constexpr FailureCaptions kRecommended{"2_lobby_knight_GetRecommandListOfKnightInfo",
                                       "2_lobby_knight_GetRecommandListOfKnightInfoFailed"};
constexpr FailureCaptions kApplied{"2_lobby_knight_GetApplyListOfKnightInfo",
                                   "2_lobby_knight_GetApplyListOfKnightInfoFailed"};
constexpr FailureCaptions kInvited{"2_lobby_knight_GetInvitationListOfKnightInfo",
                                   "2_lobby_knight_GetInvitationListOfKnightInfoFailed"};
constexpr FailureCaptions kReply{"2_lobby_knight_ReplyInvitationOfKnight",
                                 "2_lobby_knight_ReplyInvitationOfKnightFailed"};
constexpr FailureCaptions kSearch{"2_lobby_knight_SearchKnight",
                                  "2_lobby_knight_SearchKnightFailed"};
constexpr FailureCaptions kApply{"2_lobby_knight_SendKnightApply",
                                 "2_lobby_knight_SendKnightApplyFailed"};
constexpr FailureCaptions kCreate{"2_lobby_knight_CreateKnight",
                                  "2_lobby_knight_CreateKnightFailed"};

constexpr TextQuestion kApplication{"uipop_input", "2_lobby_knight_sendJoin_intro",
                                    "2_lobby_knight_apply_msgSize", kCannotBeChanged};
constexpr TextQuestion kName{"2_lobby_knight_createCondition_nameTitle",
                             "2_lobby_knight_createCondition_nameMsg", "2_lobby_knight_nameSize",
                             kCannotBeChanged};
constexpr TextQuestion kMessage{"2_lobby_knight_createCondition_recuitTitle",
                                "2_lobby_knight_createCondition_recuitMsg",
                                "2_lobby_knight_hireBoardSize", kCanBeChanged};
constexpr TextQuestion kWantedName{"uipop_input", "2_lobby_knight_searchCondition_nameMsg",
                                   "2_lobby_knight_nameSize"};

// The values are given by position, so their order has to follow that of the flag's fields.
KnightInfo::Flag FirstFlag() {
  auto& config = ConfigIntData::GetInstance();
  return {config.GetConfig("2_lobby_knight_create_iconID"),
          config.GetConfig("2_lobby_knight_create_iconColor"),
          config.GetConfig("2_lobby_knight_create_bgID"),
          config.GetConfig("2_lobby_knight_create_bgColor")};
}

// By their places read as text: the eleventh stands between the second and the third.
RecordList<KnightInfo> Sorted(const RecordList<KnightInfo>& guilds, SortOrder order) {
  std::vector<std::pair<std::string, std::shared_ptr<KnightInfo>>> named;
  for (const auto& guild : guilds) {
    // The size is read before the guild is added, so places count from 0: the second guild is
    // named "1_" and its id, the eleventh "10_" and its id.
    named.emplace_back(Format("{0}_{1}", named.size(), guild->knightUID), guild);
  }
  // Descending order turns the sign of the comparison. Equal names give 0 in both directions and
  // so never count as less, which a sort needs.
  const int direction = order == SortOrder::ASCENDING ? 1 : -1;
  StableSort(named, [direction](const auto& a, const auto& b) {
    return direction * CompareNames(a.first, b.first) < 0;
  });
  RecordList<KnightInfo> sorted;
  for (const auto& [name, guild] : named) sorted.push_back(guild);
  return sorted;
}
}  // namespace

// The enum's value is the index, so the names have to stand in the order of KnightFreeType: invite
// is 2 and gives "tab_knight_invite". The same text finds the list in ClientData and ends the
// caption for an empty one, so it can't be changed here alone.
std::string UIKnightFree::GetUITabType(KnightFreeType type) {
  constexpr const char* kNames[] = {"recommand", "apply", "invite", "search"};
  return std::string("tab_knight_") + kNames[static_cast<int>(type)];
}

// ---- Opening and tabs

void UIKnightFree::enabled() {
  // The tabs are used without a test in most of what follows, so the screen doesn't open without
  // them.
  if (!uiTab) return Close();
  uiTab->Initialize("KnightFree", [this] { StartRoutine(SwitchTabCB()); });
  CreateKnightCancel();
  SearchKnightCancel();
  // SwitchTabCB has no request of its own for a search and would ask for the recommended guilds,
  // while ShowList would still draw the list of the search tab.
  if (Shows(search)) TurnTo(recommand);
  StartRoutine(SwitchTabCB());
}

// Turns back to the recommended guilds first, so that the next opening starts there. The test of
// uiTab is needed because enabled calls this when there are no tabs.
void UIKnightFree::Close() {
  if (uiTab) TurnTo(recommand);
  auto* screen = GetComponent<UIViewFlow>();
  screen ? screen->Close() : SetActive(false);
}

void UIKnightFree::GiveWay() {
  Close();
  OpenLobbyUIButton::OpenKnightUI();
}

bool UIKnightFree::Shows(KnightFreeType type) const {
  return uiTab->activeTab == GetUITabType(type);
}

void UIKnightFree::TurnTo(KnightFreeType type) {
  uiTab->activeTab = GetUITabType(type);
  uiTab->RefreshTabSelection();
}

// Request and captions are chosen before the wait, but GetListCB draws the tab that is active when
// the answer arrives. Every tab other than applications and invitations asks for the recommended
// guilds.
Routine UIKnightFree::SwitchTabCB() {
  const auto& request = Shows(apply)    ? ServerAPI::GetApplyOfKnightList
                        : Shows(invite) ? ServerAPI::GetInvitationOfKnightList
                                        : ServerAPI::GetRecommandOfKnightList;
  const FailureCaptions captions = Shows(apply)    ? kApplied
                                   : Shows(invite) ? kInvited
                                                   : kRecommended;
  GetListCB(co_await Ask(captions, request), kListToStart);
}

Routine UIKnightFree::RefreshRecommandList() {
  // Has to come before the answer, since ShowList draws whichever tab is active. Unlike a change
  // of tabs, a refresh keeps the list where it was scrolled.
  TurnTo(recommand);
  GetListCB(co_await Ask(kRecommended, ServerAPI::GetRecommandOfKnightList), kListStays);
}

// ---- Replies

void UIKnightFree::GetListCB(const Answer& answer, ListPlace place) {
  // A failed answer leaves the rows as they are. After a success the guild id is checked even if
  // only a list was asked for, because the player may have been accepted somewhere in the
  // meantime.
  if (answer.isLost) Close();
  if (!answer) return;
  GuildRules::GuildID().empty() ? ShowList(place) : GiveWay();
}

// Both parameters are taken by value, since the routine goes on after a wait, when the caller's
// own may be gone.
Routine UIKnightFree::JoinKnightSuccessCB(Answer answer, std::string captionID) {
  if (answer.isLost) Close();
  // A success without a guild id is normal: an application may have been sent that still waits for
  // the guild. The screen then stays as it is.
  if (!answer || GuildRules::GuildID().empty()) co_return;
  // Waits until the message is done with, and only then leaves the screen.
  co_await Inform(Caption::Get("uipop_creating"), Caption::Get(captionID));
  GiveWay();
}

// ---- The list

void UIKnightFree::ShowList(ListPlace place) {
  const auto guilds =
      Sorted(ClientData::instance().knightFreeList.Get(uiTab->activeTab), uiTab->order);
  scrollView->Show<UIKnightCard>(guilds, std::bind_front(&UIKnightFree::FillRow, this), place);
  // On the tab of applications the caption is "guild_none_tab_knight_apply".
  if (guilds.empty()) scrollView->SetEmptyHint(0, Caption::Get("guild_none_" + uiTab->activeTab));
}

void UIKnightFree::FillRow(UIKnightCard& row, std::shared_ptr<KnightInfo> guild) {
  // Makes a card's action out of one of the routines below. The card keeps it after FillRow has
  // returned, so the lambda copies the pointer to the routine instead of referring to this local
  // one.
  const auto button = [this](Routine (UIKnightFree::*action)(std::string), const char* captionID) {
    const auto click = [this, action](const std::string& id) { StartRoutine((this->*action)(id)); };
    return UIKnightCard::Action{click, captionID};
  };
  if (Shows(invite)) {
    row.Setup(guild, button(&UIKnightFree::InvitationAgree, "2_lobby_knight_card_invitation_agree"),
              button(&UIKnightFree::InvitationReject, "2_lobby_knight_card_invitation_reject"));
  } else if (Shows(apply)) {
    // The empty first action hides the apply button, which leaves only the withdrawal.
    row.Setup(guild, {}, button(&UIKnightFree::ApplyCancel, "2_lobby_knight_card_apply_cancel"));
  } else {
    // Recommended and found guilds are treated alike.
    row.Setup(guild, button(&UIKnightFree::ApplyAdded, "2_lobby_knight_card_apply_add"));
  }
}

Routine UIKnightFree::ApplyAdded(std::string knightUID) {
  const auto message =
      co_await GuildRules::AskFor(kApplication, Caption::Get("2_lobby_knight_apply_defaultMsg"));
  // Nothing is sent when the question is given up.
  if (!message) co_return;
  const Answer answer = co_await Ask(kApply, ServerAPI::SendKnightApply, knightUID, *message);
  co_await JoinKnightSuccessCB(answer, "2_lobby_knight_JoinKnightSuccess");
}

// No row is removed here; the list is drawn again from ClientData, at the same place.
Routine UIKnightFree::ApplyCancel(std::string knightUID) {
  GetListCB(co_await Ask(kApplied, ServerAPI::CancelKnightApply, knightUID), kListStays);
}

// Agreeing and rejecting send the same request with a different last value. Agreeing may bring a
// guild and so ends in JoinKnightSuccessCB, while rejecting only changes the list.
Routine UIKnightFree::InvitationAgree(std::string knightUID) {
  const Answer answer = co_await Ask(kReply, ServerAPI::ReplyInvitationOfKnight, knightUID, true);
  co_await JoinKnightSuccessCB(answer, "2_lobby_knight_ReplyInvitationOfKnightSuccess");
}

Routine UIKnightFree::InvitationReject(std::string knightUID) {
  GetListCB(co_await Ask(kReply, ServerAPI::ReplyInvitationOfKnight, knightUID, false), kListStays);
}

// ---- Founding

void UIKnightFree::CreateKnightOpenUI() {
  if (!create_uiRoot) return;
  create_uiRoot->SetActive(true);
  // Drops the draft of an earlier opening. It has to come before the default text is set, which it
  // would wipe out.
  knightInfo = {};
  knightInfo.bulletinBoard = Caption::Get("2_lobby_knight_create_recruitMsg");
  ShowTyped(create_recruitmentMsg, knightInfo.bulletinBoard);
  // Only a prompt on the label; the name in knightInfo stays empty until one is entered.
  create_name->SetText(Caption::Get("2_lobby_knight_Condition_tapEditName"));
  create_uiRoot->Show({.mode = Mode::Manully, .policy = Policy::Normal});
  create_flag->Setup(FirstFlag());
  if (create_conditionScrollView) ShowConditions();
}

void UIKnightFree::ShowConditions() {
  using GuildRules::Condition;
  const std::vector<Condition> conditions = GuildRules::FoundingConditions();
  // Without conditions the list is hidden and the button can be pressed, as all_of is true for an
  // empty list. One unmet condition is enough to disable it.
  create_conditionScrollView->SetActive(!conditions.empty());
  create_conditionScrollView->Show<ConditionUIReach>(
      conditions, [](ConditionUIReach& row, const Condition& it) { row.Setup(it.isMet, it.text); });
  create_btn->SetInteractable(std::ranges::all_of(conditions, &Condition::isMet));
}

Routine UIKnightFree::CreateKnightSetInputNameUI() {
  const std::string& player = ClientData::instance().myProfile->name;
  const auto name = co_await GuildRules::AskFor(
      kName, Caption::Get("2_lobby_knight_createCondition_name", player));
  // An empty name counts like giving up: the former name and its label stay.
  if (!name || name->empty()) co_return;
  knightInfo.name = *name;
  ShowTyped(create_name, *name);
}

// What the founder writes becomes the bulletin board.
Routine UIKnightFree::CreateKnightSetInputRecruitmentMsgUI() {
  const auto message = co_await GuildRules::AskFor(kMessage, knightInfo.recruitment.message);
  if (!message) co_return;
  // Kept in the draft only; CreateKnightOk sends it.
  knightInfo.bulletinBoard = *message;
  ShowTyped(create_recruitmentMsg, *message);
}

// Only hides the form. The draft stays until the next opening clears it.
void UIKnightFree::CreateKnightCancel() { SetShown(create_uiRoot, false); }

// Collects the guild from three places: name and bulletin board from the draft, the terms of
// joining from the form, and the flag from its own widget. After an ordinary failure all of them
// are still there for another try.
Routine UIKnightFree::CreateKnightOk() {
  const Answer answer =
      co_await Ask(kCreate, ServerAPI::CreateKnight, knightInfo.name, create_uiRoot->Value(),
                   create_flag->GetFlag(), knightInfo.bulletinBoard);
  co_await JoinKnightSuccessCB(answer, "2_lobby_knight_CreateKnightSuccess");
}

// ---- Searching

void UIKnightFree::SearchKnightOpenUI() {
  if (!search_uiRoot) return;
  search_uiRoot->SetActive(true);
  // Shows the form's own values again, so a search can be refined, whereas founding starts afresh
  // each time.
  search_uiRoot->Show(search_uiRoot->Value());
  ShowTyped(search_name, searchName_);
}

Routine UIKnightFree::SearchKnightSetInputNameUI() {
  const auto name = co_await GuildRules::AskFor(kWantedName, searchName_);
  // An empty name is accepted here, unlike in founding, and takes the name out of the search.
  if (!name) co_return;
  searchName_ = *name;
  ShowTyped(search_name, *name);
}

void UIKnightFree::SearchKnightCancel() { SetShown(search_uiRoot, false); }

Routine UIKnightFree::SearhcKnightOk() {
  const bool byMode = search_useJoinWay->isReach, byPolicy = search_usePolicy->isReach;
  // At least one criterion is needed, or a message appears and nothing is sent. A tick alone will
  // do, even with an empty name.
  if (!byMode && !byPolicy && searchName_.empty()) {
    co_return co_await Inform(Caption::Get("uipop_system"),
                              Caption::Get("2_lobby_knight_empty_searchKnightCondition"));
  }
  const KnightInfo::Recruit wanted = search_uiRoot->Value();
  // The tab turns before the request, so that the answer is drawn from the list of the search. The
  // wanted terms were copied before the form is hidden.
  TurnTo(search);
  SearchKnightCancel();
  // A criterion that isn't ticked goes out as None, whatever the form shows: with only the way of
  // joining ticked, the mode is sent as chosen and the policy as None.
  GetListCB(
      co_await Ask(kSearch, ServerAPI::SearchKnight, nullptr, searchName_,
                   byMode ? wanted.mode : Mode::None, byPolicy ? wanted.policy : Policy::None),
      kListToStart);
}
