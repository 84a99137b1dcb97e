// A small calendar in which a birthday is picked. It knows no year, and so no 29 February.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class Button;
class Grid;
class Label;

class ChooseDate : public Component {
 public:
  using Chosen = std::function<void(int month, int day)>;

  // Hidden; null without a root or such a screen. Empty names mean the configured one.
  static ChooseDate* GetUI(Object* root, std::string bundle = {}, std::string asset = {});
  static int DaysIn(int month);

  // Shows it. Today stands in for what is no date.
  void Setup(Chosen cb, int month, int day, const std::string& title, const std::string& message);
  void ChangeMonth_next() { ShowMonth(select_month + 1); }
  void ChangeMonth_last() { ShowMonth(select_month - 1); }
  // By the name of its cell.
  void ChangeDay(const std::string& name);
  void Ok();
  void Close() { SetActive(false); }
  // The day, or the first where the month has none such.
  int CheckDay(int day) const { return day > DaysIn(select_month) ? 1 : day; }

 private:
  void ShowMonth(int number);
  void ShowDays();
  void AddCell();

  Ref<Label> titleLabel, messageLabel, selectResultLabel, month;
  Ref<Grid> week_grid;
  Ref<Button> dayCell;
  // Lies on the chosen day.
  Ref<Object> selectDay;
  Ref<Button> btn_month_next, btn_month_last;
  bool closeUIWhenOK = true;

  int select_month = 1, select_day = 1;
  Chosen okCB;
  std::vector<Ref<Object>> dayList;

  FIELDS(ChooseDate, Component, titleLabel, messageLabel, selectResultLabel, month, week_grid,
         dayCell, selectDay, btn_month_next, btn_month_last, closeUIWhenOK)
  OPERATIONS(ChooseDate, ChangeMonth_next, ChangeMonth_last, ChangeDay, Ok, Close)
};
