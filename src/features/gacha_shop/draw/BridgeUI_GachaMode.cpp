/*
 * Opens the draw's scene over the lobby and puts the lobby back afterwards. FirstSetting clears
 * the screens and the artwork; PrepareState asks for the list, starts the load and waits until
 * both the fade-out and the loading are marked as finished. A failed list or load goes to GiveUp,
 * which shows the failure and closes. PrepareState and Close both raise turn_, by which a waiting
 * opening notices that another step has overtaken it.
 */
#include "features/gacha_shop/draw/BridgeUI_GachaMode.h"

#include <utility>

#include "core/scenes/CoRoutineHub.h"
#include "features/gacha_shop/draw/GachaAPI.h"
#include "features/gacha_shop/draw/GachaMode.h"
#include "lobby/AfterRefresh.h"
#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyScenes.h"
#include "masterdata/cards/CardData.h"
#include "ui/framework/screens/Ask.h"

REGISTER_COMPONENT(BridgeUI_GachaMode);

namespace {
constexpr FailureCaptions kList{"3_gacha_getList", "3_gacha_getListFailed"};
constexpr auto kScene = MySceneManager::Type::GACHA;

void ShowLobbysInterface(const LobbyMode& lobby, bool shown) {
  for (const Ref<Object>& part : {lobby.CanVisibleUIRoot, lobby.visibleBtnRoot}) {
    if (part) part->SetActive(shown);
  }
}
}  // namespace

int BridgeUI_GachaMode::cacheLobbysCardCGID() const {
  return lobbysCard_ && lobbysCard_->info ? lobbysCard_->info->id : 0;
}

void BridgeUI_GachaMode::PresetSelect(int gachaID) { GachaMode::preSelectGachaID = gachaID; }

void BridgeUI_GachaMode::FirstSetting(bool activeWhenFinished) {
  flag_callAPIFinished = false;
  // The scene lies below all screens, also below the one whose command leads here.
  CloseAllUI();
  const LobbyMode& lobby = *LobbyMode::instance;
  ShowLobbysInterface(lobby, false);
  const CharacterCardCG* viewer = CharacterCardCG::GetActive();
  // Noted before CloseActive below, while there is still a viewer to ask. A card already held is
  // kept, so opening again without a Close between does not replace it.
  if (lobby.Display().lobbyCardID != 0 && !lobbysCard_ && viewer) lobbysCard_ = viewer->Shown();
  CharacterCardCG::CloseActive();
  UIViewFlow::FirstSetting(activeWhenFinished);
}

Routine BridgeUI_GachaMode::PrepareState() {
  const Ref self(this);
  // The reference is tested first, since the bridge may be gone after a wait. An opening that
  // holds turn 4 ends at its next check once Close has raised turn_ to 5.
  const auto isOvertaken = [self, turn = ++turn_] { return !self || self->turn_ != turn; };
  const Answer answer = co_await Ask({.captions = kList, .followsUp = true, .showsFailure = false},
                                     ServerAPI::GetGachaList, std::vector<int>());
  if (isOvertaken()) co_return;
  if (answer) {
    LoadScene();
  } else {
    CoRoutineHub::GetInstance().StartRoutine(GiveUp(self, answer));
  }
  co_await Until([&] { return isOvertaken() || CheckAllFinished(); });
  if (isOvertaken()) co_return;
  co_await UIViewFlow::PrepareState();
  ResetAnimate();
  if (gachaPanel) gachaPanel->SetActive(true);
}

void BridgeUI_GachaMode::LoadScene() {
  const Ref self(this);
  LobbyMode::instance->Scenes().LoadSceneIntoLobby(
      kScene, false, [self] { self->flag_callAPIFinished = true; },
      [self] { CoRoutineHub::GetInstance().StartRoutine(GiveUp(self, {.errorCode = -1})); });
}

Routine BridgeUI_GachaMode::GiveUp(Ref<BridgeUI_GachaMode> self, Outcome outcome) {
  // Lets the wait in PrepareState end, as after a failure no scene will report that it is loaded.
  self->flag_callAPIFinished = true;
  co_await ShowFailure(kList, std::move(outcome));
  // Tested again because the bridge may have gone while the failure was shown.
  if (self) self->Close();
  if (LobbyMode::instance) LobbyMode::instance->Blocker().FadeToClear(0);
}

void BridgeUI_GachaMode::Close() {
  ++turn_;
  UIViewFlow::Close();
  if (gachaPanel) gachaPanel->SetActive(false);
  const Ref<LobbyMode> lobby = LobbyMode::instance;
  if (!lobby) return;
  lobby->Scenes().ReleaseScene(kScene, false);
  ShowLobbysInterface(*lobby, true);
  // Taking the card out leaves lobbysCard_ empty, so the next opening can note a new one.
  if (const auto card = std::exchange(lobbysCard_, {})) lobby->Display().ShowCardArt(*card);
  lobby->Refresh().MustTriggerAfterEveryGetUserData();
}

void BridgeUI_GachaMode::enabled() {
  // The mark holds for one showing. This path skips the resets below, which are for a normal
  // opening.
  if (std::exchange(isCloseByGachaAnimate, false)) return ResetAnimate();
  ResetToBeginning();
  if (gachaPanel) gachaPanel->ResetToBeginning();
}
