// A lobby button that the server steers: whether and when it shows, and the notice that it opens.
#pragma once

#include <string>

#include "core/LanguageTable.h"
#include "masterdata/TimeWindow.h"

struct ButtonControllerDataByServer : TimeWindow {
  std::string GetPopupTitle() const;
  std::string GetPopupMsg() const;

  std::string key;
  bool invisible = false;
  LanguageTable popup_title, popup_message;
  std::string pictrue_bundleName, pictrue_assetName;
  FIELDS(ButtonControllerDataByServer, void, key, invisible, TIME_WINDOW, popup_title,
         popup_message, pictrue_bundleName, pictrue_assetName)
};
