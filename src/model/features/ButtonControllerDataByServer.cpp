/*
 * Turns the title and message tables of the button's notice into the captions that LanguageLoader
 * gives for them.
 */
#include "model/features/ButtonControllerDataByServer.h"

#include "core/texts/LanguageLoader.h"

std::string ButtonControllerDataByServer::GetPopupTitle() const {
  return LanguageLoader::GetInstance().GetCaption(popup_title);
}

std::string ButtonControllerDataByServer::GetPopupMsg() const {
  return LanguageLoader::GetInstance().GetCaption(popup_message);
}
