/*
 * Takes the guild screen from a chosen tab to a filled page. enabled() hides the pages and starts
 * ClickUITabCB at once; each later tab change starts it again. That routine awaits the reply and
 * hands it to GetMyKnightInfoCB, which closes the screen, leaves it alone, or has SwitchUI pick
 * the page to fill. Pages are matched to tabs through configured keys, so SwitchUI finds a page
 * only where the configured key equals uiTab->activeTab.
 */
#include "features/social/guild/UIKnightInfo.h"

#include <utility>

#include "core/settings/ConfigStringData.h"
#include "engine/widgets/Optional.h"
#include "features/gacha_shop/points/UIRecoverPointButton.h"
#include "features/social/guild/GuildAPI.h"
#include "features/social/guild/GuildRules.h"
#include "lobby/buttons/OpenLobbyUIButton.h"
#include "ui/framework/tabs/UITab.h"

REGISTER_COMPONENT(UIKnightInfo);

namespace {
using enum KnightInfoPageType;

constexpr FailureCaptions kCandidates{"2_lobby_knight_GetKnightApplyAndInvitationOfPlayers",
                                      "2_lobby_knight_GetKnightApplyAndInvitationOfPlayersFailed"};
constexpr FailureCaptions kLog{"2_lobby_knight_GetActionLogOfKnight",
                               "2_lobby_knight_GetActionLogOfKnightFailed"};

std::string Configured(const char* key) { return ConfigStringData::GetInstance().GetConfig(key); }
}  // namespace

UIKnightInfo& KnightPage::Screen() const { return *GetObject().GetInParents<UIKnightInfo>(); }

std::string UIKnightInfo::GetUITabType(KnightInfoPageType type) {
  // Indexed by the enum's value, so the names must keep its order: applies is 2 and gives
  // "tab_knight_applies".
  constexpr const char* kNames[] = {"info", "members", "applies", "manage", "donate"};
  return std::string("tab_knight_") + kNames[static_cast<int>(type)];
}

bool UIKnightInfo::IsOn(KnightInfoPageType type) const {
  return uiTab->activeTab == GetUITabType(type);
}

void UIKnightInfo::enabled() {
  UIViewFlow::enabled();
  if (!uiTab) return Close();
  // What they show may be another guild's.
  for (const auto& page : {ui_info, ui_members, ui_applies, ui_manage}) SetShown(page, false);
  SetShown(crest, false);
  uiTab->Initialize("KnightInfo", [this] { StartRoutine(ClickUITabCB()); });
  StartRoutine(ClickUITabCB());
}

void UIKnightInfo::Close() {
  // Makes the next ClickUITabCB fetch the guild again, even on the members tab.
  isReopen = true;
  if (uiTab) {
    uiTab->activeTab = Configured("2_lobby_knight_info");
    uiTab->RefreshTabSelection();
  }
  UIViewFlow::Close();
}

Routine UIKnightInfo::ClickUITabCB() {
  Answer answer;
  // Reads and clears the flag before any wait. The members tab then sends no request while the
  // flag was already clear, and is drawn from the account.
  const bool isFetched = !std::exchange(isReopen, false);
  if (IsOn(applies)) {
    answer = co_await Ask(kCandidates, ServerAPI::GetKnightApplyAndInvitationOfPlayers);
  } else if (IsOn(manage)) {
    answer = co_await Ask(kLog, ServerAPI::GetActionLogOfKnight);
  } else if (!IsOn(members) || !isFetched) {
    answer = co_await Ask(kGuildCaptions, ServerAPI::GetMyKnightInfo);
  }
  GetMyKnightInfoCB(answer, kListToStart);
}

void UIKnightInfo::GetMyKnightInfoCB(const Answer& answer, ListPlace place) {
  // A dropped answer gets past this line; Accepts then turns it away, closing only if it is also
  // lost.
  if (!answer && !answer.isDropped) return Close();
  if (!Accepts(answer)) return;
  RefreshContributions();
  if (KnightPage* page = SwitchUI()) page->Fill(place);
}

bool UIKnightInfo::Accepts(const Answer& answer) {
  if (answer.isLost) Close();
  if (!answer) return false;
  // An empty guild ID after a good answer means the player has no guild, so this screen makes way
  // for the other one.
  if (!GuildRules::GuildID().empty()) return true;
  Close();
  OpenLobbyUIButton::OpenKnightUI();
  return false;
}

void UIKnightInfo::RefreshContributions() {
  if (uii_contributeInfo) uii_contributeInfo->UpdateUI();
}

KnightPage* UIKnightInfo::SwitchUI() {
  const std::pair<const char*, Ref<KnightPage>> pages[] = {
      {"2_lobby_knight_info", ui_info},
      {"2_lobby_knight_list_members", ui_members},
      {"2_lobby_knight_list_applies", ui_applies},
      {"2_lobby_knight_list_manage", ui_manage}};
  KnightPage* shown = nullptr;
  for (const auto& [key, page] : pages) {
    // A missing page ends the switch here, before the later pages and the crest are touched.
    if (!page) return nullptr;
    page->SetActive(Configured(key) == uiTab->activeTab);
    if (page->IsActive()) shown = page.Get();
  }
  SetShown(crest, IsOn(info) || IsOn(members));
  return shown;
}
