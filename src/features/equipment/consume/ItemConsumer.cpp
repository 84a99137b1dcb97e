/*
 * Fills a confirmation dialog from a Consumption and keeps that in cost for its buttons and its
 * list. Setup writes the texts at once, but the cost rows are drawn only while the dialog is
 * active; otherwise enabled draws them when it is shown, with the amounts held at that time.
 * Refuse puts the dialog into a state without costs or actions, which lasts until the next Setup.
 */
#include "features/equipment/consume/ItemConsumer.h"

#include <algorithm>
#include <climits>

#include "core/Ports.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "lobby/ports/ItemDialogPorts.h"
#include "masterdata/cards/Card.h"
#include "masterdata/skills/AbilityStatus.h"
#include "model/ClientData.h"
#include "ui/framework/bound/DataSource.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(UIChangeStuff);
REGISTER_COMPONENT(ItemConsumer);
REGISTER_COMPONENT(ItemConsumerForOneConsume);

namespace {
void ShowBlock(const Ref<DataSource>& block, const std::vector<std::string>& texts, size_t index) {
  SetShown(block, index < texts.size());
  if (!block || index >= texts.size()) return;
  AbilityStatus::ForDouble status;
  ReadJson(texts[index], status);
  block->SetSource(WriteJson(AbilityStatus::ParseForView(status)));
}

// One function serves both ports, because Setup is virtual and the dialog found on the screen
// decides how it shows the cost. The answer is false when the screen has no such dialog.
const FillPort<ItemDialogPorts> filled([](ItemDialogPorts& ports) {
  ports.setUpConsumer =
      ports.setUpCardConsumer = [](Object& screen, ItemDialogPorts::Consumption cost) {
        ItemConsumer* dialog = screen.Get<ItemConsumer>();
        if (dialog) dialog->Setup(std::move(cost));
        return dialog != nullptr;
      };
});
}  // namespace

int ItemConsumer::HeldOf(int id, const std::string& paidFor) {
  const ClientData& account = ClientData::instance();
  if (SerialDataInfo::GetDataTypeByID(id) != SerialDataInfo::Type::CARD) {
    return account.GetAmount(id);
  }
  // Cards have no amount, so they are counted singly: of three copies, one locked and one being
  // paid for, 1 is held.
  return static_cast<int>(std::ranges::count_if(account.myCards, [&](const auto& card) {
    return card && card->id == id && card->assetID != paidFor && !card->isLocked;
  }));
}

// ---- A row

void UIChangeStuff::Setup(const Stuff& target, int changeAmount, const std::string& paidFor) {
  targetStuff = target;
  paidFor_ = paidFor;
  SetActive(true);
  UpdatePredice(changeAmount);
}

// Can be called again with another amount for the same target. With 120 held, 3 times 50 requires
// 150 and predicts -30, which is shown as a text instead of a number.
void UIChangeStuff::UpdatePredice(int amount) {
  const int held = ItemConsumer::HeldOf(targetStuff.id, paidFor_);
  requireResult = int64_t{amount} * targetStuff.amount;
  prediceResult = held - requireResult;
  Stuff line = targetStuff;
  // The row takes an int, so the 64-bit product is clamped for it, while the labels and getters
  // keep the full number.
  line.amount = static_cast<int>(std::clamp<int64_t>(requireResult, 0, INT_MAX));
  Show(line, held);
  SetText(require, CountText(requireResult));
  if (!predice) return;
  predice->SetText(prediceResult < 0 ? Caption::Get("2_lobby_item_itemConsume_predicNotEnough")
                                     : CountText(prediceResult));
}

// ---- The dialog

void ItemConsumer::enabled() {
  UIViewFlow::enabled();
  for (const Ref<Arrangement>& table : tables) table->RepositionLater();
  // After Refuse there is no cost to list.
  if (scrollView && !isRefused) ShowList();
}

void ItemConsumer::ResetUI(bool withoutClearScrollView) {
  SetText(titleLabel, "");
  for (const Ref<Label>& line : MsgLabel) line->SetActive(false);
  if (scrollView && !withoutClearScrollView) scrollView->Clear();
}

void ItemConsumer::Setup(Consumption given) {
  ResetUI(true);
  cost = std::move(given);
  // Only a button that Refuse switched off is switched on again; a state set by other code stays.
  if (std::exchange(isRefused, false) && okBtn) okBtn->SetInteractable(true);
  SetText(titleLabel, cost.title);
  SetText(hintLabel, cost.hint);
  SetShown(hintLabel, !cost.hint.empty());
  ShowAbilities(cost.ability_json);
  // Lines beyond the labels are dropped, and labels beyond the lines stay hidden from ResetUI.
  for (size_t i = 0; i < std::min(MsgLabel.size(), cost.lines.size()); ++i) {
    MsgLabel[i]->SetText(cost.lines[i]);
    MsgLabel[i]->SetActive(!cost.lines[i].empty());
  }
  for (const Ref<Arrangement>& table : tables) table->RepositionLater();
  if (scrollView && IsActive()) ShowList();
}

void ItemConsumer::Refuse() {
  ResetUI(false);
  ShowAbilities({});
  // Clears both callbacks as well, so cancel then simply closes.
  cost = {};
  isRefused = true;
  if (okBtn) okBtn->SetInteractable(false);
}

void ItemConsumer::ShowAbilities(const std::vector<std::string>& ability_json) {
  ShowBlock(origAbility, ability_json, 0);
  ShowBlock(newAbility, ability_json, 1);
}

bool ItemConsumer::ShowCosts(int exceptID) {
  std::vector<Stuff> lines = cost.fixedConsume;
  std::erase_if(lines, [exceptID](const Stuff& line) { return line.id == exceptID; });
  scrollView->Show<UIChangeStuff>(lines, [paidFor = cost.assetID](UIChangeStuff& row, auto& line) {
    row.Setup(line, 1, paidFor);
  });
  // Skipped lines do not count here either, and an empty list can be paid.
  return std::ranges::all_of(
      lines, [this](const Stuff& line) { return HeldOf(line.id, cost.assetID) >= line.amount; });
}

std::shared_ptr<Card> ItemConsumer::ShowCard(UICard* cell, const std::string& assetID) {
  const auto& cards = ClientData::instance().myCards;
  const auto found = std::ranges::find_if(
      cards, [&](const auto& card) { return card && card->assetID == assetID; });
  // The search runs even where the layout has no cell, as callers use the result to decide whether
  // to refuse.
  std::shared_ptr<Card> card = found == cards.end() ? nullptr : *found;
  if (!cell) return card;
  cell->OriginResetAllData();
  cell->SetActive(card != nullptr);
  if (card) cell->Setup(0, card);
  return card;
}

void ItemConsumer::AfterQuestion(Action confirm) {
  // Without a question, or during the tutorial, the action runs directly.
  if (cost.preAsk_title.empty() || CorePorts::Current().inTutorial()) return confirm();
  UIPopUp_::Open(
      cost.preAsk_title, cost.preAsk_content,
      [self = Ref(this), confirm = std::move(confirm)] {
        // The dialog may be closed or gone by the time the player answers.
        if (self && self->IsActive()) confirm();
      },
      [] {});
}

// The action comes by value: it may set this dialog up again and replace cost, and the running
// function must survive that.
void ItemConsumer::CloseAnd(Action action) {
  Close();
  if (action) action();
}

void ItemConsumer::Ok() { CloseAnd(cost.okCB); }
void ItemConsumer::No() { CloseAnd(cost.noCB); }

// ---- With a card

void ItemConsumerForOneConsume::Setup(Consumption given) {
  // ShowCard stands first so that it also hides the cell for an empty ID, which is allowed here;
  // only an ID that matches no card is refused.
  const bool isKnown = ShowCard(cardUI.Get(), given.assetID) || given.assetID.empty();
  isKnown ? ItemConsumer::Setup(std::move(given)) : Refuse();
}

// Runs at each showing, so OK follows what the player can pay at that moment.
void ItemConsumerForOneConsume::ShowList() { okBtn->SetInteractable(ShowCosts()); }
