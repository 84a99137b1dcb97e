// A lobby button that the server steers: whether and when it shows, and the notice that it opens.
#pragma once

#include <string>

#include "core/texts/LanguageTable.h"
#include "masterdata/lobby/InvisibleButtonData.h"

struct ButtonControllerDataByServer : InvisibleButtonInformation {
  std::string GetPopupTitle() const;
  std::string GetPopupMsg() const;

  LanguageTable popup_title, popup_message;
  std::string pictrue_bundleName, pictrue_assetName;
  FIELDS(ButtonControllerDataByServer, InvisibleButtonInformation, popup_title, popup_message,
         pictrue_bundleName, pictrue_assetName)
};
