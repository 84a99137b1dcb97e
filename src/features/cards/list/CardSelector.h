// The screen on which players choose one or several of their cards. It changes nothing itself:
//
//   CardSelector* picker = CardSelector::GetCardSelectorUI();
//   picker->Setup(CardSelector::One{.displayList = ids, .hintKey = "2_lobby_choose_team", ...});
//   picker->Open();
//
// Its captions are the key with "_title", "_hint" and "_empty".
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "masterdata/cards/CardData.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class Button;
class Label;
class UICard;
class UISortNFilterHint;

class CardSelector : public UIViewFlow {
 public:
  using Action = std::function<void()>;
  using AssetIDs = std::vector<std::string>;
  // In a team a card that is taken off leaves a hole, which the next one fills.
  enum class Type { TEAM = 0, CASTLE = 1, OTHER = 99 };

  struct One {
    AssetIDs displayList;
    CardType cardType = CardType::Unit;
    // The player may answer with nobody, which is the empty text.
    bool canRemoveOrigin = false;
    std::string hintKey;
    std::function<void(const std::string& assetID)> okCB;
    Action noCB;
  };
  struct Several {
    Type type = Type::OTHER;
    AssetIDs displayList, defaultSelect;
    int limit = 1;
    bool canEmpty = false;
    std::string hintKey;
    std::function<void(const AssetIDs& chosen)> okCB;
    Action noCB;
  };

  // The lobby's, still hidden; null outside the lobby.
  static CardSelector* GetCardSelectorUI();
  bool IsChoosingMemoryCards() const { return targetCardType == CardType::MemoryCard; }

  void Setup(One pick);
  void Setup(Several pick);
  // After Setup.
  void SetUpBonusHintByAreaQuestID(int areaID, int questID);
  void Open() { SetActive(true); }

  void Ok();
  void Cancel();
  void Close() override { Cancel(); }
  void RemoveOne() { SelectOne({}); }
  void SelectAll();
  void DeSelectAll();
  // Takes off all but that one.
  void DeSelectCard(const std::string& cID);
  void RefreshWhenSellCardCB() { ShowList(); }

  // Told when a cell's card has changed her skin.
  Action updateCB;

  void enabled() override;

 private:
  void Begin(Several pick, CardType cardType);
  void ShowList();
  void ClickCardCB(const std::string& assetID);
  void SelectOne(std::string assetID);
  void RefreshSelectUI();
  void Mark(UICard& cell) const;
  int SelectingCounter() const;

  Ref<BaseScrollView> scrollView, memoryScrollView;
  Ref<Label> titleLabel, hintLabel, emptyLabel, selectorHintLabel, countLabel;
  Ref<UISortNFilterHint> sfoHint;
  Ref<Button> okBtn;
  Ref<Object> removeOneBtn, selectAllBtn, deSelectAllBtn, countRoot;

  Several pick_;
  Ref<BaseScrollView> shownList_;
  CardType targetCardType = CardType::Unit;
  AssetIDs selectList;
  int questID = -1, areaID = -1;

  FIELDS(CardSelector, UIViewFlow, scrollView, memoryScrollView, titleLabel, hintLabel, emptyLabel,
         selectorHintLabel, countLabel, sfoHint, okBtn, removeOneBtn, selectAllBtn, deSelectAllBtn,
         countRoot)
  OPERATIONS(CardSelector, Ok, Cancel, RemoveOne, SelectAll, DeSelectAll)
};
