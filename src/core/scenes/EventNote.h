// Tells screens that the account has changed, without its knowing them.
//
//   EventNote::EventNote::RegisterEvent(EventNote::EventName::UpdateItem,
//                                       EventNote::Handler<&UIShop::RefreshItems>(this));
//
// with `void RefreshItems(const EventNote::IEventData* data)`. Components register in `enabled` and
// remove the same handler in `disabled`.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/objects/Ref.h"

namespace EventNote {

enum class EventName {
  EquipmentLockChange,
  UpdateLocalTotalCardBp,
  UpdateUserData,
  UpdateAsset,
  UpdateItem,
  UpdateCard,
  UpdateExpedition,
  UpdateFarming,
  UpdateFarmingCraftingRecipe,
  UpdateFarmingCraftingLogs,
  UpdateTask,
  UIFarmingSlotStatusUpdate,
  ProcessUpdateUserDataFinish,  // comes without data
  Tutorial_BattleModifyUnitMP,
  Battle_PlayHeroineUltimateSkill,
  AccountFetched,  // comes without data; screens hear it as AccountFetched()
};

struct IEventData {
  virtual ~IEventData() = default;
};

struct UpdateTaskEventData : IEventData {};
struct UpdateAssetEventData : IEventData {};
struct UpdateItemEventData : IEventData {};
struct UpdateCardEventData : IEventData {};
struct UpdateUserDataEventData : IEventData {};
struct UpdateFarmingEventData : IEventData {};
struct UpdateFarmingCraftingRecipeEventData : IEventData {};
struct UpdateFarmingCraftingLogsEventData : IEventData {};

struct UpdateLocalTotalCardBpEventData : IEventData {
  UpdateLocalTotalCardBpEventData(int originBp, int newBp) : originBp(originBp), newBp(newBp) {}
  int originBp, newBp;
};
// The two are numbers of FarmingSlot::SlotStatus.
struct UIFarmingSlotStatusUpdateEventData : IEventData {
  UIFarmingSlotStatusUpdateEventData(int slotID, int originStatus, int newStatus)
      : slotID(slotID), originStatus(originStatus), newStatus(newStatus) {}
  int slotID, originStatus, newStatus;
};
struct Tutorial_BattleModifyUnitMPEventData : IEventData {
  Tutorial_BattleModifyUnitMPEventData(int actorIndex, int value)
      : actorIndex(actorIndex), value(value) {}
  int actorIndex, value;
};
struct EquipmentLockChangeData : IEventData {
  explicit EquipmentLockChangeData(std::string assetID) : assetID(std::move(assetID)) {}
  std::string assetID;
};
struct Battle_PlayHeroineUltimateSkillData : IEventData {
  explicit Battle_PlayHeroineUltimateSkillData(int skillIndex) : skillIndex(skillIndex) {}
  int skillIndex;
};

// A function and the object that it is called on; the same two make an equal handler.
class EventHandler {
 public:
  using Call = void (*)(void* object, const IEventData* data);
  EventHandler(void* object, uint64_t instanceID, Call call)
      : object_(object), instanceID_(instanceID), call_(call) {}

  // Does nothing once a component or another Instance has been destroyed.
  void operator()(const IEventData* data) const;
  friend bool operator==(const EventHandler&, const EventHandler&) = default;

 private:
  void* object_;
  // 0 for objects that are no Instance.
  uint64_t instanceID_;
  Call call_;
};

template <auto kMethod, typename T>
EventHandler Handler(T* object) {
  uint64_t instanceID = 0;
  if constexpr (std::is_base_of_v<Instance, T>) instanceID = object->InstanceID();
  return {object, instanceID,
          [](void* target, const IEventData* data) { (static_cast<T*>(target)->*kMethod)(data); }};
}
template <auto kFunction>
EventHandler Handler() {
  return {nullptr, 0, [](void*, const IEventData* data) { kFunction(data); }};
}

class EventNote {
 public:
  // Registered twice, it is called twice.
  static void RegisterEvent(EventName eventName, EventHandler eventHandler);
  // Takes back the last equal registration.
  static void RemoveEvent(EventName eventName, const EventHandler& eventHandler);
  // Calls the handlers at once, in the order of their registration. What one throws reaches the
  // caller, and those after it are not called.
  static void TriggerEvent(EventName eventName, const IEventData* eventData = nullptr);
  static void TriggerEvent(EventName eventName, const IEventData& eventData) {
    TriggerEvent(eventName, &eventData);
  }
  static void ClearAllEvent();
};

}  // namespace EventNote
