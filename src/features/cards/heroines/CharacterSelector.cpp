/*
 * Fills a fixed row of places with the heroines and passes the clicked one on. A Purpose, set by
 * the opener or by CharacterSelectorButton, says which screen follows, which event is raised and
 * whether the selector closes. Refresh draws the places from the heroines' table, and
 * ClickCardCallback carries the purpose out.
 */
#include "features/cards/heroines/CharacterSelector.h"

#include "core/settings/ConfigStringData.h"
#include "engine/values/TextFormat.h"
#include "features/cards/profile/CharaProfile.h"
#include "lobby/LobbyMode.h"
#include "lobby/ScreenName.h"
#include "lobby/gating/Locker.h"
#include "masterdata/cards/CharBaseData.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/widgets/HintUI.h"

REGISTER_COMPONENT(CharacterSelector);
REGISTER_COMPONENT(CharacterSelectorButton);

void CharacterSelector::Setup(const Purpose& wanted) {
  purpose = wanted;
  // An inactive selector needs no refresh here, since enabled() does it on opening.
  if (IsActive()) Refresh();
}

void CharacterSelector::SetupForProfiles() {
  const ScreenName profile = ScreenName::ByKey("2_lobby_baseCharaProfile");
  // This replaces the whole purpose, so an event or a close flag from an earlier opener does not
  // linger.
  Setup({.nextPage_bundleName = profile.bundle, .nextPage_assetName = profile.asset});
}

void CharacterSelector::enabled() {
  UIViewFlow::enabled();
  Refresh();
}

void CharacterSelector::Refresh() {
  const std::vector<int>& ids = CharBaseData::GetInstance().baseCharIDList();
  const std::string hintKey =
      ConfigStringData::GetInstance().GetConfig("z_notify_get_base_character_key");
  for (size_t i = 0; i < characterUIList.size(); ++i) {
    // Places beyond the end of the table get -1 and are hidden.
    const int id = i < ids.size() ? ids[i] : -1;
    auto card = CardView::Mine(id).card;
    const bool isShown = id >= 0 && (card || !onlyDisplayUnlockChar);
    characterUIList[i]->SetActive(isShown);
    if (isShown) {
      // A heroine whom the player lacks gets a placeholder, so that the cell has a card to draw.
      // It is not added to the account, and the click passes her id instead of the card.
      if (!card) card = std::make_shared<Card>("fakeCard_" + std::to_string(id), id, 0, 0, 0, 0);
      characterUIList[i]->Setup(
          int(i), card, [this, id](UITemplateCard&, UICard::AssetPtr) { ClickCardCallback(id); });
    }
    // The lists of lockers and hints may be shorter than the list of places.
    if (i < characterLockerList.size()) {
      characterLockerList[i]->SetActive(isShown && purpose.activeLocker);
    }
    if (i < characterHintList.size()) {
      characterHintList[i]->key = isShown ? Format(hintKey, id) : "";
      characterHintList[i]->RefreshUI();
    }
  }
}

void CharacterSelector::ClickCardCallback(int baseCharID) {
  const ScreenName next{purpose.nextPage_bundleName, purpose.nextPage_assetName};
  if (next.IsComplete()) {
    Object* screen = LobbyMode::instance->Screens().OpenUI(next.bundle, next.asset, false);
    // If the next screen does not open, the event is not raised and the selector stays open.
    if (!screen) return;
    if (auto* page = screen->Get<ISpecifyCharacter>()) {
      page->SpecifyCharacterID(baseCharID);
    } else if (auto* voyages = screen->Get<ExpeditionScreen>()) {
      voyages->SpecifyCharacterID(baseCharID);
    }
  }
  purpose.OnSelectedEvent.Invoke(GetObject(), static_cast<double>(baseCharID));
  if (purpose.closeAfterSelected) Close();
}

void CharacterSelectorButton::Trigger() {
  Object* screen = TriggerGetGO(true);
  // The screen may have drawn itself with its former purpose on opening; Setup then draws it again
  // with this button's.
  if (auto* selector = screen ? screen->Get<CharacterSelector>() : nullptr)
    selector->Setup(purpose);
}
