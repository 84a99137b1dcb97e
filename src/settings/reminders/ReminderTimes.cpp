/*
 * Turns an entry into the moments at which the device should fire it. Of first asks MomentsOf
 * whether the entry follows the account; if so, each moment still ahead is written into a copy of
 * the entry, which then goes through FromDates like any other. FromDates finds a first time, moves
 * it by days or weeks until it is not past, and gives either one repeating time or a list up to
 * the end date. Nothing is stored here, and the caller passes in the clock.
 */
#include "settings/reminders/ReminderTimes.h"

#include <algorithm>
#include <iterator>
#include <optional>

#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "masterdata/lobby/NotificationData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "model/ClientData.h"
#include "model/features/Expedition.h"

namespace {
using Entry = NotificationInformation;
using Moments = std::vector<DateTime>;

constexpr TimeSpan kDay{TimeSpan::kPerDay}, kWeek{7 * TimeSpan::kPerDay};

bool HasWeekday(const Entry& entry) { return entry.weekdays >= 0 && entry.weekdays <= 6; }

std::optional<DateTime> FirstTime(const Entry& entry, DateTime now) {
  const bool hasBegin = entry.BeginDate() != DateTime::MinValue;
  if (hasBegin && entry.hourBegin < 0) return {};
  const DateTime day = hasBegin ? entry.BeginDate() : now;
  DateTime time(day.Year(), day.Month(), day.Day(),
                entry.hourBegin < 0 ? now.Hour() : entry.hourBegin, entry.minBegin, entry.secBegin);
  if (time < now) time += kDay;
  // Days forward to the wanted weekday: from day 5 to day 2 it is (2 - 5 + 7) % 7 = 4, and the
  // same day gives 0.
  if (HasWeekday(entry)) time += TimeSpan::FromDays((entry.weekdays - time.DayOfWeek() + 7) % 7);
  return time;
}

// The first of its repetitions that is not past.
DateTime CatchUp(DateTime time, TimeSpan step, DateTime now) {
  if (time >= now) return time;
  // Rounds up without overshooting an exact hit: 25 hours behind with a step of 24 gives 2 steps,
  // while exactly 24 hours behind gives 1 and lands on now.
  const int64_t steps = (now.Ticks() - time.Ticks() - 1) / step.ticks + 1;
  return time + TimeSpan{steps * step.ticks};
}

// When the expeditions of one kind can hold no more. The player's benefits do not count here, as
// they do on the screens (ExpeditionClock): they may be over by then.
Moments WhenFull(const ClientData& account, bool isEternal) {
  auto& config = ConfigIntData::GetInstance();
  Moments moments;
  for (const auto& expedition : account.myExpedition) {
    if (!expedition || !expedition->isStarted) continue;
    const auto record = ExpeditionData::GetInstance().GetDataInfo(expedition->id);
    const DateTime start = expedition->startDateTime();
    if (!record || record->isEternal != isEternal || start == DateTime::MinValue) continue;
    const double steps = isEternal ? config.GetConfig("2_lobby_expedition_accumulatedMax")
                                   : record->GetAccumulatedMax();
    const double seconds = isEternal ? 60.0 * config.GetConfig("2_lobby_expedition_perMinutes")
                                     : record->GetPerSecond();
    // For instance 48 steps of 10 minutes give 48 * 600 = 28800 seconds, so the moment is 8 hours
    // after the start. Values below 1 give none.
    if (steps >= 1 && seconds >= 1)
      moments.push_back(start + TimeSpan::FromSeconds(steps * seconds));
  }
  return moments;
}

// Where the server's hints tell how many seconds those tasks still lasted; null for other entries.
const char* HintSettingOf(const Entry& entry) {
  if (entry.IsTaskDateEnd()) return "z_hintKey_task_notification";
  if (entry.IsTaskDailyDateEnd()) return "z_hintKey_task_notification_daily";
  if (entry.IsTaskEventDailyDateEnd()) return "z_hintKey_task_notification_event_daily";
  if (entry.IsTaskEventDateEnd()) return "z_hintKey_task_notification_event";
  return nullptr;
}

// None for an entry that goes by its own dates.
std::optional<Moments> MomentsOf(const Entry& entry, const ClientData& account, DateTime apMaxTime,
                                 DateTime fetched) {
  if (entry.IsAPmax()) return Moments{apMaxTime};
  if (entry.IsExpeditionDone() || entry.IsExpeditionEvent()) {
    return WhenFull(account, entry.IsExpeditionDone());
  }
  const char* setting = HintSettingOf(entry);
  // No value here sends Of to the entry's own dates; the empty list below means that the entry
  // follows the account and has nothing to announce.
  if (!setting) return {};
  const int* left = account.myHints.Find(ConfigStringData::GetInstance().GetConfig(setting));
  if (!left || *left < 0) return Moments{};
  return Moments{fetched + TimeSpan::FromSeconds(static_cast<double>(*left) - entry.notifySec)};
}

Entry OnceAt(Entry entry, DateTime time) {
  entry.SetBeginDate(time);
  entry.SetEndDate(time);
  entry.SetHour(time.Hour());
  entry.SetMinute(time.Minute());
  entry.SetSecond(time.Second());
  return entry;
}
}  // namespace

std::vector<ReminderTimes::Time> ReminderTimes::FromDates(const Entry& entry, DateTime now) {
  const std::optional<DateTime> first = FirstTime(entry, now);
  if (!first) return {};
  const TimeSpan step = HasWeekday(entry) ? kWeek : kDay;
  if (entry.isLoop()) return {{CatchUp(*first, step, now), step}};

  // What has no end and does not repeat leaves today out, and so reaches a day further.
  const DateTime last = entry.EndDate() != DateTime::MinValue ? entry.EndDate() : *first + kDay;
  std::vector<Time> times;
  for (DateTime time = CatchUp(*first, step, now); time <= last && time < DateTime::MaxValue;
       time += step) {
    // A daily entry first due today at 9 with no end runs to tomorrow at 9: with loginIgnore only
    // tomorrow's time remains, without it both do.
    if (!entry.loginIgnore || time.Date() != now.Date()) times.push_back({time, {}});
  }
  return times;
}

std::vector<ReminderTimes::Time> ReminderTimes::Of(const Entry& entry, const ClientData& account,
                                                   DateTime apMaxTime, DateTime fetched,
                                                   DateTime now) {
  const std::optional<Moments> moments = MomentsOf(entry, account, apMaxTime, fetched);
  if (!moments) return FromDates(entry, now);
  std::vector<Time> times;
  for (const DateTime moment : *moments) {
    // Has to be dropped before FromDates, which would move a past moment on by a day. This also
    // takes out the smallest date that stands for full action points.
    if (moment <= now) continue;
    std::ranges::copy(FromDates(OnceAt(entry, moment), now), std::back_inserter(times));
  }
  return times;
}
