// The guild's pages with lists of players: its members, those at the door, and its management.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "features/social/friends/PlayerList.h"
#include "features/social/guild/UIKnightInfo.h"
#include "masterdata/KnightPosition.h"

class Button;
struct KnightActionLog;

// The members, or after a search the players who could be invited.
class KnightMembersPage : public KnightPage {
 public:
  void Fill(ListPlace place) override;
  Routine SearchPlayer();

 private:
  Routine InvitePlayer(std::string UID);
  Routine Memb_AddFriendCB(std::string UID);

  Ref<PlayerList> uims_ScrollView;
  Ref<BaseScrollViewObject> foundRow;
  Ref<Object> uims_InviteBtn;

  FIELDS(KnightMembersPage, KnightPage, uims_ScrollView, foundRow, uims_InviteBtn)
  OPERATIONS(KnightMembersPage, SearchPlayer)
};

// A page on which several players are ticked, and then one thing is done to them.
class KnightSelectingPage : public KnightPage {
 public:
  // Nothing happens while nobody is ticked.
  Routine MultiOk();
  void MultiNo();
  void SelectAll();

 protected:
  using Request = std::function<RoutineOf<Answer>(std::vector<std::string> UIDs)>;
  // The caption is that of the button which confirms.
  void BeginSelection(PlayerList& list, const std::string& captionID, Request request,
                      int limit = PlayerList::kNoLimit);
  void ShowButtons();
  virtual void ShowOwnButtons(bool isSelecting) = 0;
  // After the request for that list has succeeded.
  virtual void Refill(PlayerList& list) = 0;

 private:
  Ref<Button> multiModeOk;
  Ref<Object> multiModeNo, selectAll;
  Ref<Label> multiModeLabel;

  // None while nothing is being ticked.
  Ref<PlayerList> list_;
  Request request_;

  FIELDS(KnightSelectingPage, KnightPage, multiModeOk, multiModeNo, selectAll, multiModeLabel)
  OPERATIONS(KnightSelectingPage, MultiOk, MultiNo, SelectAll)
};

class KnightAppliesPage : public KnightSelectingPage {
 public:
  void Fill(ListPlace place) override;
  void AI_AppliesYes() { Reply(true); }
  void AI_AppliesNo() { Reply(false); }
  void AI_CancelInvite();

 private:
  void Reply(bool agree);
  void Show(PlayerList& list, ListPlace place);
  void ShowOwnButtons(bool isSelecting) override;
  void Refill(PlayerList& list) override;

  Ref<PlayerList> uia_ApplyScrollView, uia_InviteScrollView;
  Ref<Button> uia_AgreeBtn, uia_DisagreeBtn, uia_CancelBtn;

  FIELDS(KnightAppliesPage, KnightSelectingPage, uia_ApplyScrollView, uia_InviteScrollView,
         uia_AgreeBtn, uia_DisagreeBtn, uia_CancelBtn)
  OPERATIONS(KnightAppliesPage, AI_AppliesYes, AI_AppliesNo, AI_CancelInvite)
};

// A row of the position picker.
class UIKnightPosition : public BaseScrollViewObject {
 public:
  void Setup(KnightPosition position, bool clickPermission, std::function<void(KnightPosition)> cb);
  void SelectThis();

 private:
  Ref<Label> positionLabel;
  Ref<Button> btn;
  // Marks one that cannot be chosen.
  Ref<Object> activeGO;
  KnightPosition position = KnightPosition::Undefined;
  std::function<void(KnightPosition)> cb;

  FIELDS(UIKnightPosition, BaseScrollViewObject, positionLabel, btn, activeGO)
  OPERATIONS(UIKnightPosition, SelectThis)
};

// A row of the guild's log. Either label may be missing.
class UIKnightLog : public BaseScrollViewObject {
 public:
  void Setup(const KnightActionLog& log, const std::string& sentence);

 private:
  Ref<Label> logLabel, timeLabel;

  FIELDS(UIKnightLog, BaseScrollViewObject, logLabel, timeLabel)
};

// The members below the player, the log, and the way out.
class KnightManagePage : public KnightSelectingPage {
 public:
  void Fill(ListPlace place) override;
  void Mang_MultiKickOutMode();
  void Mang_MultiChangePosition();
  void Mang_MultiSelectPositionNo();
  Routine Mang_LeaveKnight();

 private:
  void InitializeLogList();
  void Mang_MultiSelectPositionOk(KnightPosition position);
  void ShowOwnButtons(bool isSelecting) override;
  void Refill(PlayerList&) override { Fill(kListStays); }

  Ref<PlayerList> uimg_ScrollView;
  Ref<Button> uimg_multiKickOut, uimg_multiChangePosition;
  // The picker may be missing.
  Ref<Object> uimg_selectPosition;
  Ref<BaseScrollView> uimg_PosScrollView, uimg_LogScrollView;

  FIELDS(KnightManagePage, KnightSelectingPage, uimg_ScrollView, uimg_multiKickOut,
         uimg_multiChangePosition, uimg_selectPosition, uimg_PosScrollView, uimg_LogScrollView)
  OPERATIONS(KnightManagePage, Mang_MultiKickOutMode, Mang_MultiChangePosition,
             Mang_MultiSelectPositionNo, Mang_LeaveKnight)
};
