// The item finder: shows one item and every place that yields it. A tap on a line goes there.
#pragma once

#include <functional>
#include <string>

#include "features/quests/finder/ItemSources.h"
#include "lobby/commands/Destinations.h"
#include "masterdata/items/Stuff.h"
#include "ui/framework/lists/BaseScrollViewObject.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class Button;
class Label;
class Sprite;
class UITemplateCard;
class UITimePeriod;

// A line that leads somewhere, or says why it cannot yet.
class SpeedAccessCard : public BaseScrollViewObject {
 public:
  using Callback = std::function<void(const CommandData& command)>;

  void Setup(const SpeedAccessData& data, Callback cb);
  bool GetSprite(const std::string& path);
  void Clk();

 private:
  Ref<Label> title, subTitle, lockHint, heading;
  Ref<Sprite> iconSprite;
  // Holds all that a heading lacks.
  Ref<Object> source;
  std::string invalidHint;
  std::optional<CommandData> command;
  Callback cb;

  FIELDS(SpeedAccessCard, BaseScrollViewObject, title, subTitle, lockHint, heading, iconSprite,
         source)
  OPERATIONS(SpeedAccessCard, Clk)
};

class SpeedAccess : public UIViewFlow, public ItemFinder {
 public:
  // Shows itself. `closeCB` is set before it, and runs once.
  void Setup(const Stuff& wanted, RecordPtr<ItemInformation> item, Use use) override;
  void Close() override;
  void UseIt();
  void CheckGachaBoxRate() { ShowRates("2_lobby_gachaRate_item"); }
  void CheckChoiceBoxInfo() { ShowRates("2_lobby_choiceInfo_item"); }

 private:
  void ClickCB(CommandData command);
  Routine GachaRateAPI();
  void ShowRates(const std::string& key);

  Ref<UITemplateCard> target;
  Ref<Object> useBtn;
  Ref<BaseScrollView> scrollView;
  Ref<Button> gachaRate, choiceInfo;
  Ref<UITimePeriod> timeHint;
  RecordPtr<ItemInformation> info;
  Use useCB;

  FIELDS(SpeedAccess, UIViewFlow, target, useBtn, scrollView, gachaRate, choiceInfo, timeHint)
  OPERATIONS(SpeedAccess, UseIt, CheckGachaBoxRate, CheckChoiceBoxInfo)
};
