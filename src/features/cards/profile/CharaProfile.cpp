/*
 * Runs the profile screen from opening to closing. `InitialData` stores what the opener wants and
 * must come before `Open`, which draws an active screen at once and otherwise activates it,
 * leaving the drawing to `afterFrame`. `Show` finds the card anew, stores it in `view` and lets
 * the pages draw from that. Paging and tab changes come back through `TurnTo` and `SwitchTo`, and
 * `Close` tells the opener last.
 */
#include "features/cards/profile/CharaProfile.h"

#include <algorithm>
#include <tuple>

#include "core/settings/ConfigStringData.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Optional.h"
#include "features/cards/collection/UICardLibrary.h"
#include "features/cards/profile/ProfilePage.h"
#include "lobby/LobbyMode.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/cards/CharEventData.h"
#include "masterdata/lobby/NextData.h"
#include "model/ClientData.h"
#include "model/HintManager.h"
#include "ui/display/audio/CVManager.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/framework/Ports.h"

REGISTER_COMPONENT(CharaProfile);
REGISTER_COMPONENT(ProfilePage);

namespace {
CharaProfile* ProfileOf(LobbyScreen screen) {
  return LobbyMode::IsInLobby() ? LobbyMode::instance->Screens().GetScreen<CharaProfile>(screen)
                                : nullptr;
}

std::string KeyOf(const char* pattern, int cardID) {
  return Format(ConfigStringData::GetInstance().GetConfig(pattern), cardID);
}

// One without a rule is unlocked.
bool IsUnlocked(int baseCharID) {
  const std::string key = KeyOf("z_next_get_base_character_key", baseCharID);
  std::string hint;
  // Every rule with this key has to be met; a single locked one is enough to fail. The hint is not
  // used here.
  return std::ranges::none_of(*NextData::GetInstance().GetDataInfos(), [&](const auto& rule) {
    return rule.systemKey == key && !rule.IsUnLock(hint);
  });
}

const FillPort<UIPorts> filled([](UIPorts& ports) {
  ports.openOthersCard = [](const std::string& assetID, const std::vector<std::string>& assetIDs,
                            UIPorts::Action closed) -> Object* {
    CharaProfile* profile = CharaProfile::GetCharaProfileUI();
    if (!profile) return nullptr;
    profile->InitialData({.assetID = assetID,
                          .assetidList = assetIDs,
                          .isOtherPlayerData = true,
                          .closeCB = std::move(closed)});
    // An active profile draws inside this call and closes again if the card is not found, so a
    // returned object is not necessarily on screen.
    profile->Open();
    return &profile->GetObject();
  };
});
}  // namespace

// ---- A page

CharaProfile& ProfilePage::Profile() const {
  return *Ref(GetObject().GetInParents<CharaProfile>());
}
const CardView& ProfilePage::View() const { return Profile().View(); }
void ProfilePage::Open() { Profile().SwitchTo(*this); }

void ProfilePage::SetOpen(bool isOpen) {
  // Asked before the content is hidden, because `IsOpen` reads its state. On a change from tab A
  // to B only A hears `Left`, not a closed C; a page without a tab hears it at each call with
  // false.
  if (!isOpen && (IsOpen() || !HasTab())) Left();
  SetShown(content, isOpen);
  SetShown(tabMark, isOpen);
}

// ---- Opening and closing

CharaProfile* CharaProfile::GetCharaProfileUI() { return ProfileOf(LobbyScreen::CharaProfile); }
CharaProfile* CharaProfile::GetBaseCharaProfileUI() {
  return ProfileOf(LobbyScreen::BaseCharaProfile);
}
CharaProfile* CharaProfile::GetMemoryCardProfileUI() {
  return ProfileOf(LobbyScreen::MemoryCardProfile);
}
CharaProfile* CharaProfile::GetProfileUI(CardType kind) {
  return kind == CardType::MemoryCard ? GetMemoryCardProfileUI() : GetCharaProfileUI();
}
CharaProfile* CharaProfile::GetCharaEquipmentUI() { return ProfileOf(LobbyScreen::CharaEquipment); }

void CharaProfile::InitialData(Opening opening) {
  opening_ = std::move(opening);
  closeCB = opening_.closeCB;
  const ClientData& account = ClientData::instance();
  // Kept so that `OnFocus` can put these lists back after another screen has replaced them.
  owners_ = {account.targetTempPlayerCards, account.targetTempAsset};
  ForgetCard();
}

// Above it the player may have looked at somebody else's.
void CharaProfile::OnFocus() {
  if (!opening_.isOtherPlayerData) return;
  ClientData& account = ClientData::instance();
  std::tie(account.targetTempPlayerCards, account.targetTempAsset) = owners_;
}

void CharaProfile::ForgetCard() {
  for (const auto& page : Pages()) page->Forget();
}

void CharaProfile::Open() { IsActive() ? Show() : SetActive(true); }

void CharaProfile::enabled() {
  UIViewFlow::enabled();
  if (playSFXOnEnable) SystemSFX::GetInstance().Play(SystemSFX::ClipName::click);
  if (!isIgnoreManagement && LobbyMode::IsInLobby()) {
    const Ref<Object>& hall = LobbyMode::instance->lobbyTopUI;
    // Has to be read before the lobby is switched off on the next line, or it would not tell
    // whether this screen hid it.
    hasHiddenLobby_ = hall && hall->IsActiveSelf();
    SwitchLobby(false);
  }
  // The pages below are not shown yet at this moment.
  needsDrawing_ = true;
}

void CharaProfile::afterFrame() {
  // `Show` clears the flag, so a direct call before this point also saves the second drawing.
  if (needsDrawing_) Show();
}

void CharaProfile::SwitchLobby(bool isShown) const {
  LobbyMode::instance->SwitchLobbyUI(isShown);
  UIPorts::Current().showCardArtwork(isShown);
}

void CharaProfile::Close() {
  // Comes first so that the open page gets its `Left` while the screen still stands.
  for (const auto& page : Pages()) page->SetOpen(false);
  forceShowAbility = true;
  CVManager::GetManager().Stop();
  // The opener's actions come when the screen has gone, and stay for ReOpen.
  const Action closed = std::exchange(closeCB, {});
  // A copy, since `closed` may open the profile again with another card; the second action still
  // hears the id that this closing ended with.
  const Opening opening = opening_;
  UIViewFlow::Close();
  closeCB = closed;
  // The lobby returns if this screen hid it, or if `GetTop` finds nothing. A screen opened over
  // another one leaves it hidden.
  if (!isIgnoreManagement && LobbyMode::IsInLobby() && (hasHiddenLobby_ || !GetTop())) {
    SwitchLobby(true);
  }
  if (closed) closed();
  if (opening.closeCBWithAssetID) opening.closeCBWithAssetID(opening.assetID);
}

void CharaProfile::RefreshByCharacterID(int baseCharID) {
  Opening opening;
  for (const int id : CharBaseData::GetInstance().baseCharIDList()) {
    const CardView hers = CardView::Mine(id);
    // The heroine asked for passes the same tests as the others. With ids 1, 2 and 3 and no card
    // for 2, the list holds 1 and 3.
    if (!hers || !IsUnlocked(id)) continue;
    opening.assetidList.push_back(hers.card->assetID);
    if (id == baseCharID) opening.assetID = hers.card->assetID;
  }
  // `InitialData` replaces `closeCB`, so a screen that is already open has to carry its opener's
  // action over.
  if (IsActive()) opening.closeCB = closeCB;
  InitialData(std::move(opening));
  Open();
}

// ---- Drawing

const std::vector<Ref<ProfilePage>>& CharaProfile::Pages() {
  // Searched once and then kept, so pages added to the layout later are not noticed.
  if (pages_.empty()) {
    for (ProfilePage* page : GetObject().GetAllInChildren<ProfilePage>(true)) {
      pages_.emplace_back(page);
    }
  }
  return pages_;
}

CardView CharaProfile::PresetCard() {
  return opening_.isOtherPlayerData ? CardView::Others(opening_.assetID)
                                    : CardView::Mine(opening_.assetID);
}

void CharaProfile::Show() {
  needsDrawing_ = false;
  // A page that waits for an answer goes on with the card that it had, also when she has gone.
  CardView found = PresetCard();
  if (!found) return Close();
  view = std::move(found);
  // True once after each closing, so later redraws keep the tab that is open. The first page with
  // a tab is chosen, and the tabs are set before the drawing below, which asks `IsOpen`.
  if (std::exchange(forceShowAbility, false)) {
    const auto first = std::ranges::find_if(Pages(), [](auto& page) { return page->HasTab(); });
    for (const auto& page : Pages()) page->SetOpen(first != Pages().end() && page == *first);
  }
  for (const auto& page : Pages()) {
    page->Show();
    if (page->IsOpen()) page->ShowContent();
  }
  // Asked by record id, so the notice also goes when the card shown is another player's and this
  // player has the same one.
  if (!isEnemy && CardView::Mine(view.card->id)) {
    HintManager::RemoveNotifyHint(KeyOf("z_notify_get_base_character_key", view.card->id));
  }
}

void CharaProfile::RefreshUI() {
  if (IsActive()) Show();
}

CharaProfile::Action CharaProfile::Refresher() {
  return [self = Ref(this)] {
    if (self) self->RefreshUI();
  };
}

void CharaProfile::SwitchTo(ProfilePage& chosen) {
  // Otherwise a drawing still to come would go back to the first tab. That drawing also fills the
  // chosen page, which is why the content is drawn here only when none is pending.
  forceShowAbility = false;
  for (const auto& page : Pages()) page->SetOpen(page.Get() == &chosen);
  if (view && !needsDrawing_) chosen.ShowContent();
}

CharaProfile::Stories CharaProfile::GetStories() const {
  return {CharEventData::GetInstance().GetDataInfos(view.card->id), view.card, !view.IsOwn()};
}

// ---- Paging

void CharaProfile::Page(int step) {
  const std::vector<std::string>& list = opening_.assetidList;
  if (list.empty()) return;
  const auto size = std::ssize(list);
  const auto at = std::ranges::find(list, opening_.assetID) - list.begin();
  // A card outside the list starts just before the first for a forward step, and at the first for
  // a backward one, so it leads to the first or the last card.
  const auto from = at < size ? at : step > 0 ? -1 : 0;
  // Adding the size keeps the sum from going negative. With four cards, forward from 3 gives (3 +
  // 1 + 4) % 4 = 0, and back from 0 gives (0 - 1 + 4) % 4 = 3.
  TurnTo(list[static_cast<size_t>((from + step + size) % size)]);
}

void CharaProfile::TurnTo(std::string assetID) {
  opening_.assetID = std::move(assetID);
  // The pages drop what they hold of the old card before the new one is drawn. While hidden, only
  // the id changes and the next opening draws it.
  ForgetCard();
  RefreshUI();
  if (view && libraryPanelCache && libraryPanelCache->IsActive()) {
    libraryPanelCache->GetComponent<ISpecifyCharacter>()->SpecifyCharacterID(
        view.cardInfo->originIDBind);
  }
}

void CharaProfile::OpenLibrary_Specific() {
  auto* panel = UICardLibraryPanel::GetLibrarySpecificUI();
  if (!panel) return;
  // Remembered so that `TurnTo` can move the panel along and `CloseLibrary_Specific` can close it.
  libraryPanelCache = panel;
  panel->SpecifyCharacterID(view.cardInfo->originIDBind);
}

void CharaProfile::CloseLibrary_Specific() {
  if (libraryPanelCache) libraryPanelCache->Close();
}
