/*
 * Keeps the device's scheduled reminders in step with whether the player is in the game. Losing
 * the focus runs Setup, which turns the entries of NotificationData into notifications through
 * ReminderTimes; gaining it cancels them. The ports let the lobby report the two times on which
 * that depends, when the account was fetched and when the action points are full, and GetInstance
 * creates the component on first use.
 */
#include "settings/reminders/NotificationsManager.h"

#include "core/settings/ClientConfig.h"
#include "engine/device/Device.h"
#include "engine/device/LocalNotifications.h"
#include "engine/input/Focus.h"
#include "engine/objects/Object.h"
#include "lobby/ports/ReminderPorts.h"
#include "masterdata/lobby/NotificationData.h"
#include "model/ClientData.h"
#include "settings/reminders/ReminderTimes.h"

REGISTER_COMPONENT(NotificationsManager);

namespace {
const FillPort<ReminderPorts> started([](ReminderPorts& port) {
  port.start = [] { NotificationsManager::GetInstance().AccountIsFetched(); };
});
const FillPort<ReminderPorts> told([](ReminderPorts& ports) {
  ports.tellWhenPointsAreFull = [](DateTime time) {
    NotificationsManager::GetInstance().SetLastRecoverAPTime(time);
  };
});

LocalNotifications& Service() { return *Device::Current().notifications; }
}  // namespace

NotificationsManager& NotificationsManager::GetInstance() {
  if (!_instance) {
    Object& object = Object::Create("NotificationsManager");
    object.KeepAcrossScenes();
    _instance = object.Add<NotificationsManager>();
  }
  return *_instance;
}

void NotificationsManager::created() {
  Service().Initialize(channelID, channelName, "Game notifications");
  ClearNotification();
  // Whatever the player answers, the device is given the schedule.
  Service().RequestPermission();
  // The listener may outlive the component, so it holds a reference and does nothing once that is
  // gone.
  Focus::Main().Listen([self = Ref(this)](bool hasFocus) {
    if (self) hasFocus ? ClearNotification() : self->Setup();
  });
}

bool NotificationsManager::IsCanNotification(const std::string& group) {
  // The stored flag says off, so the answer is its opposite.
  return !ClientConfig::Get<bool>(prefix + group);
}

void NotificationsManager::ClearNotification() { Service().CancelAll(); }

void NotificationsManager::Setup() {
  // Without this a second Setup would schedule each reminder twice.
  ClearNotification();
  const auto entries = NotificationData::GetInstance().GetDataInfos();
  if (!entries) return;
  // One reading of the clock serves every entry, so that none is measured against a later moment.
  const DateTime now = Clock::Now();
  for (const NotificationInformation& entry : *entries) {
    if (IsCanNotification(entry.group)) Schedule(entry, now);
  }
}

void NotificationsManager::Schedule(const NotificationInformation& entry, DateTime now) const {
  for (const auto& time :
       ReminderTimes::Of(entry, ClientData::instance(), apMaxTime, accountTime, now)) {
    Service().Schedule({.title = entry.GetTitle(),
                        .text = entry.GetContent(),
                        .smallIcon = "icon_small",
                        .largeIcon = "icon_0",
                        .color = {1, 0, 0, 1},
                        .fireTime = time.fireTime,
                        .repeatInterval = time.repeatInterval});
  }
}
