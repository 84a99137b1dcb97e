/*
 * Gathers what a friend search or a friend request needs through popups, one after another, and
 * then sends it to the server. Backing out of a popup ends the routine with a dropped answer
 * before any request is made.
 */
#include "features/social/friends/PlayerRequests.h"

#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "features/social/SocialAPI.h"
#include "ui/framework/screens/Questions.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

namespace {
// Stands for a player who backed out: no data, and an outcome marked as dropped.
Answer Declined() { return {{.isDropped = true}, nullptr}; }

int MessageSize() { return ConfigIntData::GetInstance().GetConfig("2_lobby_social_apply_maxSize"); }

RoutineOf<std::optional<std::string>> AskForPublicID() {
  const int limit = ConfigIntData::GetInstance().GetConfig("config_publicIDSize");
  return AskForText(Caption::Get("2_lobby_social_searchRange_publicIDTitle"),
                    Caption::Get("2_lobby_social_searchRange_publicIDMsg"),
                    {"", "", limit, TextValidation::None});
}

RoutineOf<std::optional<std::string>> AskForName() {
  // A name needs at least one character, and its upper limit is looked up by language.
  UIPopUpInputData rules;
  rules.limit = ConfigStringData::GetInstance().GetConfigIntByLang("1_avatar_nameSize");
  rules.least = 1;
  return AskForText(Caption::Get("2_lobby_social_searchRange_nameTitle"),
                    Caption::Get("2_lobby_social_searchRange_nameMsg"), rules);
}
}  // namespace

RoutineOf<Answer> PlayerRequests::Search() {
  const std::vector<std::string> ways{Caption::Get("2_lobby_social_askSearch_option_name"),
                                      Caption::Get("2_lobby_social_askSearch_option_publicID")};
  const auto way = co_await AskForOption(Caption::Get("2_lobby_social_askSearch_title"),
                                         Caption::Get("2_lobby_social_askSearch_msg"), ways);
  if (!way) co_return Declined();
  // The index follows the order of `ways`: 0 is the name, 1 the public ID. Reordering the options
  // means changing this too.
  const bool isSearchPublicID = *way == 1;
  const auto text = co_await (isSearchPublicID ? AskForPublicID() : AskForName());
  if (!text) co_return Declined();
  // Both searches use the same request, and only the prefix tells them apart: the ID 1234 is sent
  // as #1234, a name as it was typed.
  co_return co_await Ask(kSearchCaptions, ServerAPI::SearchFriend,
                         (isSearchPublicID ? "#" : "") + *text);
}

// A configured size of 0 or less turns messages off, and AskToBeFriends then shows no text popup.
bool PlayerRequests::TakesMessage() { return MessageSize() > 0; }

RoutineOf<Answer> PlayerRequests::AskToBeFriends(FailureCaptions captions, std::string UID,
                                                 std::string listType) {
  // Starts as an empty text and not as nullopt. With messages off the request goes out with it,
  // while nullopt can come only from the popup and means that the player backed out.
  std::optional<std::string> message = "";
  if (TakesMessage()) {
    const UIPopUpInputData rules("", Caption::Get("2_lobby_social_apply_defaultMsg"), MessageSize(),
                                 TextValidation::None, kCannotBeChanged);
    message = co_await AskForText(Caption::Get("2_lobby_social_applyTitle"),
                                  Caption::Get("2_lobby_social_applyMsg"), rules);
  }
  if (!message) co_return Declined();
  const Answer answer = co_await Ask(captions, ServerAPI::AddFriend, UID, *message, listType);
  // With messages off no text popup has come up, so a brief notice tells that the request was
  // sent. A failure shows no such notice.
  if (answer && !TakesMessage()) {
    UIPopUpNoReply::Quick(Caption::Get("2_lobby_social_btn_sendApplyDONE"));
  }
  co_return answer;
}
