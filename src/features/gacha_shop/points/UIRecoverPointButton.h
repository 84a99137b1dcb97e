// The gauge of one kind of point, action points above all: how many there are, how many there can
// be and when the next one comes. Tapped, it offers to buy some.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"
#include "engine/values/DateTime.h"
#include "masterdata/quests/DefPointData.h"

class Arrangement;
class Label;

class UIRecoverPointButton : public Component {
 public:
  void InitializeData();
  void UpdateUI();
  // Works out where the action points stand.
  void UpdateAPTime();
  // Asks the server for them.
  void UpdateUserAP();
  void RecoverPoint();
  void RecoverCallback() { UpdateUI(); }
  RecordPtr<DefPointInformation> GetInfo() const { return defPointInfo; }
  bool checkInitializedFinished() const { return isInitializeFinished; }

  DefPointData::Type type = DefPointData::Type::none;
  Ref<Label> pointName, myPoint, pointMax, recoverTime;
  // Arranged anew after each update of the time.
  Ref<Arrangement> ApTable;
  // A caption around the countdown.
  std::string prefixKey;

  void enabled() override { InitializeData(); }
  void frame() override;

 private:
  bool IsAP() const { return type == DefPointData::Type::ap; }
  void ShowCountdown();
  void CheckOncePerSecond();
  void TellNotifications() const;
  bool HasRoomForRefill() const;
  bool IsButtonClosed() const;

  bool isInitializeFinished = false;
  RecordPtr<DefPointInformation> defPointInfo;
  // Seconds for each point.
  int recoverAPInterval = 180;
  int MaxAP = 0;
  // With the part of the next one that has passed.
  double NowAP = 0;
  double nextRecoverTimeDiff = 0;
  // Of the server; the smallest date while no point is missing.
  DateTime nextUpdateTime;
  // When `apTimer` reaches it, the server is asked.
  double nextRecoverAPTime = 0;
  double secondsTimer = 0;
  // Seconds since the server was last asked.
  double apTimer = 0;

  FIELDS(UIRecoverPointButton, Component, type, pointName, myPoint, pointMax, recoverTime, ApTable,
         prefixKey)
  OPERATIONS(UIRecoverPointButton, RecoverPoint, UpdateUI)
};
