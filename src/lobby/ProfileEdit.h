// Every change of the player's own profile: a copy of the newest one is changed and sent, and the
// account takes it over only with the server's reply. A failure has been shown when the answer
// comes.
//
//   if (co_await ProfileEdit::StoryName()) Redraw();
//
// An answer is dropped where the player has declined, or there was nothing to send.
#pragma once

#include <functional>

#include "ui/framework/screens/Ask.h"

struct UserInfo;
struct UserInfoPrivate;

namespace ProfileEdit {
// `change` says whether there is something to send.
RoutineOf<Answer> Change(std::function<bool(UserInfo& copy)> change);
RoutineOf<Answer> ChangeOwn(std::function<void(UserInfoPrivate& copy)> change);

// These ask for the text first.
RoutineOf<Answer> Name();
RoutineOf<Answer> StoryName();
RoutineOf<Answer> Introduction();
}  // namespace ProfileEdit
