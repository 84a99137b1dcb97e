// The frame of a paged console. Its controls can be bound, and do nothing: LogSystem is the log on
// the screen.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class Label;
class ScrollView;

class DebugLogWidgetController : public Component {
 public:
  void ClearLog() {}
  void ToggleConsole() {}
  void CloseConsole() {}
  void PrevPage() {}
  void NextPage() {}
  void OpenStory() {}

  Ref<Label> currentPageLabel, maxPageLabel;
  Ref<ScrollView> scrollView;
  Ref<Object> consoleRoot;
  std::vector<std::string> currentLogs;
  int logPerPage = 30, currentPage = 0, maxPage = 0;

 private:
  FIELDS(DebugLogWidgetController, Component, currentPageLabel, maxPageLabel, scrollView,
         consoleRoot, logPerPage)
  OPERATIONS(DebugLogWidgetController, ClearLog, ToggleConsole, CloseConsole, PrevPage, NextPage,
             OpenStory)
};
