// The base of screens whose toggles are tabs: each shows one page and closes the others. A toggle
// names the host in its template, "onChange": "UIOpenPanel.ClickToggleCB".
// Source: TabHosts.cpp
#pragma once

#include <vector>

#include "ui/framework/screens/UIViewFlow.h"

class Toggle;

enum class TOGGLE_GROUP : int { UI_ROOT = 10, UI_Library = 11 };

class TabHost : public UIViewFlow {
 public:
  // For the toggle whose change is being told.
  void ClickToggleCB();
  // -1 while none is on.
  int GetActiveToggleIndex() const;

  TOGGLE_GROUP group = TOGGLE_GROUP::UI_ROOT;
  std::vector<Ref<Toggle>> uiToggle;

  void created() override;
  void enabled() override;

 protected:
  // The toggle is on.
  virtual void ShowPageOf(Toggle&) {}

  // No page has been shown yet; the toggle that begins on says so by itself.
  bool isFirstTime = true;

 private:
  FIELDS(TabHost, UIViewFlow, group, uiToggle)
  OPERATIONS(TabHost, ClickToggleCB)
};
