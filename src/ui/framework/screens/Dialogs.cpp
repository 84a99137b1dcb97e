/*
 * Turns the message box's callbacks into something a routine can await. Inform and Confirm each
 * give the buttons a shared, still empty choice, open the box, and wait until a button fills the
 * choice or the box is lost.
 */
#include "ui/framework/screens/Dialogs.h"

#include <memory>
#include <optional>

#include "engine/objects/Object.h"
#include "ui/framework/screens/UIPopUp_.h"

namespace {
using Choice = std::shared_ptr<std::optional<bool>>;

UIPopUp_::Action Choosing(Choice choice, bool value) {
  return [choice = std::move(choice), value] { *choice = value; };
}

// The box keeps its callbacks after an answer, and drops them when it is given new ones.
Routine WaitFor(Choice choice) {
  // One owner is the caller's local, the other this parameter. Confirm's two callbacks add at
  // least two more, so a count back at 2 means that the box has dropped them and no answer can
  // come.
  constexpr long kWaitingRoutines = 2;
  const auto isOver = [&] {
    return choice->has_value() || choice.use_count() <= kWaitingRoutines || !UIPopUp_::ins ||
           !UIPopUp_::ins->GetObject().IsActiveSelf();
  };
  if (!isOver()) co_await Until(isOver);
}
}  // namespace

Routine Inform(std::string title, std::string message) {
  const auto choice = std::make_shared<std::optional<bool>>();
  UIPopUp_::Open(title, message, Choosing(choice, true));
  co_await WaitFor(choice);
}

RoutineOf<bool> Confirm(std::string title, std::string message, std::string yesText,
                        std::string noText) {
  const auto choice = std::make_shared<std::optional<bool>>();
  UIPopUp_::Open(title, message, Choosing(choice, true), Choosing(choice, false), yesText, noText);
  co_await WaitFor(choice);
  // A box that went away unanswered counts as no.
  co_return choice->value_or(false);
}
