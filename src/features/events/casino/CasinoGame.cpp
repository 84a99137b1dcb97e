/*
 * Holds what the casino games have in common: the campaign's coin and settings, the two requests,
 * and small helpers for pictures and sound. FindCampaign has to succeed first, because
 * HasFreePlay, CanPay and ShowCoins dereference the settings it stores. The requests treat failure
 * differently: Fetch closes the screen, since there is nothing to play with, while Play returns
 * null and leaves the game open.
 */
#include "features/events/casino/CasinoGame.h"

#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/values/Random.h"
#include "engine/widgets/Label.h"
#include "features/events/campaigns/UICampaignInfo.h"
#include "features/events/casino/CasinoAPI.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "masterdata/items/Item.h"
#include "model/ClientData.h"
#include "net/ServerAPI.h"
#include "ui/display/audio/CVManager.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/screens/Ask.h"

REGISTER_COMPONENT(CasinoGame);
REGISTER_COMPONENT(CasinoCloseCallback);

namespace {
constexpr Asking kAsking{.captions = {"2_lobby_shop_getList", "2_lobby_shop_getListFailed"},
                         .followsUp = true};
// Play shows the failure itself with kAsking's captions, so the request must not show one too.
constexpr Asking kQuietly{.followsUp = true, .showsFailure = false};

// Turns a reply that came but cannot be used into an ordinary failure, so the player sees it under
// the same captions.
Routine ShowUseless(std::string why) {
  return ShowFailure(kAsking.captions, {.errorCode = ServerAPI::ERROR::RESULT_UNREADABLE,
                                        .errorRes = std::move(why)});
}
}  // namespace

void CasinoGame::Close() {
  UIViewFlow::Close();
  // GetTop is asked after the base has closed this screen; only a campaign page found there starts
  // its music again.
  if (auto* page = dynamic_cast<UICampaignInfo*>(GetTop())) page->PlayBGM();
}

// ---- The campaign

bool CasinoGame::FindCampaign(std::shared_ptr<CampaignInfo::Casino> CampaignInfo::* game) {
  const auto campaign = ClientData::instance().campaignInfo.Get(
      std::string(CampaignInfo::GetType(CampaignInfo::Type::CASINO)));
  // `game` picks the member, such as &CampaignInfo::dice. The checks guard the lines below, as
  // front() on an empty list is undefined, and coinID_ and settings_ change only on success.
  if (!campaign || campaign->items.empty() || !((*campaign).*game)) {
    Close();
    return false;
  }
  coinID_ = campaign->items.front();
  settings_ = (*campaign).*game;
  return true;
}

bool CasinoGame::HasFreePlay() const {
  return settings_->HasDailyLimit() && settings_->RestDailyTimes() > 0;
}

bool CasinoGame::CanPay() const {
  return ClientData::instance().IsItemEnough(coinID_, settings_->consume);
}

void CasinoGame::ShowCoins() {
  coin->Setup(0, ClientData::instance().GetItem(coinID_));
  if (coin_consume) coin_consume->Setup(0, Stuff(coinID_, settings_->consume));
  // A layout with freeDice must have freeDiceTimes as well, which is used below without a check.
  if (!freeDice) return;
  freeDice->SetActive(HasFreePlay());
  if (!settings_->HasDailyLimit()) return;
  // The caption's key ends in the number of playLogType, so a type of 3 reads "x_playForFree_3".
  freeDiceTimes->SetText(
      Caption::Get("x_playForFree_" + std::to_string(static_cast<int>(settings_->playLogType)),
                   std::to_string(settings_->RestDailyTimes())));
}

// ---- Requests

RoutineOf<bool> CasinoGame::Fetch(Read read) {
  if (const Answer answer = co_await Ask(kAsking, ServerAPI::GetCasinoData, displayType)) {
    std::string why;
    // An unreadable reply falls through to the same Close as a missing one.
    if (read(answer.text, &why)) co_return true;
    co_await ShowUseless(why);
  }
  Close();
  co_return false;
}

RoutineOf<CasinoGame::ResultPtr> CasinoGame::Play(ResultPtr APIData::GetCasinoResult::* game,
                                                  ServerAPI::Bets bets) {
  const Answer answer = co_await Ask(kQuietly, ServerAPI::GetCasinoResult, displayType, bets);
  if (!answer) {
    co_await ShowFailure(kAsking.captions, answer);
    co_return nullptr;
  }
  APIData::GetCasinoResult reply;
  std::string why;
  // The reply has a member for each game. If the one asked for is unset, the result is null, just
  // as when the text cannot be read.
  const ResultPtr result = ReadJson(answer.text, reply, &why) ? reply.*game : nullptr;
  if (result) LogWarning(WriteJson(*result));
  // A game may refuse a readable result through CanShow; `why` may then be empty.
  if (result && CanShow(*result)) co_return result;
  co_await ShowUseless(why);
  co_return nullptr;
}

// ---- What is seen and heard

void CasinoGame::ShowPrize(UITemplateCard& card, int id, int amount) {
  if (amount <= 0) return;
  card.SetActive(false);
  card.Setup(0, Stuff(id, amount));
  card.SetActive(true);
}

void CasinoGame::ShowFirst(const std::vector<Ref<Object>>& pictures, int count) {
  // With 4 pictures a count of 2 shows the first two, and a count above 4 shows all.
  for (int i = 0; i < std::ssize(pictures); ++i) pictures[i]->SetActive(i < count);
}

void CasinoGame::ShowOnly(const std::vector<Ref<Object>>& pictures, int index) {
  // An index outside the list, such as -1, hides all of them.
  for (int i = 0; i < std::ssize(pictures); ++i) pictures[i]->SetActive(i == index);
}

void CasinoGame::ShowAnew(Object& object) {
  object.SetActive(false);
  object.SetActive(true);
}

void CasinoGame::PlayMusic(const std::string& name) { MusicManager::play(name, 1, 1); }

void CasinoGame::SayOneOf(const Voices& voices) {
  // An empty list has no voice to draw, and indexing it below would be undefined.
  if (voices.empty()) return;
  const int drawn = Random::Shared().Range(0, static_cast<int>(voices.size()));
  CVManager::GetManager().PlayVoice(voices[drawn]);
}

void CasinoCloseCallback::started() { MusicManager::play("race_pre", 0.2f, 0.2f); }
void CasinoCloseCallback::CloseHandle() { LobbyMode::instance->Display().ReplayBGM(); }
