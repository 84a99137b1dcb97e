/*
 * Picks the calendar's title and subtitle from their language tables through the shared loader.
 */
#include "model/account/LoginBonus.h"

#include "core/texts/LanguageLoader.h"

std::string LoginBonus::GetUITitle() const {
  return LanguageLoader::GetInstance().GetCaption(uiTitle);
}

std::string LoginBonus::GetUISubTitle() const {
  return LanguageLoader::GetInstance().GetCaption(uiSubTitle);
}
