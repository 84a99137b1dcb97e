/*
 * Offers options as table rows and answers with the index of the chosen one. Msg prepares the box
 * and starts ShowOptions, a coroutine that fills the table before it shows the dialog. A click
 * goes from the row's ClickThis through the callback given to Setup on to Choose, which closes the
 * dialog before the option's own callback runs.
 */
#include "ui/framework/screens/UIPopUpOptions.h"

#include "core/scenes/CoRoutineHub.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Label.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/lists/BaseUITable.h"
#include "ui/framework/lists/BaseUITableObject.h"
#include "ui/framework/screens/DialogStore.h"

REGISTER_COMPONENT(UIPopUpOptions);
REGISTER_COMPONENT(UIPopUpOptions_selection);

void UIPopUpOptions::InitUIPopUp(Object* parent, UIPopUpOptions* dialog) {
  if (ins) return;
  if (parent) {
    Object* made = DialogAsset({}, {}, "2_lobby_popupOptions").Open(*parent);
    if (made) ins = made->Get<UIPopUpOptions>();
  } else {
    ins = dialog;
  }
}

void UIPopUpOptions::Open(const std::string& caption, const std::string& message, Options options,
                          Action decline, const std::string& declineText) {
  if (ins) {
    return ins->Msg(caption, message, std::move(options), std::move(decline), declineText);
  }
  if (decline) decline();
}

void UIPopUpOptions::Msg(const std::string& caption, const std::string& message, Options options,
                         Action decline, const std::string& declineText) {
  Prepare(caption, message);
  // Must follow Prepare, which hides the buttons and clears the callbacks. No confirm button is
  // shown, as picking a row confirms.
  ShowDecline(std::move(decline), declineText);
  CoRoutineHub::GetInstance().StartRoutine(ShowOptions(std::move(options)));
}

Routine UIPopUpOptions::ShowOptions(Options options) {
  // If request 1 still waits for its rows when Msg starts request 2, request_ is 2 by the time the
  // first resumes, and it leaves the showing to the second.
  const int request = ++request_;
  const Ref<UIPopUpOptions> self(this);
  const auto setUp = [self, options](int index, BaseUITableObject& row, bool& isShown) {
    auto* selection = row.GetComponent<UIPopUpOptions_selection>();
    isShown = selection;
    // The table shows every row, whatever it is told.
    if (!selection) return row.SetActive(false);
    const UIPopUpOptionData& option = options[static_cast<size_t>(index)];
    // Copies the option, so the row can still be clicked after this coroutine and its list are
    // gone.
    const auto choose = [self, option](int chosen) {
      if (self) self->Choose(option, chosen);
    };
    selection->Setup(index, choose, option.option_langKey);
  };
  if (option_uiTable) {
    option_uiTable->SetSort(BaseScrollView::SortByNumericNameAscending);
    co_await option_uiTable->ShowList(options, setUp);
  }
  // Tests self first, because reading request_ touches the dialog, which may have gone during the
  // wait.
  if (self && request == request_) SetActive(true);
}

void UIPopUpOptions::Choose(const UIPopUpOptionData& option, int index) {
  Answer([callback = option.clickCallback, index] {
    if (callback) callback(index);
  });
}

void UIPopUpOptions_selection::Setup(int index, std::function<void(int index)> clickCB,
                                     const std::string& text) {
  index_ = index;
  clickCB_ = std::move(clickCB);
  if (label) label->SetText(text);
}

void UIPopUpOptions_selection::ClickThis() {
  // Calls a copy, since the click may lead to a new Setup of this row, which replaces clickCB_
  // during the call.
  if (const auto callback = clickCB_) callback(index_);
}
