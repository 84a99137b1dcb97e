/*
 * Lists the past draws of one gacha. Setup stores the id and then activates the panel; once
 * enabled, the panel hides its list and starts a query, and Fill hands each row of the answer to a
 * UIGachaLogItem. The id has to be stored before the panel is shown, because the query reads it
 * from there.
 */
#include "features/gacha_shop/draw/UIGachaLogPanel.h"

#include <string>
#include <utility>

#include "core/texts/Caption.h"
#include "core/time/TimePeriod.h"
#include "engine/values/Json.h"
#include "engine/widgets/Label.h"
#include "features/gacha_shop/shop/ShopAPI.h"
#include "model/things/Log_Gacha.h"
#include "net/LogResult.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/lists/BaseUITable.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(UIGachaLogItem);
REGISTER_COMPONENT(UIGachaLogPanel);

void UIGachaLogItem::Setup(const Log_Gacha& data) {
  nameLabel->SetPlain(true);
  nameLabel->SetText(data.name);
  timeLabel->SetText(TimePeriod::GetTimeFormat(Caption::Get("3_gacha_log_time"), data.createdAt));
  // The widgets are fixed in number: with five of them and three results, the first three are
  // filled and the last two hidden. Results beyond the widgets are not shown here.
  for (size_t i = 0; i < rewards.size(); ++i) {
    if (i < data.result.size()) rewards[i]->Setup(static_cast<int>(i), data.result[i]);
    rewards[i]->SetActive(i < data.result.size());
  }
  extraRewardTable->Show<UITemplateCard>(
      data.extraResult,
      [](UITemplateCard& cell, const Stuff& line, int index) { cell.Setup(index, line); });
  hasExtraRewards->SetActive(!data.extraResult.empty());
}

void UIGachaLogPanel::Setup(int id) {
  _ids = {id};
  SetActive(true);
}

void UIGachaLogPanel::Close() {
  // Forgets the id, so Setup has to run again before the next showing.
  _ids.clear();
  UIViewFlow* screen = GetComponent<UIViewFlow>();
  screen ? screen->Close() : SetActive(false);
}

void UIGachaLogPanel::enabled() {
  if (!scrollView) return Close();
  // Until the answer it shows neither the last gacha's rows nor that there are none.
  scrollView->SetActive(false);
  StartRoutine(Query());
}

Routine UIGachaLogPanel::Query() {
  const Answer answer = co_await Ask({.followsUp = true, .showsFailure = false},
                                     ServerAPI::QueryLog, std::string("gacha"), _ids, Json());
  // A lost answer closes the panel once the player has seen the failure. A refusal just pops up
  // its text, and the panel stays open with the list hidden.
  if (answer.isLost) {
    co_await ShowFailure({}, answer);
    co_return Close();
  }
  if (!answer && !answer.errorRes.empty()) UIPopUpNoReply::Quick(answer.errorRes);
  APIData::LogResult<Log_Gacha> reply;
  if (answer && ReadJson(answer.text, reply)) Fill(std::move(reply.list));
}

void UIGachaLogPanel::Fill(std::vector<Log_Gacha> rows) {
  scrollView->SetActive(true);
  scrollView->Show<UIGachaLogItem>(
      std::move(rows), [](UIGachaLogItem& row, const Log_Gacha& draw) { row.Setup(draw); });
}
