/*
 * Supplies the default avatar and has the server create one, sorting the answer into outcomes for
 * the caller. Success stores both profile records in ClientData; a refused name is handed back for
 * the caller to show. Other failures are shown here and waited for before an empty Result returns.
 */
#include "startup/NewAvatar.h"

#include <algorithm>

#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "engine/values/Json.h"
#include "model/ClientData.h"
#include "net/LoginResult.h"
#include "net/ServerAPI.h"
#include "net/ServerUtil.h"
#include "net/SignInAPI.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"

UserInfo NewAvatar::Usual() {
  const DateTime today = ServerUtil::serverTime();
  // The calendar of birthdays has no 29 February.
  const int day = today.Month() == 2 ? std::min(today.Day(), 28) : today.Day();
  // Takes the first entry of each list, so neither may be empty.
  return UserInfo("", today.Month(), day, Gender::FEMALE, ProjectConfig::CHAR_HAIR().FEMALE.front(),
                  ProjectConfig::CHAR_FACE().FEMALE.front());
}

RoutineOf<NewAvatar::Result> NewAvatar::Create(UserInfo avatar, std::string eventName) {
  const Json look = Json::Object({{"birthMonth", avatar.birthMonth},
                                  {"birthDay", avatar.birthDay},
                                  {"gender", static_cast<int>(avatar.gender)},
                                  {"hairID", avatar.hairID},
                                  {"faceID", avatar.faceID}});
  // The general failure dialog is off because the branches below choose their own wording.
  const auto created = co_await AskFor<APIData::LoginResult>(
      Asking{.showsFailure = false}, ServerAPI::CreateAvatar, avatar.name, eventName, look);
  if (created && created->avatarData) {
    ClientData::instance().myProfile = created->avatarData;
    ClientData::instance().myProfilePrivate = created->privateData;
    co_return Result{.isCreated = true};
  }
  // The player is being sent elsewhere, and whoever waits here ends with the scene.
  if (created.isDropped) co_await Until([] { return false; });

  const std::string title = Caption::Get("uipop_system");
  const std::string failed = Caption::Get("1_avatar_createAvatar_failed");
  if (created.errorCode == ServerAPI::ERROR::CREATE_AVATAR_NAME_ERROR) {
    co_return Result{.nameRefusal = failed + created.errorRes};
  }
  if (created.IsUnanswered()) {
    co_await Inform(title, created.Explain(FailureCaptions{"0_title_useTransferID"}));
  } else if (created || !created.reply) {
    co_await Inform(Caption::Get("uipop_creating"), failed);
  } else {
    co_await Inform(title,
                    failed + "\n" + created.errorRes + "\n" + Caption::Get("uipop_returnTitle"));
  }
  co_return Result{};
}
