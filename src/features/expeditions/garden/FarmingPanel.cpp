/*
 * Runs the garden by the status of the pot that was touched last. A touch selects a pot and
 * harvests it at once if it is ripe; over an idle or growing pot the next frame places one of two
 * bubbles, and the item confirmed there goes to the server with the pot's id. RefreshButtons reads
 * the pots anew in each frame, so the requests do not have to update the bubbles themselves. A
 * change in the player's items refills both lists, whichever is visible.
 */
#include "features/expeditions/garden/FarmingPanel.h"

#include "core/scenes/EventNote.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Sprite.h"
#include "features/expeditions/ExpeditionAPI.h"
#include "features/expeditions/garden/FarmingSlot.h"
#include "features/expeditions/garden/Garden.h"
#include "lobby/LobbyMode.h"
#include "masterdata/items/Item.h"
#include "model/ClientData.h"
#include "ui/framework/cells/UIRewardRes.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Ask.h"

REGISTER_COMPONENT(FarmingItemChoice);
REGISTER_COMPONENT(FarmingPanel);

namespace {
using Events = EventNote::EventNote;
using EventNote::EventName;
using SlotStatus = FarmingSlot::SlotStatus;

// A missing pot has no status, so callers can pass an empty selection.
bool Is(const Ref<FarmingSlot>& slot, SlotStatus status) {
  return slot && slot->Status() == status;
}
}  // namespace

// ---- The bubble

void FarmingItemChoice::ShowList(ItemUsageType usage) {
  const auto tapped = [this](UITemplateCard& card, auto) { Choose(card.id); };
  scrollView->Show<UITemplateCard>(Garden::HeldItems(usage),
                                   [tapped](UITemplateCard& card, const auto& item, int index) {
                                     card.Setup(index, item, tapped);
                                   });
  // A refill keeps the choice while at least one is left. Once the last seed is used up the choice
  // falls to -1, which also turns the confirm button off. This follows Show because Choose marks
  // the rows.
  const bool isHeld = currentItemID > 0 && ClientData::instance().IsItemEnough(currentItemID, 1);
  Choose(isHeld ? currentItemID : -1);
}

void FarmingItemChoice::Choose(int itemID) {
  currentItemID = itemID;
  const auto offered = scrollView->Rows<UITemplateCard>();
  for (UITemplateCard* card : offered) card->SetSelector(card->id == itemID);
  const auto info = ItemData::GetInstance().Find(itemID);
  // When no item is found, the label asks for a choice if there are rows and stays empty if there
  // are none.
  nameLabel->SetText(info ? info->GetName() : offered.empty() ? "" : Caption::Get("garden_choose"));
  timeLabel->SetText(info ? Caption::Get(timeKey, TimePeriod::GetTimePassed(
                                                      TimeSpan::FromSeconds(info->param1), false))
                          : "");
  confirmButton->SetInteractable(itemID > 0);
}

void FarmingItemChoice::ShowOver(const FarmingSlot* slot) {
  SetActive(slot != nullptr);
  if (!slot) return;
  const float x = slot->GetObject().Position().x;
  // With a tailOffset of 100 and a rightmost of 300, a pot at 150 puts the middle at 250. A pot at
  // 250 would put it at 350, so the bubble is flipped and its middle goes to 150; the tail points
  // at the pot either way.
  const bool isMirrored = x + tailOffset > rightmost;
  bubble->SetFlip(isMirrored, false);
  Vec3 place = GetObject().Position();
  const float wanted = isMirrored ? x - tailOffset : x + tailOffset;
  // The exchange stores the new x and hands back the old one, so the position is not set again in
  // frames without a move.
  if (std::exchange(place.x, wanted) != wanted) GetObject().SetPosition(place);
}

// ---- The screen

void FarmingPanel::enabled() {
  UIViewFlow::enabled();
  Events::RegisterEvent(EventName::UpdateItem,
                        EventNote::Handler<&FarmingPanel::UpdateItemCB>(this));
  // Items may have changed while the panel was not listening, so the lists are filled once without
  // an event.
  UpdateItemCB();
}

void FarmingPanel::disabled() {
  Events::RemoveEvent(EventName::UpdateItem, EventNote::Handler<&FarmingPanel::UpdateItemCB>(this));
}

void FarmingPanel::UpdateItemCB(const EventNote::IEventData*) {
  seeds->ShowList(ItemUsageType::FarmingSeed);
  speedUps->ShowList(ItemUsageType::FarmingSpeedUp);
}

void FarmingPanel::RefreshButtons() {
  // At most one bubble shows, as a pot has one status at a time. A selected pot that goes from
  // idle to growing changes bubbles by itself, and once ripe it has none.
  seeds->ShowOver(Is(selectingSlot, SlotStatus::Idle) ? selectingSlot.Get() : nullptr);
  speedUps->ShowOver(Is(selectingSlot, SlotStatus::Growing) ? selectingSlot.Get() : nullptr);
  const bool isAnyRipe = !RipeSlotIDs().empty();
  if (receiveAllButton->IsInteractable() != isAnyRipe) receiveAllButton->SetInteractable(isAnyRipe);
}

std::vector<int> FarmingPanel::RipeSlotIDs() const {
  std::vector<int> ids;
  for (const Ref<FarmingSlot>& slot : farmingSlotList) {
    if (Is(slot, SlotStatus::CanReceive)) ids.push_back(slot->SlotID());
  }
  return ids;
}

void FarmingPanel::Select(FarmingSlot* slot) {
  // The old pot is unmarked first, so touching the same pot twice leaves it marked.
  if (selectingSlot) selectingSlot->SetSelected(false);
  selectingSlot = slot;
  if (slot) slot->SetSelected(true);
}

void FarmingPanel::ClickFarmingSlotCallback(Ref<Object> plot) {
  Select(plot->Get<FarmingSlot>());
  if (Is(selectingSlot, SlotStatus::CanReceive)) StartRoutine(Receive({selectingSlot->SlotID()}));
}

void FarmingPanel::ClickSeedConfirm() {
  // The status is read again at the tap, so nothing is sent for a pot that is no longer idle or
  // while no seed is chosen.
  if (!Is(selectingSlot, SlotStatus::Idle) || seeds->ItemID() <= 0) return;
  StartRoutine(Planting(selectingSlot->SlotID(), seeds->ItemID()));
}

void FarmingPanel::ClickSpeedUpConfirm() {
  if (!Is(selectingSlot, SlotStatus::Growing) || speedUps->ItemID() <= 0) return;
  StartRoutine(SpeedUp(selectingSlot->SlotID(), speedUps->ItemID()));
}

void FarmingPanel::ReceiveAll() {
  if (std::vector<int> ripe = RipeSlotIDs(); !ripe.empty()) StartRoutine(Receive(std::move(ripe)));
}

void FarmingPanel::OpenCrafting() {
  LobbyMode::instance->Screens().OpenByConfig("2_lobby_crafting", true);
}

Routine FarmingPanel::Planting(int slotID, int seedID) {
  LogInfo(Format("Planting slotID:{0} seedID:{1}", slotID, seedID));
  HandleServerResponseObject(
      co_await Ask(Garden::kAsking, ServerAPI::FarmingPlanting, slotID, seedID));
}

Routine FarmingPanel::SpeedUp(int slotID, int itemID) {
  HandleServerResponseObject(
      co_await Ask(Garden::kAsking, ServerAPI::FarmingSpeedUp, slotID, itemID));
}

// Takes the list by value because the routine lives on past its caller while it waits. A single
// touched pot and the button for all ripe ones both come through here.
Routine FarmingPanel::Receive(std::vector<int> slotIDs) {
  const Answer answer = co_await Ask(Garden::kAsking, ServerAPI::FarmingReceive, slotIDs);
  if (!HandleServerResponseObject(answer)) co_return;
  Object* screen = Garden::OpenResultScreen(answer);
  if (auto* result = screen ? screen->Get<UIRewardRes>() : nullptr) {
    const std::vector<Stuff> harvest = RewardsOf(answer);
    result->Setup("2_lobby_farming_result_title", &harvest);
  }
}

bool FarmingPanel::HandleServerResponseObject(const Answer& answer) {
  // Other failures leave the garden open and are told by the false that is returned; Receive then
  // shows no result.
  if (answer.isLost) Close();
  return static_cast<bool>(answer);
}
