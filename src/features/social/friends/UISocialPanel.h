// The friends screen: a tab each for friends, those whom the player has asked, those who ask and
// those who are recommended, and a list without a tab for what a search has found.
#pragma once

#include <string>
#include <vector>

#include "battle/session/players/UISocialCard.h"
#include "ui/framework/lists/ListRows.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIViewFlow.h"

class PlayerList;
class UIPlayLog;
class UITab;

class UISocialPanel : public UIViewFlow {
 public:
  // The player's own three lists.
  static std::vector<std::string> GetAllSocialType();

  void Open() { SetActive(true); }
  void Close() override;

  Routine SearchPlayer();
  Routine RefreshRecommandList() { return Load({selectType}, kListStays); }
  Routine SendFriendsGift();

  void enabled() override;
  void AccountFetched() override {
    if (!isFirstTime) ShowList(kListStays);
  }

 protected:
  // Sets the tabs up and asks for the first list.
  void Begin();
  virtual void ShowList(ListPlace place);

  Ref<PlayerList> list;
  // The name of the list that is shown.
  std::string selectType;

 private:
  void SwitchTabCB();
  void TurnTo(const std::string& type);
  FailureCaptions Captions() const;
  Routine Load(std::vector<std::string> types, ListPlace place);
  Routine ShowFriendListCB(Answer answer, ListPlace place);
  Routine GetAllListAgainCB(Answer answer);

  UISocialCard::Offer OfferFor(const PlayerData& player);
  void ShowSize();
  void RefreshButton();

  Routine Accept(std::string UID);
  Routine Apply(std::string UID);
  Routine Decline(std::string UID);

  // Any of these may be missing.
  Ref<UITab> uiTab;
  Ref<Object> refreshListButton;
  Ref<Button> sendAllButton;
  Ref<Label> sizeHint, sizeLabel;
  Ref<UIPlayLog> playLog;
  // The list of a screen without tabs.
  std::string specifyType = "mylist";

  // The next change of tab loads all of the player's own lists.
  bool isFirstTime = true;

  FIELDS(UISocialPanel, UIViewFlow, list, uiTab, refreshListButton, sendAllButton, sizeHint,
         sizeLabel, playLog, specifyType)
  OPERATIONS(UISocialPanel, SearchPlayer, RefreshRecommandList, SendFriendsGift)
};
