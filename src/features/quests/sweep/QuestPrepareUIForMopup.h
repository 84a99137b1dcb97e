// The sweep: the player ticks quests that were won before, chooses one count, and has them all
// played out without a battle.
//
//   QuestEntry::ForceIntoMopUp({.targetItemID = itemID});
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "battle/rules/BattlePlan.h"
#include "features/quests/sweep/SweepLists.h"
#include "ui/framework/lists/BaseScrollViewObject.h"
#include "ui/framework/lists/ListRows.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class Button;
class Label;
class QuestPrepareUIForMopup;
class Toggle;
class UICard;
class UIChangeQuality;
class UIItem;
class UISortNFilterHint;
class UITemplateCard;

struct SweepWish {
  // The errands of the player's cards in place of the areas' quests.
  bool isCard = false;
  // Only quests that yield it.
  int targetItemID = -1;
  int specificArea = -1;
};

namespace QuestEntry {
// `endMopUp` follows each sweep.
void ForceIntoMopUp(SweepWish wish, std::function<void()> endMopUp = {});
}  // namespace QuestEntry

// One line of the list.
class QuestSelectorMopup : public BaseScrollViewObject {
 public:
  void Initialize(SweepList::value_type entry, QuestPrepareUIForMopup& screen);
  void UpdateSelected();
  void ClickSelect();
  void OnLongPress();

 private:
  void ShowLoots();
  bool HasBonus() const;

  Ref<Label> questNameLabel, areaNameLabel, restTimesLabel;
  Ref<Object> bonusSprite, selectedHint;
  std::vector<Ref<UITemplateCard>> lootCardList;
  Ref<UICard> card;
  Ref<QuestPrepareUIForMopup> questPrepareUIForMopUp;
  SweepList::value_type questSelectorMopupData;

  FIELDS(QuestSelectorMopup, BaseScrollViewObject, questNameLabel, areaNameLabel, restTimesLabel,
         bonusSprite, selectedHint, lootCardList, card)
  OPERATIONS(QuestSelectorMopup, ClickSelect, OnLongPress)
};

class QuestPrepareUIForMopup : public UIViewFlow {
 public:
  using Action = std::function<void()>;

  // Shows itself.
  void SetupMopUpQuest(SweepWish wish);

  // Only heroines are sorted by the player.
  Ref<UISortNFilterHint> BarFor(const SweepList::value_type& entry) const;
  bool IsSelected(const SweepList::value_type& entry) const;
  void QuestSelectCB(const SweepList::value_type& entry);
  void OpenProfile(const std::string& assetID);
  int64_t CalculateTotalCost() const;
  virtual void UpdateAP();

  void TriggerTab();
  void SelectAll();
  void CancelAll();
  Routine MopUpBattle();
  void EditTeam();

  void AccountFetched() override { Rebuild(); }

  std::function<void(std::vector<MopupInfomation> list, Action done)> mopUpCB;

 private:
  void Rebuild();
  void Fill(ListPlace place);
  bool HasTabs() const { return wish_.isCard && wish_.targetItemID == -1; }
  SweepList Shown() const;
  void ShowSelection();

  Ref<UISortNFilterHint> sfoHint;
  Ref<BaseScrollView> scrollView;
  Ref<Button> btnSelectAll, btnCancelAll, btnMopUp;
  Ref<UIChangeQuality> qualityMopUp;
  Ref<Label> apNowLabel, apPredictLabel;
  std::string apEnoughColor, apNotEnoughColor;
  Ref<Object> tabToggleRoot;
  // In the order of MopUpQuestType.
  std::vector<Ref<Toggle>> defaultTabToggle;
  Ref<UIItem> uiCurrency;

  SweepWish wish_;
  MopUpQuestType currentTypeDisplay = MopUpQuestType::Default;
  // All that were found, those that are shown, and those that are ticked.
  SweepList canMobUpQuestList, sortMobUpQuestList, selectContents;
  int countMopUp = 0;
  int64_t predictAP = -1;

  FIELDS(QuestPrepareUIForMopup, UIViewFlow, sfoHint, scrollView, btnSelectAll, btnCancelAll,
         btnMopUp, qualityMopUp, apNowLabel, apPredictLabel, apEnoughColor, apNotEnoughColor,
         tabToggleRoot, defaultTabToggle, uiCurrency)
  OPERATIONS(QuestPrepareUIForMopup, TriggerTab, SelectAll, CancelAll, MopUpBattle, EditTeam)
};
