/*
 * Picks the card that stands in the lobby, shows it, lets her speak and dresses the background.
 * Every change of card goes through RefreshLobbyCard, which moves the static index, shows the card
 * as a standing picture or as opened artwork, and then sets the paging buttons from the new
 * status. Her voice follows the picture: CV binds the speech widgets to what is shown now, so it
 * has to come after the refresh. A new choice of cards is written to the local profile, sent to
 * the server, and leads back into the lobby's return path.
 */
#include "lobby/LobbyDisplay.h"

#include <algorithm>

#include "core/files/FileManager.h"
#include "core/scenes/CoRoutineHub.h"
#include "core/scenes/EventNote.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/settings/ProjectConfig.h"
#include "engine/objects/Object.h"
#include "engine/values/Random.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "lobby/LobbyMode.h"
#include "lobby/MainInfo.h"
#include "lobby/ProfileRequest.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/display/audio/Radio.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/screens/UIViewAnimate.h"
#include "ui/framework/widgets/MobileScreenOrientation.h"

REGISTER_COMPONENT(LobbyDisplay);

namespace {

// kKeep is none of the four values that NextIndex handles, so it falls through to the branch that
// returns the index unchanged.
constexpr int kAny = 0, kPrevious = 1, kNext = 2, kFirst = 3, kKeep = -1;

// With the setting at 1 the cards form a ring; otherwise paging stops at both ends.
bool Wraps() { return ConfigIntData::GetInstance().GetConfig("menu_charaDisplay_changeType") == 1; }

}  // namespace

// ---- The card

int LobbyDisplay::NextIndex(int index, int type, int size) {
  // Checked before the type: the index outlives the list it was made for, so a shorter list or an
  // empty one starts again at 0.
  if (index < 0 || index >= size) return 0;
  if (type == kAny) return Random::Shared().Range(0, size);
  if (type == kFirst) return 0;
  if (type != kPrevious && type != kNext) return index;
  const int moved = index + (type == kNext ? 1 : -1);
  // With 3 cards, next from 2 gives 3, which wraps to 0 or is clamped to 2. Previous from 0 gives
  // -1; adding the size first makes it 2 instead of a negative remainder.
  return Wraps() ? (moved + size) % size : std::clamp(moved, 0, size - 1);
}

int LobbyDisplay::StatusOf(int index, int size) {
  // The single card comes first, because it would otherwise count as the first card, or in a ring
  // as one with neighbours, and get a button that leads nowhere.
  if (size == 1) return 3;
  if (Wraps()) return 1;
  if (index == 0) return 0;
  return index == size - 1 ? 2 : 1;
}

std::vector<std::shared_ptr<Card>> LobbyDisplay::Cards() {
  // Without a profile the list is empty, which callers treat as nothing to show. Otherwise the
  // nulls are erased from a copy, and the profile keeps its own list.
  const auto& profile = ClientData::instance().myProfile;
  if (!profile) return {};
  auto cards = profile->GetLobbyDisplayCards();
  // A card may have gone since it was chosen.
  std::erase(cards, nullptr);
  return cards;
}

void LobbyDisplay::RefreshLobbyCard(int type) {
  // Rewound before the card is exchanged and started again only after it, even when there are no
  // cards.
  if (CGRenderView) CGRenderView->ResetToBeginning();
  const auto cards = Cards();
  if (!cards.empty()) {
    const int size = static_cast<int>(cards.size());
    // Without cards this is skipped, and index and status keep their last values.
    CardDisplayIndex = NextIndex(CardDisplayIndex, type, size);
    indexStatus = StatusOf(CardDisplayIndex, size);
    const Card& card = *cards[static_cast<size_t>(CardDisplayIndex)];
    if (lobbyCard) {
      CoRoutineHub::GetInstance().StartRoutine(
          lobbyCard->Setup_big(card.GetSkinInfo(), nullptr, true, {}, 0));
    } else {
      ShowCardArt(CharacterCardCG::SubjectOf(card.GetSkinInfo(), &card));
    }
  }
  if (CGRenderView) CGRenderView->ResetAnimate();
  CheckCVBtnStatus();
}

void LobbyDisplay::enabled() {
  // The handler is bound to this object, so disabled() has to remove the same one that is
  // registered here.
  EventNote::EventNote::RegisterEvent(EventNote::EventName::AccountFetched,
                                      EventNote::Handler<&LobbyDisplay::AccountFetched>(this));
}

void LobbyDisplay::disabled() {
  EventNote::EventNote::RemoveEvent(EventNote::EventName::AccountFetched,
                                    EventNote::Handler<&LobbyDisplay::AccountFetched>(this));
}

// She may wear something else.
void LobbyDisplay::AccountFetched(const EventNote::IEventData*) {
  const auto cards = Cards();
  // An index beyond the list leaves `look` null, so nothing changes until the next refresh, which
  // falls back to the first card.
  const auto place = static_cast<size_t>(CardDisplayIndex);
  const auto look = place < cards.size() ? cards[place]->GetSkinInfo() : nullptr;
  // Only opened artwork has an ID to compare. A refresh is made just for a different look, so that
  // an ordinary fetch does not restart the animation.
  if (look && lobbyCardID != 0 && look->id != lobbyCardID) RefreshLobbyCard(kKeep);
}

void LobbyDisplay::ShowCardArt(const CharacterCardCG::Subject& subject) {
  CharacterCardCG::Open(subject, CGRoot.Get());
  if (subject.info) lobbyCardID = subject.info->id;
  // Asked for after Open, so that the gyro tilts the artwork just opened and not the one before.
  CharacterCardCG* viewer = CharacterCardCG::GetActive();
  if (!gyro || !viewer) return;
  gyro->target = viewer->GetObject();
  gyro->SetEnabled(true);
}

bool LobbyDisplay::KeepsCard() {
  return ConfigIntData::GetInstance().GetConfig("menu_charaDisplay_Type") == 1;
}

void LobbyDisplay::InitializeLobbyChar() { RefreshLobbyCard(KeepsCard() ? kKeep : kAny); }

void LobbyDisplay::SetLobbySpineActive(bool active) {
  if (!lobbyCard) return;
  lobbyCard->SetActive(active);
  // Hiding her means that something else covers the lobby, so the next return sets up the team
  // anew.
  if (!active && LobbyMode::instance) LobbyMode::instance->SetRefreshTeaammate();
}

void LobbyDisplay::ChangeLobbyDisplay() {
  ClientData& account = ClientData::instance();
  Object* selector = LobbyMode::instance->Screens().OpenScreen(LobbyScreen::CardSelector, false);
  if (!selector || !account.myProfile) return;
  FeaturePorts::Current().chooseCards(
      *selector, {.cards = account.GetAssetIDs(ClientData::Type::CARD),
                  .chosen = account.myProfile->GetLobbyDisplayAssetIDs(),
                  .limit = ConfigIntData::GetInstance().GetConfig("2_lobbyDisplaySize"),
                  .hintKey = "2_lobby_change_display",
                  .confirm = [self = Ref(this)](const std::vector<std::string>& chosen) {
                    self->ChangeLobbyDisplayCB(chosen);
                  }});
}

namespace {
// The choice holds on this device even when the server does not take it.
Routine SendDisplay(std::vector<std::string> assetIDs) {
  // The list is captured by value, since the same change is applied here at once and handed to the
  // request as well.
  const auto choose = [assetIDs](UserInfo& profile) { profile.SetLobbyDisplay(assetIDs); };
  choose(*ClientData::instance().myProfile);
  const ProfileRequest request{.change = choose, .captions = ProfileRequest::kChangeCaptions};
  // A failed request ends here: the local choice stays, but the lobby is not returned to.
  if (!co_await request.Send()) co_return;
  // Set before the return, which reads and clears this mark.
  LobbyMode::instance->SetRefreshTeaammate();
  LobbyMode::instance->BackToLobbysCallback(LobbyDisplay::KeepsCard() ? kFirst : kAny);
}
}  // namespace

void LobbyDisplay::ChangeLobbyDisplayCB(const std::vector<std::string>& assetIDs) {
  ::StartRoutine(SendDisplay(assetIDs));
}

// ---- Her voice

bool LobbyDisplay::autoPlayCV() {
  return ConfigIntData::GetInstance().GetConfig("2_lobby_autoPlayCV") == 1;
}

CVManager::Type LobbyDisplay::playCVType() {
  const int type = ConfigIntData::GetInstance().GetConfig("2_lobby_playCVType");
  // A negative setting stands for type 1; other values are passed on unchecked.
  return static_cast<CVManager::Type>(type < 0 ? 1 : type);
}

void LobbyDisplay::SetupCVPopUpTarget() {
  const CharacterCardCG* viewer = CharacterCardCG::GetActive();
  // A standing picture stays the same object, so it is bound once. Artwork is bound at each call,
  // because every refresh opens it anew; without a viewer the old target remains.
  if (lobbyCard ? static_cast<bool>(CVTarget_) : !viewer) return;
  CVTarget_ = lobbyCard ? lobbyCard : viewer->myUnitSprite;
  // The target is already kept here, so she can speak even where the layout has no speech widget.
  if (!CVTarget_ || !CVWidget) return;
  CVTarget_->CVPopUpWidget = CVWidget;
  if (CVNameLabel) CVTarget_->CVPopUpName = CVNameLabel;
  if (CVMessageLabel) CVTarget_->CVPopUpMessage = CVMessageLabel;
}

void LobbyDisplay::CV() {
  // During the tutorials she is not in the hall yet.
  if (CVTrigger && !CVTrigger->IsActiveSelf()) return;
  SetupCVPopUpTarget();
  if (CVTarget_) CVTarget_->CV_TriggerSpeak(playCVType());
}

void LobbyDisplay::CV_next() {
  // The card changes first, so that CV binds to the new one. At the end of a list that does not
  // wrap, the same card is set up and speaks again.
  RefreshLobbyCard(kNext);
  CV();
}

void LobbyDisplay::CV_prev() {
  RefreshLobbyCard(kPrevious);
  CV();
}

void LobbyDisplay::ForceStopCV() {
  // There is no target until CV has run once, and then there is nothing to stop.
  if (CVTarget_) CVTarget_->CV_Close(true);
}

void LobbyDisplay::CheckCVBtnStatus() {
  // Status 0 leaves only next, 1 both, 2 only previous, and 3 neither.
  SetShown(changeCV_prev, indexStatus == 1 || indexStatus == 2);
  SetShown(changeCV_next, indexStatus == 0 || indexStatus == 1);
}

// ---- Around her

void LobbyDisplay::UpdateBG() {
  auto& config = ConfigStringData::GetInstance();
  // Remains in use when the tutorial is over and the configured list is empty.
  std::string path = "bg/bg_017";
  if (!ClientData::instance().HasFlag(ProjectConfig::TUTORIAL_FLAG_END)) {
    path = config.GetConfig(MainInfo::IsCleared(9) ? "2_lobby_bg_atTutorial_6"
                                                   : "2_lobby_bg_atTutorial_3");
  } else if (auto list = config.GetList<std::string>("2_lobby_bgChnageList"); !list.empty()) {
    path = list[static_cast<size_t>(Random::Shared().Range(0, static_cast<int>(list.size())))];
  }
  for (const Ref<Picture>& layer : BG) {
    if (!layer) continue;
    // The path is chosen once before the loop, so all layers belong to one place. A layer named
    // "far" would load "bg/bg_017-far"; where no texture is found, the layer keeps its present
    // one.
    auto texture = FileManager::LoadBG(path + "-" + layer->GetObject().Name());
    if (texture) layer->SetTexture(std::move(texture));
  }
}

void LobbyDisplay::ReplayBGM() {
  if (Radio* radio = Radio::Instance()) radio->Play(-1);
}
