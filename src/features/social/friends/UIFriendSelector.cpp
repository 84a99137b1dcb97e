/*
 * Lets the player pick one supporter and hands the id to a callback. Choose stores the callback
 * before it opens the screen, because enabled closes a screen that has none. Where guild members
 * may be used, the guild is asked for first; then the base class starts its tabs and loads, and
 * its replies come back to ShowList, which joins the members to the chosen list. A pick ends in
 * SelectFriendCB, which runs the callback and closes.
 */
#include "features/social/friends/UIFriendSelector.h"

#include <set>

#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Optional.h"
#include "features/social/friends/PlayerList.h"
#include "features/social/guild/GuildAPI.h"
#include "lobby/LobbyMode.h"
#include "model/ClientData.h"
#include "model/social/PlayerData.h"

REGISTER_COMPONENT(UIFriendSelector);

namespace {
// Both must hold: the setting is exactly 1, and the profile names a guild. The profile has to be
// loaded by now.
bool CanUseKnight() {
  return ConfigIntData::GetInstance().GetConfig("2_lobby_support_knightMemberCanUse") == 1 &&
         !ClientData::instance().myProfile->knightUID.empty();
}

// Answers the ids of those who were added.
std::set<std::string> AddGuildMembers(PlayerList::Players& players) {
  const ClientData& account = ClientData::instance();
  std::set<std::string> known{account.myProfile->UID}, added;
  // With the player's own id and the listed ones known beforehand, nobody is offered twice and the
  // player not at all. With friends A and B and members A, C and the player, C alone is added and
  // returned.
  for (const auto& player : players) known.insert(player->profile->UID);
  const std::string list = ConfigStringData::GetInstance().GetConfig("2_lobby_knight_list_members");
  for (const auto& member : account.GetPlayerInfoByType(list)) {
    if (!known.insert(member->profile->UID).second) continue;
    players.push_back(member);
    added.insert(member->profile->UID);
  }
  return added;
}
}  // namespace

void UIFriendSelector::Choose(UISocialCard::UIDCallback chosen) {
  auto* picker = LobbyMode::instance->Screens().OpenUIByConfig<UIFriendSelector>(
      "2_lobby_friendSelector", false);
  // If the screen cannot be opened, `chosen` is not called.
  if (!picker) return;
  picker->selectCB = std::move(chosen);
  picker->Open();
}

void UIFriendSelector::enabled() {
  UIViewFlow::enabled();
  if (!selectCB) return Close();
  StartRoutine(BeginWithGuild());
}

// The friends are offered also when the guild does not answer.
Routine UIFriendSelector::BeginWithGuild() {
  if (CanUseKnight()) co_await Ask(Asking{.showsFailure = false}, ServerAPI::GetMyKnightInfo);
  Begin();
}

void UIFriendSelector::ShowList(ListPlace place) {
  PlayerList::Players players = ClientData::instance().GetPlayerInfoByType(selectType);
  const auto members = CanUseKnight() ? AddGuildMembers(players) : std::set<std::string>();
  const auto offer = [this](const PlayerData&) {
    return UISocialCard::Offer{.apply = [this](const std::string& UID) { SelectFriendCB(UID); },
                               .timing = playerRepresentTiming};
  };
  // Holds its own copy of the ids, so it does not depend on the local set.
  const auto sayWhence = [members](UISocialCard& row, const PlayerData&) {
    SetText(row.introduction, Caption::Get(members.contains(row.myUID) ? "2_lobby_knight_title"
                                                                       : "2_lobby_social_uiHint"));
  };
  const auto isResting = [this](const PlayerData& player) {
    return player.IsCDing(playerRepresentTiming);
  };
  list->Show({.players = std::move(players),
              .displayType = "SocialPanel",
              .emptyKey = "2_lobby_social_empty_" + selectType,
              .offer = offer,
              .decorate = sayWhence,
              .comesLast = isResting},
             place);
}

void UIFriendSelector::SelectFriendCB(const std::string& UID) {
  // Calls a copy, so the function stays alive even if it sets selectCB anew while it runs, as by
  // calling Choose again.
  if (const auto chosen = selectCB) chosen(UID);
  Close();
}
