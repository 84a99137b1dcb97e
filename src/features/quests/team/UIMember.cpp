/*
 * Fills one slot of the team editor and passes clicks on it back to that editor. Show stores the
 * editor, slot index and asset id, and Fill looks up the owned card and draws either it or the
 * empty state. While a card is shown, frame repeats the lookup about once a second. The friend's
 * slot stands apart: it draws from another player's profile and does not use the editor.
 */
#include "features/quests/team/UIMember.h"

#include "core/settings/ProjectConfig.h"
#include "engine/loop/Time.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/cards/list/CardFill.h"
#include "features/quests/team/UITeam.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/social/PlayerData.h"
#include "ui/framework/cells/CardFace.h"
#include "ui/framework/cells/UICard.h"

REGISTER_COMPONENT(UIMember);
REGISTER_COMPONENT(UIMemberMemoryCard);
REGISTER_COMPONENT(UIMember_friend);

void UIMember::Show(UITeam& editor, int teamIdx, std::string assetID) {
  teamUI = editor;
  this->teamIdx = teamIdx;
  this->assetID = std::move(assetID);
  Fill();
}

// Needs teamUI, so Show must have run before.
void UIMember::Fill() {
  myCard = CardFill::Owned(assetID);
  if (!myCard) return DisableMember();
  const int areaID = teamUI->areaID, questID = teamUI->questID;
  for (const Ref<Object>& hint : disableHintList) hint->SetActive(false);
  if (changeMemberBtn) changeMemberBtn->SetInteractable(true);
  card->SetAreaQuestIDForBonus(areaID, questID);
  card->Setup(teamIdx, myCard);
  // Without an area or a quest there is no bonus to ask for.
  SetShown(bonusIconHint, (areaID != -1 || questID != -1) &&
                              ClientData::instance().IsBonusCard(myCard->id, areaID, questID));
}

void UIMember::DisableMember() {
  myCard = nullptr;
  card->Setup(teamIdx, myCard);
  card->SetActive(false);
  // An empty place can be clicked only if the player owns more than one card.
  if (changeMemberBtn) changeMemberBtn->SetInteractable(ClientData::instance().myCards.size() > 1);
  SetShown(bonusIconHint, false);
  for (const Ref<Object>& hint : disableHintList) hint->SetActive(true);
}

void UIMember::frame() {
  if (!myCard || (pumpingTime -= Time::Delta()) > 0) return;
  pumpingTime = 1;
  // Compares the card objects themselves, so a replaced object is drawn anew and a card that is
  // gone empties the slot. An empty slot is not looked at again until Show.
  if (CardFill::Owned(assetID) != myCard) Fill();
}

void UIMember::Exchange() {
  if (!teamUI) return;
  // For an empty slot the card passed on is null, which the editor takes as a choice without
  // anyone to replace.
  Kind() == CardType::Unit ? teamUI->ClickMember(myCard.get(), teamIdx)
                           : teamUI->ClickMemberMemoryCard(myCard.get(), teamIdx);
}

void UIMember::OnLongPress() {
  if (myCard) teamUI->OpenProfile(assetID, Kind());
}

void UIMemberMemoryCard::SetHasMember(bool hasMember) {
  SetShown(changeMemberBtn, hasMember);
  SetShown(emptyCardView, !hasMember);
}

void UIMember_friend::Setup(const std::string& UID, int teamIdx) {
  const auto player = UID.empty() ? nullptr : ClientData::instance().GetPlayerInfo(UID);
  const auto profile = player ? player->profile : nullptr;
  const auto lent =
      profile ? profile->GetRepresentCard(SupportTime::represents_battle_normal, &player->cards)
              : nullptr;
  SetActive(lent != nullptr);
  if (!lent) return;
  // The level is lowered on a copy, so the card in the friend's data keeps its own.
  const auto shown = std::make_shared<Card>(*lent);
  const int highest = ProjectConfig::GetSupportAllowLvMax();
  // A limit of 0 or less means none. With a limit of 60, a card of level 80 is shown at 60 and one
  // of level 40 stays as it is.
  if (highest > 0 && highest < shown->GetLevel()) shown->SetLevel(highest);
  card->Setup(teamIdx, shown, {}, profile);
  const auto memory =
      profile->GetRepresentCard(SupportTime::represents_memoryCard, &player->cards, true);
  uiMemoryCard->Setup(teamIdx, memory, {}, profile);
  uiMemoryCard->SetActive(memory != nullptr);
}
