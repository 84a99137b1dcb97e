/*
 * Shows the title found for UID, or the empty mark, and lets the signed-in player choose another,
 * which is saved through ProfileEdit before it is drawn.
 */
#include "battle/session/players/UIPlayerTitle.h"

#include "engine/widgets/Optional.h"
#include "lobby/ProfileEdit.h"
#include "model/ClientData.h"
#include "model/social/PlayerData.h"
#include "ui/framework/cells/UIItem.h"

REGISTER_COMPONENT(UIPlayerTitle);

namespace {
constexpr int kNoTitle = -1;

int TitleOf(const std::string& UID) {
  const ClientData& account = ClientData::instance();
  if (UID.empty()) return account.myProfile ? account.myProfile->titleID : kNoTitle;
  const auto player = account.GetPlayerInfo(UID);
  return player && player->profile ? player->profile->titleID : kNoTitle;
}
}  // namespace

void UIPlayerTitle::SetUID(const std::string& uid) {
  UID = uid;
  // Switching it on already refreshes through enabled(), so only an active one is refreshed here.
  IsActive() ? RefreshUI() : SetActive(true);
}

void UIPlayerTitle::RefreshUI() {
  if (!ui) return;
  const int titleID = TitleOf(UID);
  // Both 0 and -1 mean no title. An item that PreSetup() refuses counts as none too.
  const bool isWorn = titleID >= 1 && ui->PreSetup(std::make_shared<Item>(titleID, 1), 0);
  ui->SetActive(isWorn);
  SetShown(empty, !isWorn);
}

void UIPlayerTitle::ChangeTitle() {
  const auto& own = ClientData::instance().myProfile;
  if (!own || (!UID.empty() && UID != own->UID)) return;
  TitlePorts::Current().chooseTitle([self = Ref(this)](std::shared_ptr<Item> item) {
    if (self) ::StartRoutine(self->ChangeTitle_CB(std::move(item)));
  });
}

Routine UIPlayerTitle::ChangeTitle_CB(std::shared_ptr<Item> item) {
  // Taken before the wait, since the component may be gone when the answer comes.
  const Ref<UIPlayerTitle> self(this);
  const Answer answer = co_await ProfileEdit::Change([item](UserInfo& copy) {
    copy.titleID = item ? item->id : kNoTitle;
    return true;
  });
  if (answer && self) RefreshUI();
}
