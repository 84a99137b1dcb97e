// The tasks of one pass, with its name, its end and a panel that its record names; or a fixed list
// of tasks that the template names.
#pragma once

#include <vector>

#include "features/events/tasks/UITaskPanel.h"

struct QualificationInformation;

class UITaskPanel_campaign : public UITaskPanel, public CampaignTaskScreen {
 public:
  void SetQualifyID(int qualifyID) override { this->qualifyID = qualifyID; }
  void ShowList() override;

  void enabled() override;

 private:
  void ShowPass();
  void ShowExtraPanel(const QualificationInformation* pass);

  Ref<Label> title, vipEndTime;
  Ref<Object> prefabRoot;
  // Below 1: `taskIDs`.
  int qualifyID = -1;
  std::vector<int> taskIDs;
  SortOrder defaultOrder = SortOrder::ASCENDING;
  Ref<Object> extraPrefab;

  FIELDS(UITaskPanel_campaign, UITaskPanel, title, vipEndTime, prefabRoot, qualifyID, taskIDs,
         defaultOrder)
};
