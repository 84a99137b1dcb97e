// Asks whether to pay for more of something, such as room in the bag, and sends the caller's
// request:
//
//   UIIncreasePanel::Open(FindOffer, [](const IncreaseConsumeData&, ServerAPI::callback_sro done) {
//     return ServerAPI::UseItem(UseItemType::USE, -1, std::move(done));
//   }, [this](const IncreaseConsumeData&) { Refresh(); });
//
// It stays open after a failure, with what can be had then.
#pragma once

#include <functional>
#include <string>

#include "masterdata/items/Stuff.h"
#include "ui/framework/screens/UIViewFlow.h"

class Button;
class Label;
struct ServerResponseObject;

struct IncreaseConsumeData {
  // What grows, by how much, and how large it is now.
  std::string increase_targetName;
  int increase_targetAmount = 0, increase_targetOrigin = 0;
  Stuff consume;
  int times_stillCan = 0, times_max = 0;
  // What stands on the panel, and on its button.
  std::string actionTitle, actionName;
  // Whether it may be done; without this it may not.
  std::function<bool(const IncreaseConsumeData&)> actionState;
};

class UIIncreasePanel : public UIViewFlow {
 public:
  using CallAPI = std::function<bool(const IncreaseConsumeData& data,
                                     std::function<void(ServerResponseObject&)> done)>;
  using Callback = std::function<void(const IncreaseConsumeData& data)>;

  // Writes down the next offer; false when there is none.
  using FindOffer = std::function<bool(IncreaseConsumeData& data)>;

  // Answers false when there is nothing to offer. `apiCB` follows a success. `uiConfig` names
  // another layout than the usual one.
  static bool Open(FindOffer findOffer, CallAPI callAPI, Callback apiCB,
                   const std::string& uiConfig = {});
  Routine ClickDoAction();
  void AccountFetched() override;

  Ref<Label> titleLabel, timesLabel;
  Ref<Label> increaseTitleLabel, increaseAmountLabel;
  Ref<Label> increaseChangeTitleLabel, increaseChangeAmountLabel;
  Ref<Label> consumeTitleLabel, consumeAmountLabel;
  Ref<Label> consumeChangeTitleLabel, consumeChangeAmountLabel;
  Ref<Button> actionButton;
  Ref<Label> actionLabel;

 private:
  void Show();
  void ShowCost();

  FindOffer findOffer;
  IncreaseConsumeData data;
  CallAPI callAPI;
  Callback apiCB;

  FIELDS(UIIncreasePanel, UIViewFlow, titleLabel, increaseTitleLabel, increaseAmountLabel,
         increaseChangeTitleLabel, increaseChangeAmountLabel, consumeTitleLabel, consumeAmountLabel,
         consumeChangeTitleLabel, consumeChangeAmountLabel, timesLabel, actionButton, actionLabel)
  OPERATIONS(UIIncreasePanel, ClickDoAction)
};
