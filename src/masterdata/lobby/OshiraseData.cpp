/*
 * Looks up an announcement's texts through the language loader and parses its date, where
 * unreadable text counts like a missing date.
 */
#include "masterdata/lobby/OshiraseData.h"

#include "core/texts/LanguageLoader.h"

std::string OshiraseInformation::GetCaption() const {
  return LanguageLoader::GetInstance().GetCaption(caption);
}
std::string OshiraseInformation::GetInfo() const {
  return LanguageLoader::GetInstance().GetCaption(info);
}

DateTime OshiraseInformation::GetDate() const {
  return DateTime::Parse(date).value_or(DateTime::MaxValue);
}
