/*
 * Lets the player choose one or several of the given cards and reports the chosen ids to a
 * callback. Both forms of Setup end in Begin, which resets the state and the buttons; ShowList
 * then fills the list for units or the one for memories. Clicks change selectList, the one record
 * of the choice, and RefreshSelectUI brings marks, count and button into line with it. Ok and
 * Cancel close the screen before they call back.
 */
#include "features/cards/list/CardSelector.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/cards/list/CardFill.h"
#include "lobby/LobbyMode.h"
#include "lobby/ports/FeaturePorts.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/sorting/DisplayTypeData.h"
#include "ui/framework/sorting/UISortNFilterHint.h"

REGISTER_COMPONENT(CardSelector);

using std::to_string;

namespace {
const FillPort<FeaturePorts> filled([](FeaturePorts& ports) {
  ports.chooseCards = [](Object& screen, FeaturePorts::CardChoice choice) {
    CardSelector* picker = screen.Get<CardSelector>();
    if (!picker) return;
    // The choice must be set up before the screen opens, because enabled() fills the list from it.
    picker->Setup(CardSelector::Several{.displayList = std::move(choice.cards),
                                        .defaultSelect = std::move(choice.chosen),
                                        .limit = choice.limit,
                                        .hintKey = choice.hintKey,
                                        .okCB = choice.confirm});
    picker->Open();
  };
});
}  // namespace

CardSelector* CardSelector::GetCardSelectorUI() {
  // Outside the lobby there is no such screen, so callers must expect null.
  if (!LobbyMode::instance) return nullptr;
  return LobbyMode::instance->Screens().GetScreen<CardSelector>(LobbyScreen::CardSelector);
}

void CardSelector::Setup(One pick) {
  Several several{
      .displayList = std::move(pick.displayList), .hintKey = pick.hintKey, .noCB = pick.noCB};
  // SelectOne puts exactly one id into the list before Ok, which is what front() relies on. The
  // wrapper is made only for a real callback, so that the warning in Begin still notices a missing
  // one.
  if (pick.okCB) several.okCB = [ok = pick.okCB](const AssetIDs& chosen) { ok(chosen.front()); };
  Begin(std::move(several), pick.cardType);
  // Must follow Begin, which hides this button.
  removeOneBtn->SetActive(pick.canRemoveOrigin);
}

void CardSelector::Setup(Several pick) { Begin(std::move(pick), CardType::Unit); }

void CardSelector::Begin(Several pick, CardType cardType) {
  if (!pick.okCB) LogWarning("Must give callback!! (or why you use this?)");
  pick_ = std::move(pick);
  targetCardType = cardType;
  selectList = pick_.defaultSelect;
  // Bonus ids and the skin callback are cleared here, so whoever wants them must set them after
  // Setup.
  areaID = questID = -1;
  updateCB = nullptr;

  const bool isUnit = cardType == CardType::Unit, isSeveral = pick_.limit > 1;
  shownList_ = isUnit ? scrollView : memoryScrollView;
  scrollView->SetActive(isUnit);
  memoryScrollView->SetActive(!isUnit);
  // Offered only when the limit equals the number of cards: 5 of 5 shows the button, 5 of 12 does
  // not. SelectAll needs this, as it does not check the limit itself.
  selectAllBtn->SetActive(isSeveral && pick_.limit == std::ssize(pick_.displayList));
  deSelectAllBtn->SetActive(isSeveral);
  okBtn->SetActive(isSeveral);
  countRoot->SetActive(isSeveral);
  removeOneBtn->SetActive(false);

  const std::string& key = pick_.hintKey;
  // The wording follows the hint key, while the list in use follows the card type.
  const bool isMemory = key.find("memoryCard") != std::string::npos;
  titleLabel->SetText(Caption::Get(key + "_title"));
  hintLabel->SetText(Caption::Get(key + "_hint"));
  emptyLabel->SetText(Caption::Get(key + "_empty"));
  selectorHintLabel->SetText(
      Caption::Get(isMemory ? "2_lobby_choose_memoryCard_anyone" : "2_lobby_choose_anyone"));
  selectorHintLabel->SetActive(!isSeveral);
  // A closed screen fills its list in enabled() instead.
  if (IsActive()) ShowList();
}

void CardSelector::SetUpBonusHintByAreaQuestID(int areaID, int questID) {
  // Only stores the ids; cells receive them the next time ShowList binds them.
  this->areaID = areaID;
  this->questID = questID;
}

void CardSelector::enabled() {
  UIViewFlow::enabled();
  ShowList();
  // Works out the stats over the next frames, so that a later sort by them finds them ready.
  StartRoutine(CardFill::WorkOutStats());
}

void CardSelector::ShowList() {
  // Null until the first Setup has picked a list.
  if (!shownList_) return;
  sfoHint->Initialize(targetCardType == CardType::Unit ? DisplayTypeData::CARD_SELECTOR
                                                       : DisplayTypeData::MEMORY_CARD_SELECTOR,
                      [this] { ShowList(); });
  // The filter affects only what is shown. A chosen card that it hides stays in selectList and
  // still counts.
  CardList cards = CardFill::Arrange(CardFill::AllOwned(pick_.displayList), *sfoHint);
  emptyLabel->SetActive(cards.empty());
  CardFill::Show(*shownList_, std::move(cards), sfoHint,
                 [this](UICard& cell, const auto& card, int index) {
                   cell.SetAreaQuestIDForBonus(areaID, questID);
                   cell.Setup(index, card, [this](UITemplateCard&, UITemplateCard::AssetPtr asset) {
                     if (asset) ClickCardCB(asset->assetID);
                   });
                   cell.updateSkinCB = updateCB;
                   Mark(cell);
                 });
  RefreshSelectUI();
}

void CardSelector::Mark(UICard& cell) const {
  if (!cell.thisAsset) return;
  const auto place = std::ranges::find(selectList, cell.thisAsset->assetID);
  const bool isChosen = place != selectList.end();
  // With a limit of one, a plain mark is enough, as there is no place to number.
  if (pick_.limit == 1) return cell.SetSelector(isChosen);
  // The place that she gets, not the one that she has.
  cell.SetSelector(isChosen, isChosen ? int(place - selectList.begin()) : -1);
  cell.UpdateCorrectTeamHint(-1);
}

int CardSelector::SelectingCounter() const {
  // Empty ids are places left free in a team, so {"a", "", "c"} counts as 2.
  return int(std::ssize(selectList) - std::ranges::count(selectList, ""));
}

void CardSelector::RefreshSelectUI() {
  // Marks the present rows again instead of refilling the list.
  for (UICard* cell : shownList_->Rows<UICard>()) Mark(*cell);
  okBtn->SetStateCustom(pick_.canEmpty || SelectingCounter() > 0);
  countLabel->SetText(Caption::Get("2_lobby_choose_count",
                                   {to_string(SelectingCounter()), to_string(pick_.limit)}));
}

// Toggles a card. In a team, removing "b" from {"a", "b", "c"} leaves {"a", "", "c"}, and the next
// pick "d" takes the hole: {"a", "d", "c"}. Other types close the gap to {"a", "c"}. Removal is
// tried before the limit, so it works on a full choice too.
void CardSelector::ClickCardCB(const std::string& assetID) {
  if (pick_.limit == 1) return SelectOne(assetID);
  const bool keepsPlaces = pick_.type == Type::TEAM;
  if (const auto place = std::ranges::find(selectList, assetID); place != selectList.end()) {
    keepsPlaces ? place->clear() : void(selectList.erase(place));
  } else if (SelectingCounter() >= pick_.limit) {
    UIPopUpNoReply::Quick(Caption::Get("2_lobby_choose_team_max_msg", to_string(pick_.limit)));
  } else if (const auto hole = std::ranges::find(selectList, ""); hole != selectList.end()) {
    *hole = assetID;
  } else {
    selectList.push_back(assetID);
  }
  RefreshSelectUI();
}

void CardSelector::SelectOne(std::string assetID) {
  selectList = {std::move(assetID)};
  Ok();
}

void CardSelector::Ok() {
  // The pick is moved out first and the ids are copied, so the callback may set this screen up
  // again without disturbing what it was given.
  const Several pick = std::exchange(pick_, {});
  const AssetIDs chosen = selectList;
  UIViewFlow::Close();
  if (pick.okCB) pick.okCB(chosen);
}

void CardSelector::Cancel() {
  // Taken out in the same way as in Ok, but the choice itself is not reported.
  const Several pick = std::exchange(pick_, {});
  UIViewFlow::Close();
  if (pick.noCB) pick.noCB();
}

void CardSelector::SelectAll() {
  selectList = pick_.displayList;
  RefreshSelectUI();
}

void CardSelector::DeSelectAll() {
  selectList.clear();
  RefreshSelectUI();
}

void CardSelector::DeSelectCard(const std::string& cID) {
  // Walks a copy, because ClickCardCB blanks or erases entries of selectList along the way. Holes
  // are skipped, as they name no card.
  for (const std::string& assetID : AssetIDs(selectList)) {
    if (!assetID.empty() && assetID != cID) ClickCardCB(assetID);
  }
}
