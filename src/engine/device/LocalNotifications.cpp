/*
 * Keeps reminders in memory and shows those due through notify-send at each Update.
 */
#include "engine/device/LocalNotifications.h"

#include "engine/device/StartProgram.h"
#include "engine/values/Clock.h"

void DesktopNotifications::Schedule(const LocalNotification& notification) {
  scheduled_.push_back(notification);
}

void DesktopNotifications::Update() {
  DateTime now = Clock::Now();
  for (LocalNotification& notification : scheduled_) {
    if (notification.fireTime > now) continue;
    StartProgram({"notify-send", "--", notification.title, notification.text});
    // However long the machine slept, a missed reminder comes once.
    bool repeats = notification.repeatInterval > TimeSpan{};
    // A daily reminder for 9:00, met three days later at 10:00, moves on to 9:00 tomorrow.
    while (repeats && notification.fireTime <= now) {
      notification.fireTime += notification.repeatInterval;
    }
  }
  // Repeating ones are in the future by now, so only single ones already shown go.
  std::erase_if(scheduled_, [now](const LocalNotification& n) { return n.fireTime <= now; });
}
