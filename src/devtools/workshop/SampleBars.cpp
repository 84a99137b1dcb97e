// A sample screen with the bars that lists have. It writes down what they have told it.
#include <any>
#include <memory>
#include <string>
#include <vector>

#include "engine/values/TextFormat.h"
#include "engine/widgets/Label.h"
#include "lobby/LobbyMode.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "ui/framework/lists/UIDropdown.h"
#include "ui/framework/screens/UIViewFlow.h"
#include "ui/framework/sorting/DisplayTypeData.h"
#include "ui/framework/sorting/UISortNFilterHint.h"
#include "ui/framework/tabs/UITab.h"
#include "ui/framework/tabs/UITabVer2.h"
#include "ui/framework/tabs/UITag.h"
#include "ui/framework/tabs/UITagSelectPanel.h"

// A tab that shows a name. SampleBars hands the names over as Data objects, and each tab reads its
// own back through `data`.
class SampleTab : public UITabObjectVer2 {
 public:
  struct Data : IUITabVer2Data {
    std::string name;
  };

  void UpdateDisplay() override {
    UITabObjectVer2::UpdateDisplay();
    // The cast is not checked, so a bar of these tabs may be given nothing but SampleTab::Data.
    label->SetText(static_cast<const Data&>(*data).name);
  }

  Ref<Label> label;

 private:
  FIELDS(SampleTab, UITabObjectVer2, label)
};

class SampleBars : public UIViewFlow {
 public:
  void ChooseTags();

  Ref<UISortNFilterHint> sortBar;
  Ref<UITab> tabs;
  Ref<UITabVer2> kinds;
  Ref<UIDropdown> areas;
  Ref<UITag> tags;
  Ref<Label> state;

  void created() override;
  void enabled() override;

 private:
  void ShowState();

  // The number from the dropdown's last callback, 0 until one has come; the items themselves count
  // from 1.
  int lamp_ = 0;
  std::vector<int> chosenTags_;

  FIELDS(SampleBars, UIViewFlow, sortBar, tabs, kinds, areas, tags, state)
  OPERATIONS(SampleBars, ChooseTags)
};

REGISTER_COMPONENT(SampleTab);
REGISTER_COMPONENT(SampleBars);

void SampleBars::created() {
  UITabVer2::DataList names;
  for (const auto& kind : EquipTypeData::GetInstance().GetDataInfos(false)) {
    auto data = std::make_shared<SampleTab::Data>();
    data->name = kind->GetName();
    names.push_back(data);
  }
  kinds->Initialize(names);

  // Shared by all twenty items. The number has to be stored as an int, as any_cast<int> throws on
  // any other type.
  auto go = [this](const std::any& lamp) {
    lamp_ = std::any_cast<int>(lamp);
    ShowState();
  };
  std::vector<UIDropdownItem::Data> lamps;
  for (int lamp = 1; lamp <= 20; ++lamp) lamps.push_back({Format("Lamp {0}", lamp), lamp, go});
  areas->Setup(lamps, 1);
}

void SampleBars::enabled() {
  UIViewFlow::enabled();
  // Both bars only say that something has changed; ShowState then asks them what it is.
  sortBar->Initialize(DisplayTypeData::CARD, [this] { ShowState(); });
  tabs->Initialize(DisplayTypeData::CARD, [this] { ShowState(); });
  ShowState();
}

// Reads the bars anew at each call, and only the lamp from a field. Each filter brings its own
// space in front: "a" and "b" become " a b", so that the last line is "all of: a b" or "any of: a
// b".
void SampleBars::ShowState() {
  std::string filters;
  for (const std::string& entry : sortBar->GetFilterList()) filters += " " + entry;
  state->SetText(Format("tab {0}, lamp {1}\nby {2} {3}\n{4} of:{5}", tabs->activeTab, lamp_,
                        sortBar->GetSortType(),
                        sortBar->GetOrder() == SortOrder::ASCENDING ? "up" : "down",
                        sortBar->isIntersection ? "all" : "any", filters));
}

void SampleBars::ChooseTags() {
  // The choice is kept because the next opening hands it to the panel again. The tags on this
  // screen are set up from the same list.
  auto closed = [this](const std::vector<int>& chosen, bool) {
    chosenTags_ = chosen;
    tags->Setup(TagData::GetInstance().GetVisibleDataInfos(chosen));
  };
  LobbyMode::instance->GetTagSelectUI()->Setup(
      TagData::GetInstance().GetTagIDByUsage(TagData::Usage::UserProfile), chosenTags_, closed,
      "What shall others know about you?", 2);
}
