/*
 * Asks for a new text where one is needed, wraps it in a function that alters a profile copy, and
 * sends that through ProfileRequest. Public and private data go separate ways, through Change and
 * ChangeOwn. A declined question or a refused change ends as a dropped answer before anything is
 * sent.
 */
#include "lobby/ProfileEdit.h"

#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "lobby/ProfileRequest.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/account/UserInfoPrivate.h"
#include "ui/framework/screens/Questions.h"

namespace {
struct Field {
  const char *messageKey, *limitKey;
  // Only kName sets this, to 2; the other fields hand -1 on to AskForText.
  int least = -1;
};
constexpr Field kName{"2_profile_personal_changeName", "1_avatar_nameSize", 2};
constexpr Field kStoryName{"2_profile_personal_changeEventName", "1_avatar_eventNameSize"};
constexpr Field kIntroduction{"2_profile_personal_changeIntro", "1_avatar_introductionSize"};

Answer Dropped() { return {{.isDropped = true}, nullptr}; }

RoutineOf<std::optional<std::string>> AskForNew(Field field, std::string present) {
  const int limit = ConfigStringData::GetInstance().GetConfigIntByLang(field.limitKey);
  return AskForText(
      Caption::Get("uipop_change"), Caption::Get(field.messageKey),
      {"", std::move(present), limit, TextValidation::None, kCanBeChanged, field.least});
}

RoutineOf<Answer> ChangeText(Field field, std::string UserInfo::*member) {
  const auto text = co_await AskForNew(field, (*ClientData::instance().myProfile).*member);
  if (!text) co_return Dropped();
  // The lambda owns its text, because it runs more than once: on the trial copy in Change and
  // again when the request is built.
  co_return co_await ProfileEdit::Change([member, text = *text](UserInfo& copy) {
    copy.*member = text;
    return true;
  });
}
}  // namespace

RoutineOf<Answer> ProfileEdit::Change(std::function<bool(UserInfo&)> change) {
  // This copy only serves to learn whether there is something to send, and is then thrown away.
  // The request applies `change` again to the newest profile, so `change` must give the same
  // result when repeated.
  UserInfo copy = ClientData::instance().myProfile->Duplicate();
  if (!change(copy)) co_return Dropped();
  const ProfileRequest request{.change = change, .captions = ProfileRequest::kChangeCaptions};
  co_return co_await request.Send();
}

RoutineOf<Answer> ProfileEdit::ChangeOwn(std::function<void(UserInfoPrivate&)> change) {
  return ProfileRequest{.changeOwn = std::move(change), .captions = ProfileRequest::kChangeCaptions}
      .Send();
}

RoutineOf<Answer> ProfileEdit::Name() { return ChangeText(kName, &UserInfo::name); }

RoutineOf<Answer> ProfileEdit::Introduction() {
  return ChangeText(kIntroduction, &UserInfo::introduction);
}

RoutineOf<Answer> ProfileEdit::StoryName() {
  const auto& own = ClientData::instance().myProfilePrivate;
  // An account without private data offers an empty text as the present one.
  const auto text = co_await AskForNew(kStoryName, own ? own->eventName : "");
  if (!text) co_return Dropped();
  co_return co_await ChangeOwn([text = *text](UserInfoPrivate& copy) { copy.eventName = text; });
}
