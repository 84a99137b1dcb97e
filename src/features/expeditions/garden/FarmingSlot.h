// One pot of the garden. The server owns what grows there; the pot follows the account's record and
// the server's clock, so it ripens without a request.
#pragma once

#include "core/time/TimePeriod.h"
#include "engine/objects/EventList.h"
#include "engine/objects/Object.h"
#include "masterdata/items/ItemData.h"

class Label;
class Sprite;
namespace EventNote {
struct IEventData;
}

class FarmingSlot : public Component {
 public:
  enum class SlotStatus { Idle = 0, Growing = 1, CanReceive = 2 };

  int SlotID() const { return slotID; }
  SlotStatus Status() const { return status; }

  void UpdateStatus();
  void Refresh();
  void OnClick();
  void SetSelected(bool isSelected);

  void enabled() override;
  void frame() override;
  void disabled() override;

 private:
  void UpdateFarmingEventCB(const EventNote::IEventData*) { UpdateStatus(); }
  void SetStatus(SlotStatus newStatus);
  std::string PictureName() const;

  int slotID = 0;
  // Its $value is the pot's object.
  EventList clickCallback;
  Ref<Object> idleObject, growingObject, canReceiveObject, selectedObject;
  Ref<Label> growingReaminTimeLabel, growingSeedNameLabel, canReceiveSeedNameLabel;
  // A seed's `paramS1` names its pictures: "lemon" for "lemon-growing" and "lemon-ripe".
  Ref<Sprite> plant;

  SlotStatus status = SlotStatus::Idle;
  int seedID = -1;
  RecordPtr<ItemInformation> seedItemInfo;
  TimePeriod endTime;

  FIELDS(FarmingSlot, Component, slotID, clickCallback, idleObject, growingObject, canReceiveObject,
         selectedObject, growingReaminTimeLabel, growingSeedNameLabel, canReceiveSeedNameLabel,
         plant)
  OPERATIONS(FarmingSlot, OnClick)
};
