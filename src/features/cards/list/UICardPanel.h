// The list of the player's cards, or with the display type "MemoryCardPanel" of the memories. Where
// the layout has a profile beside the list a touch shows the card there; otherwise it opens hers.
#pragma once

#include <string>
#include <vector>

#include "masterdata/cards/CardData.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class CharaProfile;
class Label;
class UISortNFilterHint;
class UITab;

class UICardPanel : public UIViewFlow {
 public:
  void SortNFilterCB() { ShowList(); }
  void OpenCardProfile();
  void EnterMopup();

  void enabled() override;
  void AccountFetched() override { ShowList(); }

 private:
  CardType Kind() const;
  void ShowTabs();
  void ShowList();
  void ClickCardCB(const std::string& assetID);
  void Select(std::string assetID);

  Ref<Label> titleLabel;
  Ref<BaseScrollView> scrollView;
  Ref<UISortNFilterHint> sfoHint;
  // Any of these may be missing.
  Ref<Object> nonSelectedSubHint, openProfileBtn;
  Ref<UITab> uiTab;
  Ref<CharaProfile> subInfo;

  // Asset ids, in the order in which they are shown.
  std::vector<std::string> cardList;
  std::string selectCard;

  FIELDS(UICardPanel, UIViewFlow, titleLabel, scrollView, sfoHint, nonSelectedSubHint,
         openProfileBtn, uiTab, subInfo)
  OPERATIONS(UICardPanel, OpenCardProfile, EnterMopup)
};
