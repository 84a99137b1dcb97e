/*
 * Builds the viewer's lists from templates and turns clicks and slider moves into calls. An item
 * list copies a hidden entry for each line and gives it the callback to run. The choice panel
 * stores no table of choices: it writes each one into its toggle's name and reads it back when the
 * toggle fires. The camera panel converts between slider values from 0 to 1 and places within its
 * limits.
 */
#include "devtools/viewer/UIDebugPanels.h"

#include <algorithm>
#include <utility>

#include "engine/objects/Object.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Toggle.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

REGISTER_COMPONENT(UIDebugItem);
REGISTER_COMPONENT(UIDebugItemList);
REGISTER_COMPONENT(UIDebugAudioList);
REGISTER_COMPONENT(UIDebugAnimation);
REGISTER_COMPONENT(UIDebugCameraSetting);

// ---- Entries

void UIDebugItem::OnEvent() {
  Toggle->SetValue(true);
  if (Callback) Callback(*this);
}

// The template itself is never a line of the list. Its copies start hidden too, which is why
// AddItem turns each one on after filling it.
void UIDebugItemList::created() { Item->SetActive(false); }

void UIDebugItemList::AddItem(const std::string& id, const std::string& title,
                              const std::string& subtitle, const std::string& category,
                              UIDebugItem::Action callback) {
  Object& line = Object::Copy(Item->GetObject(), &Grid->GetObject());
  line.SetName(id);
  UIDebugItem& item = *line.Get<UIDebugItem>();
  item.ID = id;
  item.Title->SetText(title);
  item.Subtitle->SetText(subtitle);
  item.DataType = category;
  item.Callback = std::move(callback);
  line.SetActive(true);
  UIDebugItems.emplace_back(&item);
}

void UIDebugItemList::Clear() {
  // The member is emptied before the first object is destroyed, so isExist no longer finds the old
  // ids.
  for (const auto& item : std::exchange(UIDebugItems, {})) item->GetObject().Destroy();
  scrollView->ResetPosition();
}

bool UIDebugItemList::isExist(const std::string& id) const {
  return std::ranges::any_of(UIDebugItems, [&](const auto& item) { return item->ID == id; });
}

void UIDebugItemList::RepositionNow() {
  Grid->Reposition();
  scrollView->ResetPosition();
}

// ---- Choices

void UIDebugAnimation::Setup(const Choices& choices, Chosen chosen, const Choices& subChoices,
                             Chosen subChosen) {
  // Both callbacks are replaced on each call, even by empty ones, so no choice reaches the
  // receiver of an earlier setup.
  callback = std::move(chosen);
  subCallback = std::move(subChosen);
  SetActive(true);
  list->Clear();
  list->SetSort(BaseScrollView::SortByNumericNameAscending);
  std::vector<BaseScrollViewObject*> cells;
  for (const std::string& choice : choices) {
    BaseScrollViewObject& cell = *list->CreateObject();
    // The third choice, "05", becomes "002#05". The number in front keeps the given order when the
    // list sorts by name, and ToggleAnimation cuts the choice out again.
    cell.SetupUID(Format("{0:000}#{1}", static_cast<int>(cells.size()), choice));
    cell.GetObject().GetInChildren<Label>(true)->SetText(choice);
    // `cells` is empty only for the first choice, so that one starts switched on and the others
    // off.
    cell.GetComponent<Toggle>()->SetValueQuietly(cells.empty());
    cells.push_back(&cell);
  }
  list->MergeUpdate(cells, 0);
  ShowSubChoices(subChoices);
}

void UIDebugAnimation::ShowSubChoices(const Choices& subChoices) {
  for (const auto& toggle : std::exchange(subToggleList, {})) toggle->Destroy();
  for (const std::string& choice : subChoices) {
    Object& toggle = Object::Copy(*subToggle, &subGrid->GetObject());
    // Named by position, counted from 0 before the toggle is added. SubToggle passes on this
    // number, not the caption.
    toggle.SetName(std::to_string(subToggleList.size()));
    toggle.GetInChildren<Label>(true)->SetText(choice);
    toggle.SetActive(true);
    subToggleList.emplace_back(&toggle);
  }
  subGrid->Reposition();
}

void UIDebugAnimation::ToggleAnimation() {
  const Toggle* toggle = Toggle::Current();
  // A change of choice also concerns the toggle that goes off; only the one that is now on may
  // call back.
  if (!toggle || !toggle->Value() || !callback) return;
  const std::string& name = toggle->GetObject().Name();
  // Cuts at the first '#', so a choice may contain further ones. A name without any is passed on
  // whole, as npos + 1 wraps to 0.
  callback(name.substr(name.find('#') + 1));
}

void UIDebugAnimation::SubToggle() {
  const Toggle* toggle = Toggle::Current();
  if (toggle && toggle->Value() && subCallback) subCallback(toggle->GetObject().Name());
}

// ---- The camera

void UIDebugCameraSetting::enabled() {
  const Vec3 place = CameraMain->GetObject().Position();
  // The reverse of SetHeight and SetDistance, so the sliders start where the camera stands. With
  // heights from 0.2 to 1.5, a camera at 0.85 gives 0.5. Each maximum must differ from its
  // minimum, or this divides by zero.
  CameraHeight->SetValue((place.y - minH) / (maxH - minH));
  CameraDistance->SetValue((-place.z - minD) / (maxD - minD));
  ShowPlace(place);
}

void UIDebugCameraSetting::SetHeight() {
  Vec3 place = CameraMain->GetObject().Position();
  place.y = minH + CameraHeight->Value() * (maxH - minH);
  ShowPlace(place);
}

void UIDebugCameraSetting::SetDistance() {
  Vec3 place = CameraMain->GetObject().Position();
  // The camera stands on the negative side of z, so the distance is negated. With limits 1 and 6,
  // a slider at 0.5 gives 3.5 and thus z = -3.5.
  place.z = -(minD + CameraDistance->Value() * (maxD - minD));
  ShowPlace(place);
}

void UIDebugCameraSetting::ShowPlace(Vec3 place) {
  CameraMain->GetObject().SetPosition(place);
  H->SetText(Format("{0:0.00}f", place.y));
  D->SetText(Format("{0:0.00}f", -place.z));
}
