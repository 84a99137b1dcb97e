// The dialog of a pick-one box: which of its contents, and how many boxes. It is the dialog that
// asks how many of a thing, with a list from which that thing is chosen.
#pragma once

#include "lobby/ports/ItemDialogPorts.h"
#include "ui/framework/quantities/UIQualitySelection.h"

class BaseScrollView;
struct GachaRateInfo;

class UIChoiceBox : public UIQualitySelection {
 public:
  // Shows the dialog, with the first content chosen.
  void Setup(ItemDialogPorts::ChoiceBox box);

  void disabled() override { box_ = {}; }

 private:
  void ChooseContent(const GachaRateInfo& line);

  Ref<BaseScrollView> scrollView;
  Ref<Label> itemNameLabel;
  ItemDialogPorts::ChoiceBox box_;

  FIELDS(UIChoiceBox, UIQualitySelection, scrollView, itemNameLabel)
};
