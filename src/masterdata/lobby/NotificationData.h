// What the device reminds the player of while the game is closed.
#pragma once

#include <string>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "engine/values/DateTime.h"
#include "masterdata/Table.h"

struct NotificationInformation {
  std::string GetTitle() const;
  std::string GetContent() const;

  // The smallest date where there is none.
  DateTime BeginDate() const;
  DateTime EndDate() const;
  void SetBeginDate(DateTime date);
  void SetEndDate(DateTime date);
  void SetHour(int hour) { hourBegin = hour; }
  void SetMinute(int minute) { minBegin = minute; }
  void SetSecond(int second) { secBegin = second; }
  // Comes again every day or week.
  bool isLoop() const;

  // ---- What it tells of. The time of a special case follows from the state of the account.
  bool isSpecialCase() const;
  bool IsAPmax() const { return group == "apMax"; }
  bool IsExpeditionDone() const { return group == "expeditionDone"; }
  bool IsExpeditionEvent() const { return group == "expeditionEvent"; }
  bool IsTaskDateEnd() const { return group == "taskDateEnd"; }
  bool IsTaskEventDateEnd() const { return group == "taskEventDateEnd"; }
  bool IsTaskDailyDateEnd() const { return group == "taskDailyDateEnd"; }
  // Not among the special cases: whoever schedules it asks.
  bool IsTaskEventDailyDateEnd() const { return group == "taskEventDailyDateEnd"; }

  LanguageTable title, content;
  // Take the place of the others where not empty.
  std::string overwriteTitle, overwriteContent;
  std::string key;
  std::string group;
  std::string dateBegin, dateEnd;
  // 0 is Sunday; outside 0 to 6: every day.
  int weekdays = -1;
  int hourBegin = -1, minBegin = 0, secBegin = 0;
  // For tasks: so long before their end.
  int notifySec = 0;
  bool loginIgnore = false;
  FIELDS(NotificationInformation, void, title, overwriteTitle, content, overwriteContent, key,
         group, dateBegin, dateEnd, weekdays, hourBegin, minBegin, secBegin, notifySec, loginIgnore)
};

class NotificationData : public Table<NotificationInformation> {
 public:
  static NotificationData& GetInstance() { return Singleton<NotificationData>(); }
  NotificationData() : Table("Notification") {}

  std::shared_ptr<const Records> GetDataInfos() const { return GetTable(); }
};
