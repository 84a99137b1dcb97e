// The calendar of one login bonus: a cell for each day, and what is said about today's reward. It
// only shows; the server gives. The lobby's queue opens it once a day (LobbyPopUps.h).
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "lobby/commands/Destinations.h"
#include "ui/framework/screens/UIViewAnimate.h"

class Label;
class UITemplateCard;
struct LoginBonus;
struct LoginBonusObject;

class UILoginBonusObject : public Component {
 public:
  // Shows the cell, unless the entry is that of another day.
  void Setup(bool isGot, const LoginBonusObject& entry, int today);

  int day = 0;

 private:
  Ref<Label> dayLabel;
  Ref<UITemplateCard> bonus;
  // Given on an earlier day, and given today.
  Ref<Object> received, todayReceived;

  FIELDS(UILoginBonusObject, Component, day, dayLabel, bonus, received, todayReceived)
};

class UILoginBonusPanel : public UIViewAnimate, public LoginBonusScreen {
 public:
  bool Open(const std::string& campaign, std::function<void()> closed) override;
  // It is destroyed some seconds later, unless it is opened again.
  void Close();

 private:
  // Null when there is nothing to show.
  const LoginBonus* BonusToShow(const std::string& campaign) const;
  void ShowDays(const LoginBonus& bonus);
  std::string PeriodOf(const LoginBonus& bonus) const;

  std::vector<Ref<UILoginBonusObject>> bonusList;
  // Any of these may be missing.
  Ref<Label> timeLabel, titleLabel, subTitleLabel, msg;
  Ref<Object> MsgWidget;
  // Empty: those of the language.
  std::string timeFormat_begin, timeFormat_end;
  // Off for one that stands inside another screen.
  bool isDialog = true;

  std::function<void()> closeCB;
  RoutineHandle selfDestruction_;

  FIELDS(UILoginBonusPanel, UIViewAnimate, timeLabel, timeFormat_begin, timeFormat_end, bonusList,
         titleLabel, subTitleLabel, msg, MsgWidget, isDialog)
  OPERATIONS(UILoginBonusPanel, Close)
};

// Shows the player's calendars, also those whose reward for today is still to come.
class OpenLoginBonusButton : public Component {
 public:
  void Trigger();

 private:
  FIELDS(OpenLoginBonusButton, Component)
  OPERATIONS(OpenLoginBonusButton, Trigger)
};
