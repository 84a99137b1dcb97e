// Spare minutes: for gems the round brings at once what some hours would. The price grows with each
// use of the day.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class Button;
class Grid;
class Label;
struct DefPointInformation;

// How often they can be had in a period, and where that comes from.
struct QuickIdleUses {
  static constexpr int kNoLimit = -1;
  static QuickIdleUses Of(const DefPointInformation& point, int groupID);

  int limit = kNoLimit;
  int64_t byQualifications = 0, byEvents = 0;
};

class QuickIdleGamePanel : public UIViewFlow {
 public:
  using Action = std::function<void()>;

  // `finishCB` follows a use, and may be empty.
  static void Open(Action finishCB, int groupID, int expedID);

  Routine StartQuickIdleGame();
  void Close() override;

  void enabled() override;
  void AccountFetched() override;

 private:
  bool Initialize(Action finishCB, int groupID, int expedID);
  void ShowPrice();
  void ShowUses();

  Ref<Label> titleLabel, consumeLabel, consumeChangeLabel, dailyTimesLabel;
  Ref<Object> freeHint;
  Ref<Button> yesBtn;
  Ref<BaseScrollView> predictedStuff_ScrollView;
  Ref<Grid> timeHintGrid;
  Ref<Label> timeHint_base, timeHint_quality, timeHint_event;
  Ref<Object> timeHintRoot_base, timeHintRoot_qualify, timeHintRoot_event;

  std::shared_ptr<const DefPointInformation> pointInfo;
  int recoverTimes = 0;
  Action finishCB;
  int groupID = -1, expedID = -1;

  FIELDS(QuickIdleGamePanel, UIViewFlow, titleLabel, consumeLabel, consumeChangeLabel,
         dailyTimesLabel, freeHint, yesBtn, predictedStuff_ScrollView, timeHintGrid, timeHint_base,
         timeHint_quality, timeHint_event, timeHintRoot_base, timeHintRoot_qualify,
         timeHintRoot_event)
  OPERATIONS(QuickIdleGamePanel, StartQuickIdleGame)
};
