// Reminders that the device shows at a set time while the player is away.
#pragma once

#include <string>
#include <vector>

#include "engine/values/Color.h"
#include "engine/values/DateTime.h"

struct LocalNotification {
  std::string title, text;
  std::string smallIcon, largeIcon;
  Color color;
  // In the device's time zone.
  DateTime fireTime;
  // Zero: shown once.
  TimeSpan repeatInterval;
};

class LocalNotifications {
 public:
  virtual ~LocalNotifications() = default;

  // The channel under which the player finds these notifications in the device's settings.
  virtual void Initialize(const std::string& channelID, const std::string& channelName,
                          const std::string& description) = 0;
  virtual void RequestPermission() = 0;
  virtual bool PermissionPending() const = 0;
  virtual void Schedule(const LocalNotification& notification) = 0;
  // Takes back those still to come and those already shown.
  virtual void CancelAll() = 0;
  // Called every second or so while the program runs, for devices that keep no schedule themselves.
  virtual void Update() {}
};

// Shows what is due as long as the program runs, also with its window in the background.
class DesktopNotifications final : public LocalNotifications {
 public:
  void Initialize(const std::string&, const std::string&, const std::string&) override {}
  void RequestPermission() override {}
  bool PermissionPending() const override { return false; }
  void Schedule(const LocalNotification& notification) override;
  void CancelAll() override { scheduled_.clear(); }
  void Update() override;

  const std::vector<LocalNotification>& Scheduled() const { return scheduled_; }

 private:
  std::vector<LocalNotification> scheduled_;
};
