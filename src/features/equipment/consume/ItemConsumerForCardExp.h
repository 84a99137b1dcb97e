// The dialog in which the player counts out books of experience for a card, and sees what level and
// stats they would bring. OK hands the counts to the caller and leaves it open; the caller sets it
// up again after the reply. ItemUse::OpenItemConsume_CardExp opens it.
#pragma once

#include "features/equipment/consume/Feeding.h"
#include "features/equipment/consume/ItemConsumer.h"
#include "lobby/ports/ItemDialogPorts.h"

class ProgressBar;
class UIChangeQuality;
class WidgetSpiritGatherEffect;
struct CardInformation;

// A card's level and bar, before and after a gain. Any of its widgets may be missing.
class UIChangeExperience : public Component {
 public:
  void Setup(int expOrigeTotal, int expCurve, int lvMax, bool isOtherPlayerData);
  // With `cullingWhenMax` a gain beyond the limit stops one point short of it.
  void UpdateUI(int expAdder, bool cullingWhenMax);

 private:
  Ref<Label> levelForOrige, levelForOrige_Max, levelForAfter, levelForAfter_Max;
  Ref<ProgressBar> expForOrigeSlider, expForAfterSlider;
  Ref<Label> expForOrigeLabel, expForOrigeLabel_Max, expForAfterLabel, expForAfterLabel_Max;
  int expOrige = 0, expCurve = 0, levelMax = 1;
  bool isOtherPlayerData = false;

  FIELDS(UIChangeExperience, Component, levelForOrige, levelForOrige_Max, levelForAfter,
         levelForAfter_Max, expForOrigeSlider, expForAfterSlider, expForOrigeLabel,
         expForOrigeLabel_Max, expForAfterLabel, expForAfterLabel_Max)
};

// A shortcut that gains between `min` and `max` levels, as many as it can.
class UIButtonParam : public Component {
 public:
  void UpdateUI(const std::string& labelMsg, bool btnCanUse);

  Ref<Button> button;
  Ref<Label> label;
  int min = 1, max = 1;

  FIELDS(UIButtonParam, Component, button, label, min, max)
};

class ItemConsumerForCardExp : public ItemConsumer {
 public:
  using OkCallback = ItemDialogPorts::FeedCallback;

  // One that is shown redraws itself.
  void SetupAbility(ItemDialogPorts::Feeding offer);
  void Refresh() { ShowList(); }
  void Ok() override;
  // For the shortcut with that `max`.
  void ClickBySpecifyLevel(int level_max);

 private:
  void ShowList() override;
  void ChangeConsumerCB(int id, int quality);
  void ShowPreview();
  void ShowStatsAfter(int gain);
  void ShowCounts();
  // Labels the shortcut. With `needUpdateConsumer` the lines take the counts that it needs.
  void CalculateQualityByUpgradeLevelButton(UIButtonParam& upLvBtn, bool needUpdateConsumer);
  void UseDefaultShortcut();
  std::string ListOfCosts() const;
  int Gain() const;

  Ref<UICard> cardUI;
  Ref<UIChangeExperience> expPreview;
  Ref<UIChangeStuff> targetFixedStuff;
  std::vector<Ref<UIButtonParam>> upgradeLevelButtons;
  // Which of the level buttons sets the counts that stand there at first.
  int defaultUpgradeLvButtonIndex = 0;
  // Off: what is shown never passes the cap.
  bool showNumNotEnough = true;
  Ref<WidgetSpiritGatherEffect> SpiritGatherEffect;

  OkCallback okCB_select;
  std::shared_ptr<Card> card;
  std::shared_ptr<const CardInformation> cardInfo;
  // The gold for each point, and the books with their chosen counts.
  Stuff fixedConsume;
  std::vector<Stuff> consumer;
  Feeding feeding_;

  FIELDS(ItemConsumerForCardExp, ItemConsumer, cardUI, expPreview, targetFixedStuff,
         upgradeLevelButtons, defaultUpgradeLvButtonIndex, showNumNotEnough, SpiritGatherEffect)
  OPERATIONS(ItemConsumerForCardExp, ClickBySpecifyLevel)
};
