// Lets the player choose the tags of the stories that they want to be warned of.
#include "core/Port.h"
#include "core/texts/Caption.h"
#include "lobby/Ports.h"
#include "lobby/ProfileRequest.h"
#include "masterdata/lobby/TagData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/account/UserInfoPrivate.h"
#include "ui/framework/tabs/UITagSelectPanel.h"

namespace {
// Changes the profile held here first and then sends it. The tags are taken by value, since a
// coroutine can outlive the arguments of its caller.
Routine Store(std::vector<int> tags) {
  const ClientData& account = ClientData::instance();
  account.myProfilePrivate->warningStoryTagList = std::move(tags);
  const ProfileRequest request{
      .profile = account.myProfile,
      .own = account.myProfilePrivate,
      .captions = {"2_profile_personal_changeProfile", "2_profile_personal_changeProfileFailed"}};
  co_await request.Send();
}

void Choose(Object& selector) {
  const auto& own = ClientData::instance().myProfilePrivate;
  auto* dialog = selector.Get<UITagSelectPanel>();
  if (!dialog || !own) return;
  // Cancelling sends nothing. Confirming with no tag chosen does store an empty list, which
  // differs from never having chosen.
  auto closed = [](const std::vector<int>& chosen, bool isCancelled) {
    if (!isCancelled) StartRoutine(Store(chosen));
  };
  // A player who has not chosen yet has no list, and the dialog then opens with nothing selected.
  dialog->Setup(TagData::GetInstance().GetTagIDByUsage(TagData::Usage::Story),
                own->warningStoryTagList.value_or(std::vector<int>()), closed,
                Caption::Get("2_lobby_TagSelect_hint_Story"));
}

// Constructing this object fills the port, so callers reach Choose without knowing this namespace.
const FillPort<LobbyPorts> filled([](LobbyPorts& ports) { ports.chooseWarningTags = Choose; });
}  // namespace
