// The parts of the bench: a place for one thing, a line of the history, and the result.
#pragma once

#include <string>
#include <vector>

#include "model/features/FarmingCraftingLog.h"
#include "ui/framework/cells/UIRewardRes.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class Label;
class NavigatorController;
class UIQuality;
class UITemplateCard;

// Holds one of the four things that go in, or what comes out, and how many of it.
class FarmingCraftingQualitySelection : public Component {
 public:
  // -1 while it is empty.
  int ItemID() const { return currentItemID; }
  int Max() const;
  int Value() const;

  // The player chooses how many. A negative id empties it.
  void SetItem(int itemID, int max, int value);
  // The recipe says how many.
  void ShowItem(int itemID, int max, int value);
  void Clear();

 private:
  enum class Count { Chosen, Fixed };
  void Hold(int itemID, int max, int value, Count count);

  Ref<Object> emptyObject;
  Ref<UITemplateCard> stuffCard;
  // These may be missing. The labels tell a fixed count: one when the player has so many, the other
  // when not.
  Ref<UIQuality> qualitySelection;
  Ref<Label> needLabel, shortLabel;
  int currentItemID = -1;

  FIELDS(FarmingCraftingQualitySelection, Component, emptyObject, stuffCard, qualitySelection,
         needLabel, shortLabel)
};

class UIFarmingCraftingLogObject : public BaseScrollViewObject {
 public:
  void Setup(const FarmingCraftingLog& log);

 private:
  std::vector<Ref<UITemplateCard>> resourceCardList, rewardCardList;
  Ref<Object> successfulObject, almostObject, failedObject;

  FIELDS(UIFarmingCraftingLogObject, BaseScrollViewObject, resourceCardList, rewardCardList,
         successfulObject, almostObject, failedObject)
};

// What came of it, and what the navigator has to say to that.
class UIFarmingCraftingRewardRes : public UIRewardRes {
 public:
  using UIRewardRes::Setup;
  void Setup(FarmingCraftingResultType resultType, const std::string& titleKey,
             const std::vector<Stuff>& resultList, Action cb = {}, Action okCB = {});

 private:
  Ref<Object> failedObject, almostObject, successfulObject;
  // May be missing.
  Ref<NavigatorController> navigator;

  FIELDS(UIFarmingCraftingRewardRes, UIRewardRes, failedObject, almostObject, successfulObject,
         navigator)
};
