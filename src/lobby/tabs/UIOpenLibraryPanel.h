// The host of the collection. Its pages stand in its own template, one for each toggle.
// Source: TabHosts.cpp
#pragma once

#include <memory>
#include <vector>

#include "lobby/tabs/TabHost.h"

class Label;
class UITemplateCard;
struct Asset;

class UIOpenLibraryPanel : public TabHost {
 public:
  void Close() override;
  // Other names for ClickToggleCB, which prepares both pages.
  void ClickTask() { ClickToggleCB(); }
  void ClickEquipment() { ClickToggleCB(); }
  // Shows the first in the details.
  void ClickEquipmentCB(const std::vector<std::shared_ptr<Asset>>& assets);
  void UpdateTabLabel();

  // In the order of the toggles.
  std::vector<Ref<Object>> uiList;
  // Any of these may be missing.
  Ref<Object> uiTaskPanel, equipmentPanel;
  Ref<UITemplateCard> equipmentInfo;
  Ref<Label> achivementTabLabel, cardTabLabel, monsterTabLabel, equipmentTabLabel;

  void enabled() override;

 protected:
  void ShowPageOf(Toggle& toggle) override;

 private:
  void PreparePages();

  FIELDS(UIOpenLibraryPanel, TabHost, uiList, uiTaskPanel, equipmentPanel, equipmentInfo,
         achivementTabLabel, cardTabLabel, monsterTabLabel, equipmentTabLabel)
  OPERATIONS(UIOpenLibraryPanel, ClickTask, ClickEquipment)
};
