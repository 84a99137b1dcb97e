/*
 * Draws one pot from the account's farming record that has the same slot ID. UpdateStatus takes
 * over the record's seed and end time, settles the state and then calls Refresh, which shows the
 * object, picture and texts for that state. This happens when the component is enabled, at each
 * UpdateFarming event, and in each frame while something grows.
 */
#include "features/expeditions/garden/FarmingSlot.h"

#include "core/Ports.h"
#include "core/scenes/EventNote.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Sprite.h"
#include "model/ClientData.h"
#include "model/features/FarmingInfo.h"

REGISTER_COMPONENT(FarmingSlot);

namespace {
using Events = EventNote::EventNote;
using EventNote::EventName;

// It is a sprout while more than this share of its time is left.
constexpr double kSproutShare = 0.7;
}  // namespace

void FarmingSlot::enabled() {
  Events::RegisterEvent(EventName::UpdateFarming,
                        EventNote::Handler<&FarmingSlot::UpdateFarmingEventCB>(this));
  UpdateStatus();
}

void FarmingSlot::disabled() {
  // Takes back the registration made in enabled(), so the event name and the handler have to match
  // it.
  Events::RemoveEvent(EventName::UpdateFarming,
                      EventNote::Handler<&FarmingSlot::UpdateFarmingEventCB>(this));
}

void FarmingSlot::frame() {
  // Only a growing pot changes with time alone; the other two states wait for the event.
  if (status == SlotStatus::Growing) UpdateStatus();
}

void FarmingSlot::UpdateStatus() {
  const auto plot = FindFirst(ClientData::instance().myFarming,
                              [this](const FarmingInfo& info) { return info.slotID == slotID; });
  if (plot && plot->seedID > 0) {
    // This can run in each frame, so the item is looked up only when the seed changes. The
    // comparison has to come before `seedID` is overwritten. An empty pot resets it to -1, so
    // planting the same seed again looks it up anew.
    if (seedID != plot->seedID) seedItemInfo = ItemData::GetInstance().GetDataInfo(plot->seedID);
    seedID = plot->seedID;
    endTime = TimePeriod("", plot->endTime, 0);
    const bool isRipe = endTime.IsExpiredTime(CorePorts::Current().serverTime());
    SetStatus(isRipe ? SlotStatus::CanReceive : SlotStatus::Growing);
  } else {
    seedID = -1;
    SetStatus(SlotStatus::Idle);
  }
  Refresh();
}

void FarmingSlot::SetStatus(SlotStatus newStatus) {
  if (newStatus == status) return;
  // Sent before `status` is overwritten, as the event carries both the old and the new state.
  Events::TriggerEvent(EventName::UIFarmingSlotStatusUpdate,
                       EventNote::UIFarmingSlotStatusUpdateEventData(
                           slotID, static_cast<int>(status), static_cast<int>(newStatus)));
  status = newStatus;
}

void FarmingSlot::Refresh() {
  idleObject->SetActive(status == SlotStatus::Idle);
  growingObject->SetActive(status == SlotStatus::Growing);
  canReceiveObject->SetActive(status == SlotStatus::CanReceive);
  plant->SetSpriteName(PictureName());
  if (status == SlotStatus::Idle) return;
  const std::string name = seedItemInfo ? seedItemInfo->GetName() : "";
  if (status == SlotStatus::CanReceive) return canReceiveSeedNameLabel->SetText(name);
  growingSeedNameLabel->SetText(name);
  growingReaminTimeLabel->SetText(
      Caption::Get("2_lobby_farming_hint_processing", endTime.GetTC_RestTime()));
}

std::string FarmingSlot::PictureName() const {
  if (status == SlotStatus::Idle) return "pot-empty";
  if (!seedItemInfo || seedItemInfo->paramS1.empty()) return "pot-sprout";
  if (status == SlotStatus::CanReceive) return seedItemInfo->paramS1 + "-ripe";
  // With a `param1` of 600 the limit is 420: 421 seconds left still give the sprout, 420 the
  // growing picture.
  const bool isYoung = endTime.GetRestTime().TotalSeconds() > kSproutShare * seedItemInfo->param1;
  return isYoung ? "pot-sprout" : seedItemInfo->paramS1 + "-growing";
}

void FarmingSlot::OnClick() { clickCallback.Invoke(GetObject(), Ref<Object>(GetObject())); }

void FarmingSlot::SetSelected(bool isSelected) { selectedObject->SetActive(isSelected); }
