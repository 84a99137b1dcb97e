// The collection: all that the game knows of a kind, with what the player has of it marked and
// counted. A touch on a card opens her profile at its best (CharaProfileLibrary.h).
#pragma once

#include <memory>
#include <vector>

#include "features/cards/profile/CharaProfile.h"
#include "ui/framework/cells/UICard.h"

class BaseScrollView;
class CircleStatus;
class DataSource;
class UICardLibraryAbilityObject;
class UISortNFilterHint;
class WrapContent;

// A card's cell that knows whether she is owned, and keeps the frame of her first rank.
class UICardLibrary : public UICard {
 public:
  using UICard::Setup;
  bool Setup(const std::string& specifyUUID) override;
  void SetRareStar(int rare_orig, int rare_now, int rare_max) override;
  void SetBorderIcon(int rare_orig, int rare_now, int rare_max) override;

  bool ownThisCard = false;

 private:
  // May be missing.
  Ref<UICardLibraryAbilityObject> libraryAbilityObject;

  FIELDS(UICardLibrary, UICard, libraryAbilityObject)
};

class UICardLibraryPanel : public UIViewFlow, public ISpecifyCharacter {
 public:
  enum class LibraryType { Unit = 0, Ability = 1, Memory = 2, ITEM = 3 };

  // The one for a single heroine, hidden.
  static UICardLibraryPanel* GetLibrarySpecificUI();

  void UpdateUI();
  // For the toggles of the views.
  void SwitchLibrary(LibraryType type);
  void SortNFilterCB();
  // Shows itself with her cards alone, until it is closed.
  void SpecifyCharacterID(int baseCharID) override;
  void Close() override;

  void enabled() override;

 private:
  void SwitchSortFilter();
  CardData::Infos Records() const;
  void ShowList();
  void ShowLibraryItemList();
  void ShowCount(int total, int owned) const;
  void ClickCardCB(int cardID) const;

  // By LibraryType.
  std::vector<Ref<Object>> toggleUIRoot;
  Ref<BaseScrollView> scrollView;
  Ref<UISortNFilterHint> sfoHint;
  bool isEnemy = false;
  // Any of these may be missing.
  Ref<BaseScrollView> libraryAbilityStatusScrollView, libraryItemScrollView;
  Ref<CircleStatus> circleStatus;
  Ref<Label> baseCharNameLabel;
  // What the whole collection adds, and what that of one heroine does.
  Ref<DataSource> libraryAbilityDataSource, cardLibraryAbilityDataSource;

  // -1 for everybody.
  int baseCardID = -1;
  // Ids of records, in the order in which they are shown.
  std::vector<int> cardList;
  LibraryType currentWatching = LibraryType::Unit;

  FIELDS(UICardLibraryPanel, UIViewFlow, toggleUIRoot, scrollView, sfoHint, isEnemy,
         libraryAbilityStatusScrollView, libraryItemScrollView, circleStatus, baseCharNameLabel,
         libraryAbilityDataSource, cardLibraryAbilityDataSource)
  OPERATIONS(UICardLibraryPanel, SwitchLibrary)
};

// The collection in two layers: an endless strip of heroines, and the cards of the chosen one.
class UICardLibraryRoot : public UIViewFlow {
 public:
  void BackL1() { SwitchView(LayerType::l1); }

  void enabled() override;

 private:
  enum class LayerType { l1 = 1, l2 = 2 };
  void SwitchView(LayerType layer);
  void L1_WrapContentInitialize(Object& row, int realIndex);
  void L2_ShowList(const CardInformation& clickUnit);

  Ref<Object> l1_view, l2_view;
  Ref<WrapContent> l1_wrap;
  Ref<BaseScrollView> l2_scrollView;
  // May be missing.
  Ref<UITemplateCard> l2_selectUnit;

  CardData::Infos l1_units;
  int l2_lastUnitID = -1;

  FIELDS(UICardLibraryRoot, UIViewFlow, l1_view, l2_view, l1_wrap, l2_scrollView, l2_selectUnit)
  OPERATIONS(UICardLibraryRoot, BackL1)
};
