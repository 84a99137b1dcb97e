/*
 * Draws a player's card together with their profile and the buttons that the caller's Offer
 * allows. Each way of giving it a player ends in Take(), which stores the player, the offer and
 * the id before the base class sets up the card. ResetUI() and RefreshUI() let the base draw first
 * and then add the player's parts through ShowPlayer(). A click hands the stored id to the
 * matching callback.
 */
#include "battle/session/players/UISocialCard.h"

#include <algorithm>
#include <utility>

#include "battle/session/players/UIPlayerTitle.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Arrangement.h"
#include "model/ClientData.h"
#include "model/social/KnightPositionName.h"
#include "model/social/PlayerData.h"
#include "net/ServerUtil.h"
#include "ui/framework/animated/RefreshButton.h"
#include "ui/framework/bound/ConditionUI.h"
#include "ui/framework/widgets/TypedByPlayer.h"
#include "ui/framework/widgets/UIPlayCycle.h"

REGISTER_COMPONENT(UISocialCard);

namespace {
using std::to_string;

std::string LastSeen(const UserInfo& profile) {
  // Measured by the server's clock: 50 hours ago reads as 2 days, and 20 minutes ago as 1 hour,
  // the least that is shown.
  const TimeSpan ago = ServerUtil::serverTime() - profile.updatedAt;
  if (ago.Days() >= 1) return Caption::Get("2_lobby_social_hint_lt_days", to_string(ago.Days()));
  return Caption::Get("2_lobby_social_hint_lt_hours", to_string(std::max(ago.Hours(), 1)));
}

bool Holds(const std::vector<std::string>& list, const std::string& UID) {
  return std::ranges::find(list, UID) != list.end();
}
}  // namespace

// ---- Giving it a player

void UISocialCard::Setup(PlayerPtr player, Offer offer) {
  // Picked before the player is moved away. The player and the profile must not be null.
  auto card = player->profile->GetRepresentCard(offer.timing, &player->cards);
  Take(std::move(player), std::move(offer), std::move(card));
}

void UISocialCard::Setup(PlayerPtr player, const std::string& cardAssetID,
                         SocialListType socialType) {
  // Stays null for an empty id or one that the player lacks. Of several matches the last is shown.
  std::shared_ptr<Card> shown;
  for (const auto& card : player->cards) {
    if (card && !cardAssetID.empty() && card->assetID == cardAssetID) shown = card;
  }
  // An offer without callbacks hides the buttons in ShowButtons().
  Take(std::move(player), {.timing = SupportTime::none, .socialType = socialType}, shown);
}

// Wraps the account's profile and cards as a PlayerData, so the own player takes the same path as
// others. The profile must be there, as Take() reads its UID.
void UISocialCard::SetupOwn(Offer offer) {
  const auto own = std::make_shared<PlayerData>();
  own->profile = ClientData::instance().myProfile;
  own->cards = ClientData::instance().myCards;
  Setup(own, std::move(offer));
}

void UISocialCard::Take(PlayerPtr player, Offer offer, std::shared_ptr<Card> card) {
  // These three are set before the base Setup() because the drawing overrides read them.
  playerInfo = std::move(player);
  offer_ = std::move(offer);
  myUID = playerInfo->profile->UID;
  Setup(-1, std::move(card), {}, playerInfo->profile);
}

// ---- Drawing

void UISocialCard::ResetUI(const std::string& specifyUUID) {
  UICard::ResetUI(specifyUUID);
  ShowPlayer();
}

void UISocialCard::RefreshUI(const std::string& specifyUUID) {
  UICard::RefreshUI(specifyUUID);
  ShowPlayer();
}

void UISocialCard::ShowPlayer() {
  // Null while the row has been set up only as a plain card, through the inherited Setup().
  if (!playerInfo) return;
  const UserInfo& profile = *playerInfo->profile;
  ShowProfile(profile);
  ShowTyped(applyMsg, playerInfo->applyMsg);
  SetShown(applyMsg, !playerInfo->applyMsg.empty());
  ShowButtons();
  if (selectCDBtn) ShowRest();
  if (memoryCard) {
    const auto memory =
        profile.GetRepresentCard(SupportTime::represents_memoryCard, &playerInfo->cards, true);
    memoryCard->Setup(0, memory);
    memoryCard->SetActive(memory != nullptr);
  }
  SetCustomUI();
  // Each drawing ends the multiple selection, so a list has to switch it on again after filling or
  // refreshing its rows.
  SwitchMultiSelectMode(false);
}

void UISocialCard::ShowProfile(const UserInfo& profile) {
  const auto& own = ClientData::instance().myProfile;
  // The empty id makes the title read the account's own profile instead of looking the player up.
  if (playerTitle) playerTitle->SetUID(own && own->UID == myUID ? "" : myUID);
  ShowTyped(playerName, profile.name);
  ShowTyped(introduction, profile.introduction);
  SetText(playerLevel, to_string(profile.GetLevel()));
  if (loginTime) loginTime->SetText(LastSeen(profile));
  SetText(amount_charLvSum, CountText(profile.GetAttribute("cardLevelSummary")));
  SetText(amount_friend, CountText(profile.GetAttribute("friend")));
  SetText(knightContribute, CountText(profile.knightContribution));
  if (knightPosition) {
    knightPosition->SetText(Caption::GetKnight_Position(PositionName(profile.knightPosition)));
  }
  if (knightJoinTime) {
    knightJoinTime->SetText(
        Format(Caption::Get("2_lobby_knight_joinTimeFormat"),
               profile.GetLastUpdateTime(UserInfo::LAST_UPDATE_KEY::KNIGHT_JOIN)));
  }
}

void UISocialCard::ShowButtons() {
  SetShown(applyBtn, offer_.apply != nullptr);
  SetShown(rejectBtn, offer_.reject != nullptr);
  SetShown(sendMsgBtn, offer_.send != nullptr);
  SetShown(watchDetailBtn, offer_.watchDetail != nullptr);
  SetShown(sendGift_wasSended, Holds(ClientData::instance().social_giftsender, myUID));
  SetShown(sendGift_wasReceived, Holds(ClientData::instance().social_giftreceiver, myUID));
  // Comes after the buttons are shown or hidden, so that the grid closes the gaps.
  if (btnGrid) btnGrid->RepositionLater();
}

void UISocialCard::ShowRest() {
  const std::string key = "5_" + std::string(NameOf(offer_.timing)) + "_supportCD";
  // Asked once per drawing. The button's condition holds this answer by value, so it does not
  // change until the row is drawn again.
  const bool isResting = playerInfo->IsCDing(offer_.timing);
  // The button takes its ring away by itself at the end.
  selectCDBtn->UpdateRefreshTime(ServerUtil::serverTime() -
                                 DateTime(playerInfo->GetLastUseTime(offer_.timing)));
  selectCDBtn->Setup([isResting] { return isResting; }, [] { return false; }, [] {}, isResting,
                     key);
  // Minutes, whatever the key says.
  selectCDBtn->SetPause(TimeSpan::FromMinutes(ConfigIntData::GetInstance().GetConfig(key + "sec")));
}

// What stands under several kinds is shown for each of them.
void UISocialCard::SetCustomUI() {
  // Remains empty if no name matches the offer's type, and then all the extra objects are hidden.
  std::vector<Ref<Object>> shown;
  for (const auto& [name, objects] : extraUIs) {
    if (ParseSocialType(name) == offer_.socialType) shown = objects;
  }
  for (const auto& [name, objects] : extraUIs) {
    for (const Ref<Object>& object : objects) {
      // Decided by the chosen list and not by the one being walked, so an object standing under
      // two names gets the same answer both times.
      SetShown(object, std::find(shown.begin(), shown.end(), object) != shown.end());
    }
  }
}

void UISocialCard::SetCBButtonLabel(const std::string& apply, const std::string& reject) {
  if (!apply.empty()) SetText(applyLabel, apply);
  if (!reject.empty()) SetText(rejectLabel, reject);
}

// ---- Its buttons

void UISocialCard::SwitchMultiSelectMode(bool open) {
  if (!multiSelecter) return;
  if (open) multiSelecter->Setup(false, "");
  multiSelecter->SetActive(open);
}

void UISocialCard::ClickMultiSelector() {
  // The tick changes before the callback runs, so the row it receives already has the new state.
  if (multiSelecter) multiSelecter->ChangeStatus();
  if (const auto select = offer_.multiSelect) select(std::string(myUID), *this);
}

// Copies of both, since the row may be given another player meanwhile.
void UISocialCard::Report(UIDCallback callback) const {
  if (callback) callback(std::string(myUID));
}
