/*
 * Wraps two callback dialogs as routines that return an optional. An answer stores its value and
 * then calls done, which ends the wait; declining calls done alone, so the optional stays empty.
 */
#include "ui/framework/screens/Questions.h"

#include <functional>
#include <memory>

#include "engine/loop/Called.h"
#include "ui/framework/screens/UIPopUpOptions.h"

RoutineOf<std::optional<std::string>> AskForText(std::string title, std::string message,
                                                 UIPopUpInputData rules) {
  // Shared with the callback, so a dialog that keeps it after this routine has ended still writes
  // to live memory.
  const auto typed = std::make_shared<std::optional<std::string>>();
  co_await Called([&](std::function<void()> done) {
    const auto take = [typed, done](const std::string& text) {
      *typed = text;
      // Comes after the store, since the routine may resume here and read the value.
      done();
    };
    // The address of rules holds during the wait, because the parameter lives in the routine's
    // frame.
    UIPopUpInput::Open(title, message, take, done, &rules);
  });
  co_return *typed;
}

RoutineOf<std::optional<int>> AskForOption(std::string title, std::string message,
                                           std::vector<std::string> options) {
  const auto chosen = std::make_shared<std::optional<int>>();
  co_await Called([&](std::function<void()> done) {
    const auto take = [chosen, done](int index) {
      *chosen = index;
      done();
    };
    UIPopUpOptions::Options rows;
    for (const std::string& option : options) rows.push_back({option, take});
    UIPopUpOptions::Open(title, message, std::move(rows), done);
  });
  co_return *chosen;
}
