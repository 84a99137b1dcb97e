/*
 * Keeps the options, the chosen index and the label in step, and fills the list with copies of a
 * template row. Open makes the rows before it shows the list; a tap on a row closes the list and
 * goes through SetIndex, which calls onChange. SetOptions only fits the index to the new options,
 * without an event, and remakes the rows of an open list.
 */
#include "engine/widgets/DropDown.h"

#include <algorithm>

#include "engine/widgets/EventListener.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Sprite.h"

REGISTER_COMPONENT(DropDown);

namespace {
Rect AreaIn(const Object& child) {
  const Widget* widget = child.Get<Widget>();
  const Rect area = widget ? widget->Area() : Rect{{}, child.Size()};
  // The child's area in its parent's space, by position alone; scale and rotation are not counted.
  return {area.center + child.Position().XY(), area.size};
}

void Mark(const Object& row, bool isChosen) {
  Sprite* sprite = row.Get<Sprite>();
  const std::string name = sprite ? sprite->SpriteName() + "-chosen" : "";
  if (isChosen && sprite && sprite->GetAtlas() && sprite->GetAtlas()->Find(name))
    sprite->SetSpriteName(name);
}
}  // namespace

void DropDown::created() {
  if (row) row->SetActive(false);
  if (list) list->SetActive(false);
  ShowChoice();
}

void DropDown::disabled() { Close(); }

void DropDown::SetOptions(std::vector<std::string> options) {
  options_ = std::move(options);
  const int last = static_cast<int>(options_.size()) - 1;
  // The upper limit is applied last, so that no options give -1. With 3 options, 5 becomes 2 and
  // -1 becomes 0.
  index_ = std::min(std::max(index_, 0), last);
  ShowChoice();
  if (IsOpen()) MakeRows();
}

void DropDown::SetIndex(int index) {
  if (index < 0 || index >= static_cast<int>(options_.size()) || index == index_) return;
  index_ = index;
  ShowChoice();
  onChange.Invoke(GetObject(), static_cast<double>(index));
}

void DropDown::ShowChoice() {
  // An index of -1 turns into a huge number here, fails the comparison and leaves the label empty.
  const auto index = static_cast<size_t>(index_);
  if (label) label->SetText(index < options_.size() ? options_[index] : "");
}

bool DropDown::IsOpen() const { return list && list->IsActiveSelf(); }

void DropDown::Open() {
  if (!list || !row) return;
  MakeRows();
  list->SetActive(true);
}

void DropDown::Close() {
  if (list) list->SetActive(false);
}

void DropDown::MakeRows() {
  for (const Ref<Object>& old : std::exchange(rows_, {}))
    if (old) old->Destroy();
  const Widget* widget = list->Get<Widget>();
  const auto areaOfList = [&] { return widget ? widget->Area() : Rect{{}, list->Size()}; };
  const Rect first = AreaIn(*row);
  // The template's distance from the list's top serves as the margin at both ends. Rows of 40 with
  // a margin of 10 make a list of 220 for 5 options.
  const float margin = areaOfList().Top() - first.Top();
  const float height = first.size.y;
  list->SetSize({list->Size().x, height * static_cast<float>(options_.size()) + 2 * margin});

  // The list's area is asked for again because SetSize has changed it. The template moves along to
  // the new top, so the next call measures the same margin.
  Rect place = {{first.center.x, areaOfList().Top() - margin - height / 2}, first.size};
  Cover(*row, place);
  for (size_t i = 0; i < options_.size(); ++i, place.center.y -= height) {
    Object& made = Object::Copy(*row, {list.Get(), Object::CopyOptions::Active::Yes});
    Cover(made, place);
    Mark(made, static_cast<int>(i) == index_);
    if (Label* caption = made.GetInChildren<Label>(true)) caption->SetText(options_[i]);
    EventListener::Of(made).onClick = [this, i](Object&) {
      Close();
      SetIndex(static_cast<int>(i));
    };
    rows_.push_back(made);
  }
}

void DropDown::OnClick() { IsOpen() ? Close() : Open(); }

void DropDown::OnSelect(bool isSelected) {
  const Object* now = EventSystem::Selected();
  // A tap on a row takes the selection from this control before the click comes. Closing then
  // would hide the row, and a hidden row gets no click.
  if (!isSelected && !(now && list && now->IsChildOf(*list))) Close();
}
