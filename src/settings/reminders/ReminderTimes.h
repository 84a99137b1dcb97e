// When the device reminds the player of an entry of NotificationData: a matter of the entry, the
// account and the clock alone. All times are those of the device's zone.
#pragma once

#include <vector>

#include "engine/values/DateTime.h"

struct ClientData;
struct NotificationInformation;

namespace ReminderTimes {

struct Time {
  DateTime fireTime;
  // Zero: once.
  TimeSpan repeatInterval;
};

// By the entry's own dates. None lies in the past.
std::vector<Time> FromDates(const NotificationInformation& entry, DateTime now);
// The same for most entries; those of action points, expeditions and tasks follow the account,
// which was fetched at `fetched`.
std::vector<Time> Of(const NotificationInformation& entry, const ClientData& account,
                     DateTime apMaxTime, DateTime fetched, DateTime now);

}  // namespace ReminderTimes
