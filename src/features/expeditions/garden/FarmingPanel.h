// The garden: pots in which seeds are planted, hurried along and harvested. Over the pot that was
// touched last a bubble offers what can be used on it.
#pragma once

#include <vector>

#include "masterdata/items/ItemData.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class Button;
class FarmingSlot;
class Label;
class Sprite;
namespace EventNote {
struct IEventData;
}

// A bubble with the player's seeds, or with what hurries them, of which one can be chosen.
class FarmingItemChoice : public Component {
 public:
  // -1 while nothing is chosen. What is used up is chosen no longer.
  int ItemID() const { return currentItemID; }
  void ShowList(ItemUsageType usage);
  // Null hides it.
  void ShowOver(const FarmingSlot* slot);

 private:
  void Choose(int itemID);

  Ref<BaseScrollView> scrollView;
  Ref<Button> confirmButton;
  Ref<Label> nameLabel, timeLabel;
  // The id of the caption that tells the item's time.
  std::string timeKey;
  Ref<Sprite> bubble;
  // From its middle to its tail, and how far right its middle may stand before it is mirrored.
  float tailOffset = 0, rightmost = 0;
  int currentItemID = -1;

  FIELDS(FarmingItemChoice, Component, scrollView, confirmButton, nameLabel, timeLabel, timeKey,
         bubble, tailOffset, rightmost)
};

class FarmingPanel : public UIViewFlow {
 public:
  void ClickFarmingSlotCallback(Ref<Object> plot);
  void Deselect() { Select(nullptr); }
  void ClickSeedConfirm();
  void ClickSpeedUpConfirm();
  void ReceiveAll();
  void OpenCrafting();

  void enabled() override;
  void frame() override { RefreshButtons(); }
  void disabled() override;

 private:
  void Select(FarmingSlot* slot);
  void RefreshButtons();
  void UpdateItemCB(const EventNote::IEventData* data = nullptr);
  std::vector<int> RipeSlotIDs() const;

  Routine Planting(int slotID, int seedID);
  Routine SpeedUp(int slotID, int itemID);
  Routine Receive(std::vector<int> slotIDs);
  // Whether it was done. A lost answer closes the screen.
  bool HandleServerResponseObject(const Answer& answer);

  // In the order in which they stand.
  std::vector<Ref<FarmingSlot>> farmingSlotList;
  Ref<FarmingItemChoice> seeds, speedUps;
  Ref<Button> receiveAllButton;
  Ref<FarmingSlot> selectingSlot;

  FIELDS(FarmingPanel, UIViewFlow, farmingSlotList, seeds, speedUps, receiveAllButton)
  OPERATIONS(FarmingPanel, ClickFarmingSlotCallback, Deselect, ClickSeedConfirm,
             ClickSpeedUpConfirm, ReceiveAll, OpenCrafting)
};
