/*
 * Keeps one month and one day within a calendar without years and shows them as a grid of day
 * cells. Setup settles a valid start; month buttons and cells then change the selection, and both
 * end in ShowDays, which fits the day to the month and redraws. Ok reports the pair to the
 * callback given to Setup.
 */
#include "story/avatar/ChooseDate.h"

#include <algorithm>
#include <utility>

#include "core/files/FileManager.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "net/ServerUtil.h"

REGISTER_COMPONENT(ChooseDate);

ChooseDate* ChooseDate::GetUI(Object* root, std::string bundle, std::string asset) {
  if (!root) return nullptr;
  auto& config = ConfigStringData::GetInstance();
  if (bundle.empty()) bundle = config.GetConfig("ui_chooseDate_uiBundle");
  if (asset.empty()) asset = config.GetConfig("ui_chooseDate_uiAsset");
  Object* screen = FileManager::OpenUI(bundle, asset, root, false);
  return screen ? screen->Get<ChooseDate>() : nullptr;
}

int ChooseDate::DaysIn(int month) {
  if (month == 2) return 28;
  // Up to July the odd months have 31 days, from August the even ones. July: true == true, 31;
  // August: false == false, 31; September: false == true fails, 30.
  return (month <= 7) == (month % 2 == 1) ? 31 : 30;
}

void ChooseDate::Setup(Chosen cb, int newMonth, int day, const std::string& title,
                       const std::string& message) {
  SetActive(true);
  okCB = std::move(cb);
  SetText(titleLabel, title);
  SetText(messageLabel, message);
  const DateTime today = ServerUtil::serverTime();
  select_month = newMonth >= 1 && newMonth <= 12 ? newMonth : today.Month();
  // The month is settled first because CheckDay measures against it. For February 30 with today
  // the 31st, CheckDay(31) gives 1.
  select_day = day >= 1 && day <= DaysIn(select_month) ? day : CheckDay(today.Day());
  ShowMonth(select_month);
}

void ChooseDate::ShowMonth(int number) {
  // The months do not wrap: a step on from 12 stays at 12.
  select_month = std::clamp(number, 1, 12);
  SetText(month, std::to_string(select_month));
  if (btn_month_next) btn_month_next->SetStateCustom(select_month < 12);
  if (btn_month_last) btn_month_last->SetStateCustom(select_month > 1);
  ShowDays();
}

void ChooseDate::ShowDays() {
  const int dayMax = DaysIn(select_month);
  // Going from January 31 to February leaves 28, which then stays when the month changes again.
  select_day = std::clamp(select_day, 1, dayMax);
  SetText(selectResultLabel,
          Caption::Get("1_lobby_changeBirth_result",
                       {std::to_string(select_month), std::to_string(select_day)}));
  if (!week_grid || !dayCell) return;
  while (std::cmp_less(dayList.size(), dayMax)) AddCell();
  // Surplus cells are hidden and kept for longer months; February hides 29 to 31 if they exist.
  for (size_t i = 0; i < dayList.size(); ++i) dayList[i]->SetActive(std::cmp_less(i, dayMax));
  week_grid->Reposition();
  // Read after Reposition, since that is what moves the cells.
  if (selectDay) selectDay->SetWorldPosition(dayList[select_day - 1]->WorldPosition());
}

void ChooseDate::AddCell() {
  // The number follows from the count, so cells must be appended in order; ShowDays relies on day
  // n lying at n - 1.
  const size_t day = dayList.size() + 1;
  Object& cell = Object::Copy(dayCell->GetObject(), &week_grid->GetObject());
  cell.SetName(Format("{0:00}", day));
  Ref(cell.GetInChildren<Label>(true))->SetText(std::to_string(day));
  cell.Get<Button>()->onClick.Set(
      [self = Ref(this), name = cell.Name()] { self->ChangeDay(name); });
  dayList.emplace_back(cell);
}

void ChooseDate::ChangeDay(const std::string& name) {
  int64_t day = 0;
  if (!ParseJsonKey(name, day)) return LogWarning("parse int failed:" + name);
  select_day = static_cast<int>(std::clamp<int64_t>(day, 1, 31));
  ShowDays();
}

void ChooseDate::Ok() {
  // Closing comes first, so a callback that calls Setup again leaves the calendar open.
  if (closeUIWhenOK) Close();
  if (const Chosen chosen = okCB) chosen(select_month, select_day);
}
