/*
 * Turns the stored fields of a reminder into what callers use: texts, dates and its kind. Dates
 * are kept as text, so the setters format them and the getters parse them again at each call.
 */
#include "masterdata/lobby/NotificationData.h"

#include "core/texts/LanguageLoader.h"

REGISTER_TABLE(NotificationData, "Notification.json");

namespace {
constexpr std::string_view kDateFormat = "yyyy/MM/dd HH:mm:ss";

std::string Choose(const std::string& overwrite, const LanguageTable& text) {
  return overwrite.empty() ? LanguageLoader::GetInstance().GetCaption(text) : overwrite;
}
// A text that cannot be parsed is treated like a missing date.
DateTime Read(const std::string& date) { return DateTime::Parse(date).value_or(DateTime()); }
}  // namespace

std::string NotificationInformation::GetTitle() const { return Choose(overwriteTitle, title); }
std::string NotificationInformation::GetContent() const {
  return Choose(overwriteContent, content);
}

DateTime NotificationInformation::BeginDate() const { return Read(dateBegin); }
DateTime NotificationInformation::EndDate() const { return Read(dateEnd); }
void NotificationInformation::SetBeginDate(DateTime date) {
  // The format ends at seconds, so finer parts are lost.
  dateBegin = date.ToString(kDateFormat);
}
void NotificationInformation::SetEndDate(DateTime date) { dateEnd = date.ToString(kDateFormat); }

// An unreadable end date also counts as none here, and loginIgnore rules the repetition out.
bool NotificationInformation::isLoop() const {
  return EndDate() == DateTime::MinValue && !loginIgnore;
}

bool NotificationInformation::isSpecialCase() const {
  return IsAPmax() || IsExpeditionDone() || IsExpeditionEvent() || IsTaskDateEnd() ||
         IsTaskEventDateEnd() || IsTaskDailyDateEnd();
}
