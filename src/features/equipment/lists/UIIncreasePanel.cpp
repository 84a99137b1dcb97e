/*
 * Shows a price beside what it buys and sends the request when the player agrees. Open asks
 * findOffer for the numbers and fills the panel before activating it. Each account update asks
 * findOffer again, so the panel follows what the player holds and closes when no offer is left.
 * ClickDoAction sends the data on show and closes after a success.
 */
#include "features/equipment/lists/UIIncreasePanel.h"

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "lobby/LobbyMode.h"
#include "model/ClientData.h"
#include "ui/framework/screens/Ask.h"

REGISTER_COMPONENT(UIIncreasePanel);

using std::to_string;

bool UIIncreasePanel::Open(FindOffer findOffer, CallAPI callAPI, Callback apiCB,
                           const std::string& uiConfig) {
  IncreaseConsumeData data;
  if (!findOffer(data)) return false;
  const std::string key = uiConfig.empty() ? "2_lobby_increasePanel" : uiConfig;
  auto* panel = LobbyMode::instance->Screens().OpenUIByConfig<UIIncreasePanel>(key, false);
  // The answer tells whether there was an offer, so a panel that did not open still counts as
  // true.
  if (!panel) return true;
  panel->findOffer = std::move(findOffer);
  panel->data = std::move(data);
  panel->callAPI = std::move(callAPI);
  panel->apiCB = std::move(apiCB);
  panel->Show();
  panel->SetActive(true);
  return true;
}

void UIIncreasePanel::AccountFetched() {
  // Filled apart from data, so that a findOffer that answers false cannot leave the panel's own
  // numbers half written.
  IncreaseConsumeData offer;
  if (!findOffer(offer)) return Close();
  data = std::move(offer);
  Show();
}

void UIIncreasePanel::Show() {
  titleLabel->SetText(data.actionTitle);
  actionLabel->SetText(data.actionName);
  actionButton->SetStateCustom(data.actionState && data.actionState(data));

  const std::string& name = data.increase_targetName;
  // Held in 64 bits so that the sum below cannot overflow an int. A size of 100 with 10 more shows
  // 100 and 110.
  const int64_t now = data.increase_targetOrigin;
  increaseTitleLabel->SetText(Caption::Get("ui_increasePanel_increase_add", name));
  increaseAmountLabel->SetText(CountText(data.increase_targetAmount));
  increaseChangeTitleLabel->SetText(Caption::Get("ui_increasePanel_increase_change", name));
  increaseChangeAmountLabel->SetText(
      Caption::Get("ui_increasePanel_increase_change_format",
                   {CountText(now), CountText(now + data.increase_targetAmount)}));
  ShowCost();
  timesLabel->SetText(
      Caption::Get("ui_increasePanel_times_format",
                   {data.actionName, to_string(data.times_stillCan), to_string(data.times_max)}));
}

void UIIncreasePanel::ShowCost() {
  const auto item = ItemData::GetInstance().GetDataInfo(data.consume.id);
  const std::string name = item ? item->GetName() : "";
  // With 30 held and a price of 5, the change line shows 30 and 25.
  const int64_t held = ClientData::instance().GetAmount(data.consume.id);
  consumeTitleLabel->SetText(Caption::Get("ui_increasePanel_consume_amount", name));
  consumeAmountLabel->SetText(CountText(data.consume.amount));
  consumeChangeTitleLabel->SetText(Caption::Get("ui_increasePanel_consume_change", name));
  consumeChangeAmountLabel->SetText(
      Caption::Get("ui_increasePanel_consume_change_format",
                   {CountText(held), CountText(held - data.consume.amount)}));
}

Routine UIIncreasePanel::ClickDoAction() {
  if (data.actionState && !data.actionState(data)) co_return;
  constexpr Asking kIncrease{.captions = {.refused = "ui_increase_expandasset_apiFailed"},
                             .followsUp = true};
  if (!co_await Ask(kIncrease, callAPI, data)) co_return;
  // Copied first, since the callback may open this panel anew and so replace apiCB while it runs.
  if (const Callback done = apiCB) done(data);
  Close();
}
