// The dialogs that say what an action takes, and what it changes. They send nothing themselves:
//
//   dialog->Setup({.assetID = card.assetID, .fixedConsume = costs, .okCB = ..., .title = title});
//   dialog->SetActive(true);
//
// ItemUse::OpenItemConsume does both. OK and cancel close the dialog before the caller's action
// runs, so that it may open the next one.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "lobby/ports/ItemDialogPorts.h"
#include "ui/framework/cells/CostLine.h"
#include "ui/framework/screens/UIViewFlow.h"

class Arrangement;
class BaseScrollView;
class Button;
class DataSource;
class Label;
class UICard;
struct Card;

// A row of the cost list.
class UIChangeStuff : public CostLine {
 public:
  // Where the cost is a card, the one that it is paid for does not count as held.
  void Setup(const Stuff& target, int changeAmount, const std::string& paidFor = {});
  void UpdatePredice(int amount);
  int64_t GetRequireResult() const { return requireResult; }
  // Below 0 when the player cannot pay.
  int64_t GetPrediceResult() const { return prediceResult; }

 private:
  // For layouts that show the bare numbers.
  Ref<Label> require, predice;
  Stuff targetStuff;
  std::string paidFor_;
  int64_t requireResult = 0, prediceResult = 0;

  FIELDS(UIChangeStuff, CostLine, require, predice)
};

class ItemConsumer : public UIViewFlow {
 public:
  using Action = ItemDialogPorts::Action;
  using Consumption = ItemDialogPorts::Consumption;

  // Of a card, the unlocked copies beside the one that is paid for.
  static int HeldOf(int id, const std::string& paidFor);

  virtual void ResetUI(bool withoutClearScrollView);
  // One that is shown redraws itself.
  virtual void Setup(Consumption cost);
  virtual void Ok();
  virtual void No();

  void enabled() override;

 protected:
  ItemConsumer() { isRootUI = false; }
  template <typename T>
  friend struct ComponentTypeMaker;

  // Each time it is shown. The plain dialog leaves OK as it is.
  virtual void ShowList() { ShowCosts(); }
  // A row for each line but those of that id; true when all of them can be paid.
  bool ShowCosts(int exceptID = -1);
  void ShowAbilities(const std::vector<std::string>& ability_json);
  // Puts the caller's question first, where there is one.
  void AfterQuestion(Action confirm);
  void CloseAnd(Action action);
  // After a set-up for something that the player does not own: nothing is left to confirm.
  void Refuse();
  // Finds the player's card and shows it; an empty id and an unknown one hide the cell.
  std::shared_ptr<Card> ShowCard(UICard* cell, const std::string& assetID);

  Consumption cost;
  bool isRefused = false;

  Ref<Label> titleLabel, hintLabel;
  std::vector<Ref<Label>> MsgLabel;
  std::vector<Ref<Arrangement>> tables;
  Ref<BaseScrollView> scrollView;
  Ref<Button> okBtn;
  Ref<DataSource> origAbility, newAbility;

  FIELDS(ItemConsumer, UIViewFlow, titleLabel, hintLabel, MsgLabel, tables, scrollView, okBtn,
         origAbility, newAbility)
  OPERATIONS(ItemConsumer, Ok, No)
};

// The same with the card that it is paid for. It can be confirmed only by who can pay.
class ItemConsumerForOneConsume : public ItemConsumer {
 public:
  void Setup(Consumption cost) override;

 private:
  void ShowList() override;

  Ref<UICard> cardUI;

  FIELDS(ItemConsumerForOneConsume, ItemConsumer, cardUI)
};
