/*
 * Shows the player's banners as a carousel, keeps one of them chosen, and takes a draw from the
 * question over the server's answer to the show, the results and the messages. ShowBanners
 * rebuilds the list from the client's data, and Select passes the chosen banner on to cells, dots,
 * details and the extra screen. Sliding is a separate step that relies on the choice being made
 * first. The lock taken by Draw refuses picks, moves, further draws and the way back until the
 * draw is over. Being disabled resets the choice and the lock, so the next opening starts afresh.
 */
#include "features/gacha_shop/draw/GachaMode.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "core/Port.h"
#include "core/scenes/MySceneManager.h"
#include "core/scenes/TrackLogController.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/tweens/Tweener.h"
#include "engine/widgets/CenterOnChild.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Sprite.h"
#include "features/gacha_shop/draw/BridgeUI_GachaMode.h"
#include "features/gacha_shop/draw/GachaAPI.h"
#include "features/gacha_shop/draw/GachaDetails.h"
#include "features/gacha_shop/draw/GachaPresentation.h"
#include "features/gacha_shop/draw/UIGacha.h"
#include "features/gacha_shop/draw/UIGachaInfoPanel.h"
#include "features/gacha_shop/draw/UIGachaLogPanel.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyPanels.h"
#include "lobby/LobbyRewards.h"
#include "lobby/ScreenName.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "lobby/commands/Link.h"
#include "model/ClientData.h"
#include "net/UserDataResponse.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/display/character/NavigatorController.h"
#include "ui/framework/Ports.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"

REGISTER_COMPONENT(GachaMode);

namespace {
constexpr FailureCaptions kDraw{"3_gacha_goGacha", "3_gacha_goGachaFailed"};
constexpr int kFirstGacha = 1;
constexpr float kBonusDelay = 0.3f;

const FillPort<UIPorts> filled([](UIPorts& ports) { ports.isGachaOpen = GachaMode::IsOpen; });

LobbyMode& Lobby() { return *LobbyMode::instance; }

void PlayMusic() { MusicManager::play(ProjectConfig::MUSIC_GACHA, 1, 1); }

void Play(Tweener& fade) {
  fade.SetActive(true);
  fade.ResetToBeginning();
  fade.PlayForward();
}
}  // namespace

// The instance is kept after the scene is disabled, so a set pointer alone does not mean that the
// scene is open.
bool GachaMode::IsOpen() { return ins && ins->IsEnabled() && ins->IsActive(); }

// ---- Coming and going

void GachaMode::created() {
  BridgeUI_GachaMode::gachaPanel = uiViewAnimate;
  uiViewAnimate->SetActive(false);
  // Coming to rest on a cell chooses its banner. SelectGacha ignores this while the scene is
  // locked or if that banner is already the chosen one.
  centerController->onCenter = [this](Object& cell) { SelectGacha(cell.Get<UIGacha>()->id); };
  FadeOutGO->onFinished.Add([] { MySceneManager::SwitchScene(MySceneManager::Type::LOBBY); });
}

// Finds the neighbouring screens before the routine starts, because ShowBanners already refreshes
// the extra screen. Either of the two may be null and is tested wherever it is used directly.
void GachaMode::enabled() {
  ins = this;
  PlayMusic();
  details->Clear();
  const ScreenName bridge = ScreenName::ByKey("2_lobby_gacha");
  Object* entry = Lobby().Screens().GetUI(bridge.bundle, bridge.asset);
  bridgeUI_GachaMode = entry ? entry->Get<BridgeUI_GachaMode>() : nullptr;
  extraUI = Lobby().Screens().OpenUIByConfig<GachaExtraUI>("2_lobby_gachaExtra", false);
  FadeInGO->SetActive(true);
  FadeInGO->ResetToBeginning();
  // Holds the cover at its beginning until Enter plays it, so the scene is not seen while it is
  // being filled.
  FadeInGO->SetEnabled(false);
  StartRoutine(Enter());
}

// The tutorial comes after the unlocking, since LockSelectGacha(false) would give back the drag
// that the tutorial takes away. The cover lifts last, once the painter is done.
Routine GachaMode::Enter() {
  // Its parts are shown after it.
  co_await NextFrame();
  uiroot->SetActive(true);
  blockerObj->SetActive(false);
  LockSelectGacha(false);
  ShowBanners();
  StartTutorial();
  co_await Painter::Completion();
  FadeInGO->PlayForward();
}

void GachaMode::disabled() {
  // Without a choice the next ShowBanners counts as the first, and jumps to its banner instead of
  // sliding there.
  selectInfo = nullptr;
  isLockGacha = false;
  uiroot_activeCount = 0;
  preSelectGachaID = -1;
  slide_.Cancel();
  if (extraUI) extraUI->Close();
  if (bridgeUI_GachaMode) bridgeUI_GachaMode->isCloseByGachaAnimate = false;
}

void GachaMode::GoBack() {
  if (!isLockGacha) Lobby().ReturnToLobby();
}

void GachaMode::LeaveGacha() {
  // A fade already under way means the scene is being left, so a second call neither repeats the
  // sound nor restarts the fade.
  if (FadeOutGO->IsActive()) return;
  LockSelectGacha(true);
  SystemSFX::GetInstance().Play("fx_step");
  Play(*FadeOutGO);
}

// Showing takes effect at once, while hiding does so only when the count is down to zero or less.
// From 0, a hiding gives -1 and hides, and the next showing gives 0 and shows. After two showings
// in a row the count is 2, so the first hiding leaves 1 and changes nothing.
void GachaMode::SwitchUIRoot(bool state) {
  uiroot_activeCount += state ? 1 : -1;
  if (!state && uiroot_activeCount > 0) return;
  uiroot->SetActive(state);
  SetShown(extraUI, state);
}

void GachaMode::StartTutorial() {
  const std::string flag = ProjectConfig::TUTORIAL_FLAG_GACHA;
  if (flag.empty() || ClientData::instance().HasFlag(flag)) return;
  // Only dragging is stopped here; the arrows and the draw buttons still work. The next
  // LockSelectGacha(false), such as the one that ends a draw, brings dragging back.
  LockGachaDrag(true);
  Lobby().Screens().OpenUI("lobbyui", ProjectConfig::TUTORIAL_GACHA_PREFAB, true);
}

void GachaMode::Greet() {
  if (!navigatorController->IsActive()) return;
  // One banner with an end date is enough for the voice line with parameter 1.
  const bool isAnyLimited =
      std::ranges::any_of(list, [](const auto& banner) { return banner->time().HasEndDate(); });
  navigatorController->PlayCV(isAnyLimited ? 1 : CVManager::kNoParam);
}

// ---- The carousel

void GachaMode::ShowBanners() {
  // Must be read before Select below sets the choice.
  const bool isFirstTime = !selectInfo;
  list = GachaRules::Sorted(ClientData::instance().gachaList);
  FillCarousel();
  // The wish is used up here, even when the list is empty or lacks that banner, so it cannot
  // affect a later refresh.
  const int wanted = GachaRules::IndexOf(list, std::exchange(preSelectGachaID, -1));
  if (list.empty()) {
    LogWarning("Cannot find gacha info [" + std::to_string(selectInfo ? selectInfo->id : -1) + "]");
    selectInfo = nullptr;
    lastBtn->SetActive(false);
    nextBtn->SetActive(false);
    return SetShown(extraUI, false);
  }
  // The wished banner comes first, then the one chosen before, then the first in the list. If
  // neither is found, SelectedIndex gives -1 and max turns it into 0. The list is not empty here,
  // so 0 is a valid index.
  Select(wanted >= 0 ? wanted : std::max(SelectedIndex(), 0));
  Slide(isFirstTime ? 0 : movingSpeed);
  Greet();
}

void GachaMode::FillCarousel() {
  for (const Ref<Object>& part : infoRoot) part->SetActive(!list.empty());
  scrollView->Show<UIGacha>(
      list,
      [this](UIGacha& cell, const GachaRules::Banner& banner) {
        cell.Setup(*banner, [this](int id) { SelectGacha(id); });
      },
      kListStays);
  Arrangement::RepositionPending(GetObject());
}

// The choice may still point to a banner of the previous list, so it is looked up by its id and
// step key and not by its pointer.
int GachaMode::SelectedIndex() const {
  return selectInfo ? GachaRules::IndexOf(list, selectInfo->id, selectInfo->stepKey) : -1;
}

void GachaMode::SelectGacha(int id) {
  const int index = GachaRules::IndexOf(list, id);
  if (isLockGacha || index < 0) return;
  // Stops a slide still running, which would otherwise pull the view away from what the player has
  // just picked. Unlike Move, this does not scroll the view itself.
  slide_.Cancel();
  if (index != SelectedIndex()) Select(index);
}

// The index must lie within the list, or at() throws; the callers check it beforehand.
void GachaMode::Select(int index) {
  selectInfo = list.at(static_cast<size_t>(index));
  UpdateGachaInfo();
  Play(*words);
}

void GachaMode::Move(int by) {
  const int index = SelectedIndex() + by;
  // The ends do not wrap around. With three banners, going on from index 2 gives 3 and going back
  // from 0 gives -1, and both are refused. The signed size keeps the comparison with a negative
  // index right.
  if (isLockGacha || index < 0 || index >= std::ssize(list)) return;
  Select(index);
  Slide(movingSpeed);
}

// Brings the chosen cell to the middle, so Select must have run before. The target is the index
// times the cell width, to the left: index 2 with cells 600 wide gives -1200. With zero seconds
// the view jumps there.
void GachaMode::Slide(float seconds) {
  const Ref<ScrollView> view = scrollView->ScrollView;
  const int index = SelectedIndex();
  const float to = -static_cast<float>(index) * scrollView->Grid->GetComponent<Grid>()->cellWidth;
  // Moves by what is still missing to x, so calling it for each step of the motion does not add up
  // errors.
  const auto place = [view](float x) {
    view->MoveRelative({x - view->GetObject().Position().x, 0});
  };
  // Spring and momentum left over from a drag would go on moving the view against the slide.
  view->StopSpring();
  view->SetMomentum({});
  centerController->SetCenteredObject(scrollView->GetSortObjects().at(static_cast<size_t>(index)));
  slide_.Cancel();
  if (seconds <= 0) return place(to);
  slide_ = Motion::Between<float>(view->GetObject().Position().x, to, seconds, place);
  slide_.SetEase(Ease::OutExpo).TieTo(view);
}

void GachaMode::UpdateGachaInfo() {
  for (UIGacha* cell : scrollView->Rows<UIGacha>()) cell->SetSelected(cell->id == selectInfo->id);
  // Dots are compared by pointer, which works because Select takes the choice out of this same
  // list.
  dotScrollView->Show<Sprite>(list, [this](Sprite& dot, const GachaRules::Banner& banner) {
    dot.SetSpriteName(banner == selectInfo ? "dot-on" : "dot-off");
  });
  details->Show(selectInfo);
  if (extraUI) extraUI->RefreshUI();
  // The extra screen follows the root, so a change of banner while the root is hidden does not
  // bring it up.
  SetShown(extraUI, uiroot->IsActive());
  const int index = SelectedIndex();
  lastBtn->SetActive(index >= 1);
  nextBtn->SetActive(index + 1 < std::ssize(list));
}

void GachaMode::LockSelectGacha(bool isLock) {
  isLockGacha = isLock;
  LockGachaDrag(isLock);
}

void GachaMode::LockGachaDrag(bool state) {
  centerController->SetEnabled(!state);
  scrollView->ScrollView->SetEnabled(!state);
}

// ---- A draw

void GachaMode::CheckGacha(int combo) {
  // The routine gets its own copies of banner and order, so refreshing the list meanwhile does not
  // change what is being drawn.
  if (isLockGacha || !selectInfo) return;
  StartRoutine(Draw(selectInfo, GachaRules::OrderOf(*selectInfo, combo)));
}

// Asks, draws, and repeats for a banner that can be retried. Closing the list draws again;
// accepting it, or a list that could not be shown, sets isRetryEnd, and one more request reports
// that and ends the loop. A failed request ends the loop too.
Routine GachaMode::Draw(GachaRules::Banner banner, GachaRules::Order order) {
  LockSelectGacha(true);
  if (!co_await Confirm(Caption::Get("3_gacha_ask_title"),
                        GachaRules::Question(*banner, order.amount))) {
    co_return LockSelectGacha(false);
  }
  presentation->playerForceSkip = false;
  Answer answer = co_await AskGachaAns(order);
  while (answer && !order.isRetryEnd) {
    co_await Present(banner, order.amount, answer);
    if (!banner->canRetry || RewardsOf(answer).empty()) break;
    const Choice choice = co_await ShowResult("2_lobby_resultTitle_gacha", RewardsOf(answer),
                                              LobbyRewards::kWithRetry);
    order.isRetryEnd = choice != Choice::Closed;
    answer = co_await AskGachaAns(order);
  }
  // Leaves the lock in place, since LeaveGacha takes the whole scene away.
  if (answer.isLost) co_return LeaveGacha();
  ShowBanners();
  if (answer) {
    blockerObj->SetActive(true);
    // After retries the player has already seen these rewards in the list that was accepted.
    if (!order.isRetryEnd) {
      co_await ShowResult("2_lobby_resultTitle_gacha", RewardsOf(answer), LobbyRewards::kPlain);
    }
    // Runs beside the messages and is not awaited. It is ShowBonus that lifts the blocker set
    // above.
    StartRoutine(ShowBonus(BonusOf(answer)));
    co_await ShowMessages();
  }
  LockSelectGacha(false);
}

RoutineOf<Answer> GachaMode::AskGachaAns(GachaRules::Order order) {
  const Answer answer = co_await Ask(kDraw, ServerAPI::Gacha, order.Parameters());
  // The request that merely ends the retries is not a draw and is not logged.
  if (answer && order.id == kFirstGacha && !order.isRetryEnd) {
    TrackLogController::GetInstance().LogEvent({TrackLogType::firstgacha});
  }
  co_return answer;
}

// Hides the scene and its bridge for the show and brings both back afterwards. The root must be
// visible again before Draw calls ShowBanners, which shows the extra screen only together with it.
Routine GachaMode::Present(GachaRules::Banner banner, int amount, Answer answer) {
  MusicManager::stop(0.5f);
  SwitchUIRoot(false);
  if (bridgeUI_GachaMode) bridgeUI_GachaMode->isCloseByGachaAnimate = true;
  SetShown(bridgeUI_GachaMode, false);
  co_await presentation->Play(banner, amount, RewardsOf(answer));
  PlayMusic();
  SwitchUIRoot(true);
  // It is the bridge that closes the scene, so it is there whenever the player can leave.
  SetShown(bridgeUI_GachaMode, true);
}

// Waits until the player answers the list, and gives None at once if it was not shown.
RoutineOf<GachaMode::Choice> GachaMode::ShowResult(std::string titleKey, std::vector<Stuff> lines,
                                                   int layout) {
  // Shared with the two callbacks, so it stays valid for as long as either of them is held.
  const auto choice = std::make_shared<Choice>(Choice::None);
  const bool isShown = Lobby().Rewards().ShowList({std::move(titleKey), std::move(lines), layout,
                                                   [choice] { *choice = Choice::Closed; },
                                                   [choice] { *choice = Choice::Accepted; }});
  if (!isShown) co_return Choice::None;
  // Taken right after showing, while the list is still the top screen; others may lie above it by
  // the time the player answers.
  const Ref<UIViewFlow> screen = UIViewFlow::GetTop();
  co_await Until([choice] { return *choice != Choice::None; });
  // Accepting only hides it.
  if (*choice == Choice::Accepted) UIViewFlow::PopUI(screen.Get());
  co_return *choice;
}

Routine GachaMode::ShowBonus(std::vector<Stuff> lines) {
  if (!lines.empty()) co_await Seconds(kBonusDelay);
  co_await ShowResult("2_lobby_resultTitle_gachaBonus", std::move(lines), LobbyRewards::kPlain);
  // Reached with an empty bonus as well, so the scene does not stay blocked.
  blockerObj->SetActive(false);
}

Routine GachaMode::ShowMessages() {
  // A copy, because the client's list may change while a message is waiting to be closed. Its
  // entries are pointers, so the read mark set below also reaches the client's data.
  const auto messages = ClientData::instance().noResponseNotify;
  for (const auto& message : messages) {
    if (!message || message->type != "msg" || message->read) continue;
    co_await Inform(message->title, message->msg);
    message->read = true;
  }
}

// ---- Ways from here

void GachaMode::ShowGachaLog() {
  if (!selectInfo) return;
  auto* panel = Lobby().Screens().OpenUIByConfig<UIGachaLogPanel>("2_log_gacha", false);
  if (panel) panel->Setup(selectInfo->id);
}

void GachaMode::ShowGachaDatail() {
  if (!selectInfo) return;
  auto* panel = Lobby().Screens().OpenUIByConfig<UIGachaInfoPanel>("2_lobby_gachaRate", false);
  if (panel) panel->Setup(*selectInfo);
}

void GachaMode::ShowCardDetail() {
  if (selectInfo && !selectInfo->pickUp.empty()) {
    ShowPrize(selectInfo->pickUp.front(), selectInfo->pickUp);
  }
}

void GachaMode::ShowPrize(int id, std::vector<int> idList) {
  // Only a card's profile is a whole page; other details are dialogs.
  const bool isCard = SerialDataInfo::GetDataTypeByID(id) == SerialDataInfo::Type::CARD;
  if (!isCard) return Lobby().Panels().ShowProfile(id);
  // The profile can leaf through these ids, so other kinds of prize are taken out.
  std::erase_if(idList, [](int other) {
    return SerialDataInfo::GetDataTypeByID(other) != SerialDataInfo::Type::CARD;
  });
  if (!IsOpen()) return Lobby().Panels().ShowProfile(id, std::move(idList));
  // Remembers the artwork on display before the profile can put its own in its place.
  ins->CacheCG();
  Lobby().Panels().ShowProfile(
      id, std::move(idList), [] { ins->SwitchUIRoot(false); },
      [] {
        if (IsOpen()) ins->ExtraUICloseCallback();
      });
}

void GachaMode::CacheCG() {
  const CharacterCardCG* viewer = CharacterCardCG::GetActive();
  // Emptied first, so that without an active viewer the callback closes the profile's artwork and
  // does not bring back an older one.
  cachedArtwork_.reset();
  if (viewer && viewer->IsActive()) cachedArtwork_ = viewer->Shown();
}

void GachaMode::ExtraUICloseCallback() {
  if (cachedArtwork_) {
    CharacterCardCG::Open(*cachedArtwork_, Lobby().Display().CGRoot.Get());
  } else {
    CharacterCardCG::CloseActive();
  }
  // Shows the root only if it is hidden, as a needless showing would raise the count and swallow a
  // later hiding.
  if (!uiroot->IsActive()) SwitchUIRoot(true);
}

void GachaMode::ShowGachaURL() {
  if (selectInfo) Link::Follow(selectInfo->goURL);
}

void GachaMode::ClickBtnShop() {
  // Shop ids start at 1; anything lower means that the banner has no shop.
  if (!selectInfo || selectInfo->shopID < 1) return;
  CommandManager::Execute(
      CommandData(CommandType::SHOP_ABOVE, selectInfo->shopID, -1, details->Refresher()));
}

void GachaMode::ConsumeLackingHint() {
  if (!selectInfo || selectInfo->consumeLackingShopID < 1) return;
  // Missing gems lead to the cashier, and any other means of payment to the shop that sells it.
  const bool isGem = ClientData::CheckItemIsGem(selectInfo->consumeID);
  CommandManager::Execute(CommandData(isGem ? CommandType::CASHIER : CommandType::SHOP_ABOVE,
                                      selectInfo->consumeLackingShopID, -1, details->Refresher()));
}
