// Chooses one of a few texts from a list that opens on a tap. The list grows with its rows, which
// are copies of one; the chosen row's sprite shows the picture NAME-chosen, where the atlas has it.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/EventList.h"
#include "engine/widgets/TouchTarget.h"

class Label;

class DropDown : public TouchTarget {
 public:
  // Also when code chooses. Passes on the index.
  EventList onChange;

  const std::vector<std::string>& Options() const { return options_; }
  // The index stays where it can.
  void SetOptions(std::vector<std::string> options);
  // -1 when there is no option.
  int Index() const { return index_; }
  void SetIndex(int index);

  void Open();
  void Close();
  bool IsOpen() const;

  Ref<Label> label;  // shows what is chosen
  Ref<Object> list;  // stands in a panel above its surroundings
  Ref<Object> row;   // a child of the list

  void created() override;
  void disabled() override;
  void OnClick() override;
  void OnSelect(bool isSelected) override;
  bool IsControl() const override { return true; }

 private:
  std::vector<std::string> options_;
  int index_ = 0;
  std::vector<Ref<Object>> rows_;

  void ShowChoice();
  void MakeRows();

  FIELDS(DropDown, TouchTarget, onChange, options_, index_, label, list, row)
  OPERATIONS(DropDown, Open, Close, SetIndex)
};
