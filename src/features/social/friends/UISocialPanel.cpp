/*
 * Shows one of the account's player lists at a time and carries out what the player does to those
 * in it. A change of tab sets selectType and loads; replies pass through ShowFriendListCB, which
 * draws from ClientData and not from the answer itself. The actions on a row come from OfferFor,
 * run as routines, and end by redrawing or by loading the player's own lists again. selectType
 * decides what is drawn, so it has to be set before a reply is shown. isFirstTime makes the next
 * load fetch all own lists, until one succeeds.
 */
#include "features/social/friends/UISocialPanel.h"

#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/gacha_shop/points/UIPlayLog.h"
#include "features/social/SocialAPI.h"
#include "features/social/chat/UIChatPanel.h"
#include "features/social/friends/PlayerList.h"
#include "features/social/friends/PlayerRequests.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "model/ClientData.h"
#include "model/social/PlayerData.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/tabs/UITab.h"

REGISTER_COMPONENT(UISocialPanel);

namespace {
using enum SocialListType;

// These names serve at once as tab names, as keys of the account's lists, as arguments to the
// server and as endings of caption keys, so a change has to reach all of these.
constexpr const char *kFriends = "mylist", *kSent = "applylist", *kReceived = "confirmlist",
                     *kRecommended = "recommandlist", *kFound = "searchlist";
constexpr const char* kPresents = "sp_social_gift";
constexpr FailureCaptions kList{"2_lobby_social_getFriendList",
                                "2_lobby_social_getFriendListFailed"};
constexpr FailureCaptions kGift{"2_lobby_social_send_failed", "2_lobby_social_send_failed"};

// Which of the player's own lists holds somebody; empty for a stranger.
std::string ListHolding(const std::string& UID) {
  // The first match wins, in the order of GetAllSocialType: somebody in both "applylist" and
  // "confirmlist" counts as "applylist".
  const auto relations = ClientData::instance().GetPlayerStatus(UID);
  for (const std::string& name : UISocialPanel::GetAllSocialType()) {
    if (std::ranges::count(relations, ParseSocialType(name)) > 0) return name;
  }
  return {};
}

// The labels follow the list that holds the player, not the open tab, so a friend who turns up in
// a search gets the label for deleting.
void NameButtons(UISocialCard& row, const PlayerData& player) {
  const std::string held = ListHolding(player.profile->UID);
  row.SetCBButtonLabel(Caption::Get(held == kReceived ? "2_lobby_social_btn_agreeInvitation"
                                                      : "2_lobby_social_btn_sendApply"),
                       Caption::Get(held == kFriends ? "2_lobby_social_btn_deleteFriend"
                                    : held == kSent  ? "2_lobby_social_btn_cancelApply"
                                                     : "2_lobby_social_btn_rejectInvitation"));
}

// Leaves out friends whose id is in social_giftsender; an empty result means that there is nobody
// to send to.
std::vector<std::string> FriendsWithoutPresent() {
  const ClientData& account = ClientData::instance();
  std::vector<std::string> targets;
  for (const auto& player : account.GetPlayerInfoByType(kFriends)) {
    const std::string& UID = player->profile->UID;
    if (std::ranges::count(account.social_giftsender, UID) == 0) targets.push_back(UID);
  }
  return targets;
}
}  // namespace

// The order matters: ListHolding takes the first of these that fits.
std::vector<std::string> UISocialPanel::GetAllSocialType() { return {kFriends, kSent, kReceived}; }

// ---- Opening and tabs

void UISocialPanel::enabled() {
  UIViewFlow::enabled();
  Begin();
}

// SwitchTabCB is called here as well as on a change of tab, so the first list gets loaded. Without
// tabs, a panel set to the search list closes instead of asking the server for that list.
void UISocialPanel::Begin() {
  if (uiTab) {
    uiTab->Initialize("SocialPanel", [this] { SwitchTabCB(); });
  } else if (specifyType == kFound) {
    return Close();
  }
  SwitchTabCB();
}

// The search list has no tab of its own, so the tabs go back to the friends before the screen
// closes; otherwise activeTab would be left naming it.
void UISocialPanel::Close() {
  if (selectType == kFound) TurnTo(kFriends);
  UIViewFlow::Close();
}

void UISocialPanel::SwitchTabCB() {
  selectType = uiTab ? uiTab->activeTab : specifyType;
  if (ParseSocialType(selectType) == chatglobal) {
    // The chat draws no list here. Setting this again makes the next tab load all own lists, and
    // until then AccountFetched redraws nothing.
    isFirstTime = true;
    UIChatPanel::OpenChat(ChatType::global, "");
  } else {
    // On the first load with "recommandlist" open, four lists are asked for: the three own ones
    // and that one. Later it is "recommandlist" alone. An own list that is open is not added
    // twice.
    std::vector<std::string> types = isFirstTime ? GetAllSocialType() : std::vector<std::string>();
    if (std::ranges::count(types, selectType) == 0) types.push_back(selectType);
    StartRoutine(Load(std::move(types), kListToStart));
  }
  RefreshButton();
}

// Without asking for its list.
void UISocialPanel::TurnTo(const std::string& type) {
  // A panel without tabs keeps its one list, so selectType stays as it is.
  if (!uiTab) return;
  selectType = uiTab->activeTab = type;
  uiTab->RefreshTabSelection();
}

// ---- Replies

FailureCaptions UISocialPanel::Captions() const {
  return selectType == kFound ? PlayerRequests::kSearchCaptions : kList;
}

Routine UISocialPanel::Load(std::vector<std::string> types, ListPlace place) {
  co_await ShowFriendListCB(co_await Ask(Captions(), ServerAPI::GetFriendList, types), place);
}

Routine UISocialPanel::ShowFriendListCB(Answer answer, ListPlace place) {
  // A lost answer closes the panel; any other failure leaves what is drawn untouched.
  if (answer.isLost) Close();
  if (!answer) co_return;
  // Cleared after a good answer and not before, so a failed first load is followed by another that
  // asks for all own lists.
  isFirstTime = false;
  if (playLog) playLog->RefreshUI();
  ShowList(place);
  if (std::vector<Stuff> presents = RewardsOf(answer); !presents.empty()) {
    LobbyMode::instance->Rewards().ShowList(
        {"2_lobby_social_resultTitle_receivedSNSGifts", std::move(presents)});
  }
}

// For changes that can move a player from one list to another: all own lists are loaded again, and
// the place in the list is kept.
Routine UISocialPanel::GetAllListAgainCB(Answer answer) {
  if (answer.isLost) Close();
  if (answer) co_await Load(GetAllSocialType(), kListStays);
}

// ---- Drawing

void UISocialPanel::ShowList(ListPlace place) {
  list->Show({.players = ClientData::instance().GetPlayerInfoByType(selectType),
              .displayType = "SocialPanel",
              .emptyKey = "2_lobby_social_empty_" + selectType,
              .offer = [this](const PlayerData& player) { return OfferFor(player); },
              .decorate = NameButtons},
             place);
  // Has to follow Show, since the size is read from list->Count().
  if (sizeLabel) ShowSize();
  SetShown(refreshListButton, selectType == kRecommended);
  RefreshButton();
}

UISocialCard::Offer UISocialPanel::OfferFor(const PlayerData& player) {
  // Turns a member routine into a row's callback. The routines take the id by value, because they
  // can go on after the reference given to the callback has ended.
  const auto starting = [this](Routine (UISocialPanel::*action)(std::string)) {
    return [this, action](const std::string& UID) { StartRoutine((this->*action)(UID)); };
  };
  const std::string held = ListHolding(player.profile->UID);
  UISocialCard::Offer offer{.socialType = ParseSocialType(selectType)};
  // A stranger can be asked; somebody already asked can be taken back; one who asks can be
  // accepted or rejected; a friend can be deleted or written to.
  if (held.empty()) {
    offer.apply = starting(&UISocialPanel::Apply);
  } else {
    offer.reject = starting(&UISocialPanel::Decline);
  }
  if (held == kReceived) offer.apply = starting(&UISocialPanel::Accept);
  if (held == kFriends) {
    offer.send = [](const std::string& UID) { UIChatPanel::OpenChat(ChatType::personal, UID); };
  }
  return offer;
}

// Needs sizeLabel, which ShowList checks. 12 friends where the level allows 50 give "12/50"; the
// other own lists are measured against invitationMax. For a list that is not the player's own both
// texts are emptied.
void UISocialPanel::ShowSize() {
  const bool isOwnList = std::ranges::count(GetAllSocialType(), selectType) > 0;
  const int most = selectType == kFriends
                       ? UserInfo::MostFriends(ClientData::instance().myProfile->GetLevel())
                       : ConfigIntData::GetInstance().GetConfig("2_lobby_social_invitationMax");
  sizeLabel->SetText(isOwnList ? Format("{0}/{1}", list->Count(), most) : "");
  SetText(sizeHint, isOwnList ? Caption::Get("2_lobby_social_size_" + selectType) : "");
}

void UISocialPanel::RefreshButton() {
  if (!sendAllButton) return;
  sendAllButton->SetActive(selectType == kFriends);
  const auto presents = DefPointData::GetInstance().GetDataInfo(kPresents);
  // Unless the present has a fixed maximum, the button keeps the state it had. With a maximum of
  // 1, one entry in the play log disables it, as does an empty list.
  if (!presents || presents->max_type != "fixed") return;
  const ClientData& account = ClientData::instance();
  sendAllButton->SetInteractable(!account.GetPlayerInfoByType(selectType).empty() &&
                                 account.GetPlayLogCount(kPresents) < presents->max_value);
}

// ---- What the player does

Routine UISocialPanel::SendFriendsGift() {
  const std::vector<std::string> targets = FriendsWithoutPresent();
  // With nobody left to send to, the player is told so and no request goes out.
  if (targets.empty()) {
    co_return co_await Inform(Caption::Get("uipop_system"),
                              Caption::Get("2_lobby_social_send_noFriend"));
  }
  co_await ShowFriendListCB(co_await Ask(kGift, ServerAPI::SendFriendsGift, targets), kListStays);
}

Routine UISocialPanel::SearchPlayer() {
  const Answer answer = co_await PlayerRequests::Search();
  // The tab turns before the reply is shown, since ShowList draws the list that selectType names.
  // A failed search leaves the player on the former list.
  if (answer) TurnTo(kFound);
  co_await ShowFriendListCB(answer, kListToStart);
}

Routine UISocialPanel::Accept(std::string UID) {
  co_await ShowFriendListCB(co_await Ask(Captions(), ServerAPI::AddFriend, UID, "", kReceived),
                            kListStays);
}

Routine UISocialPanel::Apply(std::string UID) {
  if (!PlayerRequests::TakesMessage()) {
    co_return co_await ShowFriendListCB(
        co_await PlayerRequests::AskToBeFriends(Captions(), UID, selectType), kListStays);
  }
  // With a message the panel moves on: from the search to those asked, from elsewhere to the
  // recommended. The request names that list too. What follows loads the three own lists, so
  // "recommandlist" is drawn as the account then holds it.
  const std::string next = selectType == kFound ? kSent : kRecommended;
  const Answer answer = co_await PlayerRequests::AskToBeFriends(kList, UID, next);
  if (answer) TurnTo(next);
  co_await GetAllListAgainCB(answer);
}

Routine UISocialPanel::Decline(std::string UID) {
  // On the friends' tab the player has to confirm first; answering no sends nothing.
  if (selectType == kFriends) {
    const bool isSure = co_await Confirm(Caption::Get("2_lobby_social_btn_deleteFriend"),
                                         Caption::Get("2_lobby_social_deleteFriend_msg"));
    if (!isSure) co_return;
    co_return co_await ShowFriendListCB(co_await Ask(kList, ServerAPI::DeleteFriend, UID, kFriends),
                                        kListStays);
  }
  // The list is looked up by id, because on the search tab selectType does not tell which list
  // holds the player.
  const Answer answer = co_await Ask(kList, ServerAPI::DeleteFriend, UID, ListHolding(UID));
  if (answer && selectType == kFound) TurnTo(kFriends);
  co_await GetAllListAgainCB(answer);
}
