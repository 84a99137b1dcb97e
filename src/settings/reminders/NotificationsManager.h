// Hands the device its reminders when the player turns away from the game, and takes them all back
// when they return. The lobby makes it; it lasts from then on.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"
#include "engine/values/Clock.h"

struct NotificationInformation;

class NotificationsManager : public Component {
 public:
  static NotificationsManager& GetInstance();

  // With a group's name, the flag of ClientConfig that switches it off.
  static constexpr const char* prefix = "NotificationsManager_";
  static constexpr const char* channelID = "tollen_channel_id";
  static constexpr const char* channelName = "tollen_channel_name";

  static bool IsCanNotification(const std::string& group);
  // When the action points will be full; the smallest date while none is missing.
  void SetLastRecoverAPTime(DateTime time) { apMaxTime = time; }

  // The account tells now how long its tasks still last.
  void AccountIsFetched() { accountTime = Clock::Now(); }

  // Schedules everything anew.
  void Setup();
  // Takes back those to come and those that were shown.
  static void ClearNotification();

  void created() override;

 private:
  void Schedule(const NotificationInformation& entry, DateTime now) const;

  static inline Ref<NotificationsManager> _instance;
  DateTime apMaxTime = Clock::Now(), accountTime = Clock::Now();

  FIELDS(NotificationsManager, Component)
};
