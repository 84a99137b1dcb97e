/*
 * Builds a heroine's page from two lists of the player's cards of her, those with voyage scenes
 * and those with gossip, and lets the player change the name kept for her. CardsOf supplies both
 * lists; a click on a gossip card goes through Pick, which marks the card and hands it to
 * CharaGossip, whose rows then play their scenes. The nickname takes another path: Show decides
 * whether the button can be used, SetNickName asks for the text, and SendNickName sends it to the
 * server and redraws or closes the profile.
 */
#include "features/cards/heroines/Bonds.h"

#include <algorithm>

#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/values/StableSort.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/cards/list/CardFill.h"
#include "features/expeditions/voyages/UIExpeditionEventCard.h"
#include "lobby/LobbyAPI.h"
#include "lobby/Retelling.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/account/UserInfoPrivate.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIPopUpInput.h"

REGISTER_COMPONENT(CharaGossipObject);
REGISTER_COMPONENT(CharaGossip);
REGISTER_COMPONENT(CharacterKizunaInfo);

using std::to_string;

namespace {
constexpr Asking kChangeProfile{
    .captions = {"2_profile_personal_changeProfile", "2_profile_personal_changeProfileFailed"},
    .followsUp = true};
// Goes into the dialog's text when the configuration answers -1 for the size.
constexpr int kUsualNameSize = 8;

// The player's cards of that heroine that have what is asked for, in the table's order.
CardList CardsOf(int baseCardID, bool (*has)(const CardInformation& record)) {
  const CardData& records = CardData::GetInstance();
  // OfKind has already dropped cards without a record, so the results of Find below can be
  // dereferenced without a check.
  CardList cards = CardFill::OfKind(CardType::Unit);
  std::erase_if(cards, [&](const auto& card) {
    // The heroine is compared first, so `has` runs only on records of her own cards.
    return records.GetCardBaseID(card->id) != baseCardID || !has(*records.Find(card->id));
  });
  // Two copies of the same card have equal pairs, and the stable sort leaves them in the order in
  // which the account holds them.
  StableSort(cards, [&](const auto& a, const auto& b) {
    return std::pair(records.Find(a->id)->order, a->id) <
           std::pair(records.Find(b->id)->order, b->id);
  });
  return cards;
}
}  // namespace

// ---- Gossip

void CharaGossipObject::Setup(Piece piece) {
  piece_ = std::move(piece);
  label->SetText(Caption::Get("2_lobby_profile_gossip_title", to_string(piece_.index + 1)));
  lockObject->SetActive(piece_.isLock);
}

void CharaGossipObject::TriggerEvent() {
  // A row can be clicked while its piece is still locked, so the check belongs here and not only
  // in the lock picture.
  if (piece_.isLock || !piece_.info) return;
  StartRoutine(Retelling::Scene({.name = piece_.info->eventName}, piece_.info->isAdult));
}

void CharaGossip::Setup(bool active, std::shared_ptr<Card> card) {
  // The card is stored before the activation, because enabled() also refreshes and would otherwise
  // draw the former card. The explicit refresh below serves a panel that was already active.
  this->card = std::move(card);
  SetActive(active);
  RefreshUI();
}

void CharaGossip::RefreshUI() {
  // Without a card the rows stay as they were; Pick hides the panel in that case.
  if (!card) return;
  const int heard = card->GetAttribute(AttributeKey::Card::gossip);
  std::vector<CharaGossipObject::Piece> pieces;
  for (const auto& info : CharGossipData::GetInstance().GetDataInfos(card->id)) {
    // A piece opens once the card's gossip count reaches its counter: with a count of 2, counters
    // 1 and 2 are open and 3 is locked. The index is taken before the filter and the reversal
    // below, so each title keeps its number; three pieces in descending order read 3, 2, 1.
    pieces.push_back({info, static_cast<int>(pieces.size()), heard < info->counter});
  }
  if (!showLockedGossip) std::erase_if(pieces, [](const auto& piece) { return piece.isLock; });
  if (!sortAscending) std::ranges::reverse(pieces);
  scrollView->Show<CharaGossipObject>(
      std::move(pieces), [](CharaGossipObject& row, const auto& piece) { row.Setup(piece); });
}

void CharacterKizunaInfo::ShowContent() {
  UpdateExpeditionEventList();
  UpdateGossipEventList();
}

void CharacterKizunaInfo::UpdateExpeditionEventList() {
  if (!expeditionEventScrollView) return;
  // A card needs both scenes, the start and the end, to be listed; one of them is not enough.
  const CardList cards = CardsOf(View().card->id, [](const CardInformation& record) {
    return !record.expeditionEventStart.empty() && !record.expeditionEventEnd.empty();
  });
  expeditionEventScrollView->SetActive(!cards.empty());
  expeditionEventScrollView->Show<UIExpeditionEventCard>(
      cards, [](UIExpeditionEventCard& row, const auto& card) {
        row.Setup(card, *CardData::GetInstance().Find(card->id),
                  [](const std::string& name) { LobbyStories::TriggerEvent({.name = name}); });
      });
}

void CharacterKizunaInfo::UpdateGossipEventList() {
  CardList cards = CardsOf(View().card->id, [](const CardInformation& record) {
    return !CharGossipData::GetInstance().GetDataInfos(record.id).empty();
  });
  gossipEventCardScrollView->SetActive(!cards.empty());
  // No sort bar is passed, since CardsOf has already put the cards in the table's order.
  CardFill::Show(*gossipEventCardScrollView, std::move(cards), {},
                 [this](UICard& cell, const auto& card, int index) {
                   cell.Setup(index, card,
                              [this, card](UITemplateCard&, UICard::AssetPtr) { Pick(card); });
                   // The mark is worked out again at each binding, from the id kept by Pick, so a
                   // refill of the list does not lose it.
                   cell.SetSelector(card->assetID == pickedAssetID_);
                 });
}

// A null card clears the pick and hides the gossip panel; Forget and CancelSelectGossipEventCard
// rely on this. The marks are changed on the present rows, without filling the list again.
void CharacterKizunaInfo::Pick(std::shared_ptr<Card> card) {
  pickedAssetID_ = card ? card->assetID : "";
  for (UICard* cell : gossipEventCardScrollView->Rows<UICard>()) {
    cell->SetSelector(card && cell->thisCard == card);
  }
  charaGossip->Setup(card != nullptr, card);
}

// ---- The nickname

void CharacterKizunaInfo::Show() {
  const auto heroine = CharBaseData::GetInstance().Find(View().cardInfo->originIDBind);
  // Zero means that this heroine offers no nickname, which is also the result when she has no
  // record; hint and button are then both hidden.
  const int threshold = heroine ? heroine->unlock_nickNameForMain_kizuna : 0;
  const bool isUnlocked = View().card->GetAttribute(AttributeKey::Card::kizuna) >= threshold;
  // As a level, which is how stories name theirs.
  const int level =
      ExpCurveData::GetInstance().GetLevelByExp(threshold, View().cardInfo->GetKizunaCurve());
  nickNameHint->SetText(
      Caption::Get("2_lobby_charBase_unlockSetNickNameForMain", to_string(level)));
  // With a threshold of 500, a kizuna of 300 shows the hint and a disabled button; at 500 the hint
  // goes and the button works.
  nickNameHint->SetActive(threshold > 0 && !isUnlocked);
  nickNameBtn->SetActive(threshold > 0);
  nickNameBtn->SetInteractable(isUnlocked);
}

void CharacterKizunaInfo::SetNickName() {
  if (!ClientData::instance().myProfilePrivate || !View().IsOwn()) return;
  ConfigStringData& config = ConfigStringData::GetInstance();
  // Names are kept per heroine, not per card, so the key is the id that her cards share.
  const std::string key = to_string(View().cardInfo->originIDBind);
  const std::string current = ClientData::instance().GetNickName(key);
  const int nameSize = config.GetConfigIntByLang("1_avatar_nameSize");
  const UIPopUpInputData rules("", current, config.GetConfigIntByLang("1_avatar_nickNameSize"),
                               TextValidation::None);
  UIPopUpInput::Open(
      Caption::Get("2_lobby_character_nickname_pop_title"),
      Format(Caption::Get("2_lobby_character_nickname_pop_msg"), View().cardInfo->GetTitle(),
             current, to_string(nameSize == -1 ? kUsualNameSize : nameSize)),
      [self = Ref(this), key](const std::string& name) {
        // The dialog may answer after this page is gone, hence the check of the Ref before the
        // routine starts.
        if (self) self->StartRoutine(self->SendNickName(key, name));
      },
      [] {}, &rules);
}

// Both strings are taken by value, because the routine goes on after the dialog's callback has
// returned.
Routine CharacterKizunaInfo::SendNickName(std::string key, std::string name) {
  const ClientData& account = ClientData::instance();
  // The new name goes into a copy, so the account's own record is not altered here if the request
  // fails.
  const auto changed = std::make_shared<UserInfoPrivate>(*account.myProfilePrivate);
  changed->nickName[key] = std::move(name);
  const Answer answer =
      co_await Ask(kChangeProfile, ServerAPI::ChangeProfile, account.myProfile, changed);
  answer.isLost ? Profile().Close() : Profile().RefreshUI();
}
