/*
 * Matches a pool of tab copies to a list of entries by index. A click runs from the tab's signal
 * to the bar, which then tells its tabs which of them was clicked; each redraws itself through
 * UpdateDisplay. The light tab has no bar and passes its key to a callback.
 */
#include "ui/framework/tabs/UITabVer2.h"

#include "engine/objects/Object.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"

REGISTER_COMPONENT(UITabVer2);
REGISTER_COMPONENT(UITabObjectVer2);
REGISTER_COMPONENT(UITabObject_light);

// ---- A tab

void UITabObjectVer2::Setup(std::shared_ptr<IUITabVer2Data> data) {
  this->data = std::move(data);
  UpdateDisplay();
}

void UITabObjectVer2::SetSelectState(bool isSelecting) {
  this->isSelecting = isSelecting;
  UpdateDisplay();
}

void UITabObjectVer2::UpdateDisplay() { SetShown(selectingObject, isSelecting); }

// ---- The bar

void UITabVer2::Initialize(DataList dataList) {
  tabDataList = std::move(dataList);
  if (!table || !tabPrefab) return;
  // Copies that have been destroyed leave empty references, which the loop below would follow
  // without a check.
  std::erase_if(tabObjectList, [](const auto& tab) { return !tab; });
  while (tabObjectList.size() < tabDataList.size()) AddTab();
  // With five copies and three entries, the first three get new data and the last two are only
  // hidden, ready for a longer list.
  for (size_t i = 0; i < tabObjectList.size(); ++i) {
    const bool isUsed = i < tabDataList.size();
    if (isUsed) tabObjectList[i]->Setup(tabDataList[i]);
    tabObjectList[i]->SetActive(isUsed);
  }
  table->RepositionLater();
}

void UITabVer2::AddTab() {
  Object& copy = Object::Copy(tabPrefab->GetObject(), {.parent = &table->GetObject(),
                                                       .active = Object::CopyOptions::Active::No});
  auto* tab = copy.Get<UITabObjectVer2>();
  // The reference is tested at the click, since the tab may outlive its bar.
  tab->AddOnClickListener([self = Ref(this)](UITabObjectVer2& clicked) {
    if (self) self->ClickTabCallback(clicked);
  });
  tabObjectList.emplace_back(tab);
}

void UITabVer2::ClickTabCallback(UITabObjectVer2& clicked) {
  for (const Ref<UITabObjectVer2>& tab : tabObjectList) {
    if (tab) tab->SetSelectState(tab.Get() == &clicked);
  }
}

void UITabVer2::enabled() {
  if (!clickFirstOnEnable || tabDataList.empty() || tabObjectList.empty()) return;
  if (tabObjectList.front()) tabObjectList.front()->ClickTab();
}

// ---- The light tab

void UITabObject_light::enabled() { SetShown(isSelectThis, isThis); }

void UITabObject_light::OnClk() {
  // Callback and key are copied first, so the call may replace either member while it runs.
  if (const auto choose = cb) choose(std::string(key));
}
