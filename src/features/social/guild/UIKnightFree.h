// The guild screen of a player who has none: guilds to apply to, invitations, applications that
// wait, a search, and founding one. It gives way to UIKnightInfo as soon as the player belongs
// somewhere.
#pragma once

#include <memory>
#include <string>

#include "engine/objects/ComponentType.h"
#include "model/social/KnightInfo.h"
#include "ui/framework/lists/ListRows.h"
#include "ui/framework/screens/Ask.h"

class BaseScrollView;
class Button;
class ConditionUIReach;
class Label;
class RecruitmentForm;
class UIKnightCard;
class UIKnightFlagIcon;
class UITab;

enum class KnightFreeType { recommand = 0, apply = 1, invite = 2, search = 3 };

class UIKnightFree : public Component {
 public:
  // The key of the tab, and of the account's list.
  static std::string GetUITabType(KnightFreeType type);

  void Close();
  Routine RefreshRecommandList();

  void CreateKnightOpenUI();
  Routine CreateKnightSetInputNameUI();
  Routine CreateKnightSetInputRecruitmentMsgUI();
  void CreateKnightCancel();
  Routine CreateKnightOk();

  void SearchKnightOpenUI();
  Routine SearchKnightSetInputNameUI();
  void SearchKnightCancel();
  Routine SearhcKnightOk();

  void enabled() override;

 private:
  bool Shows(KnightFreeType type) const;
  void TurnTo(KnightFreeType type);
  Routine SwitchTabCB();
  void GetListCB(const Answer& answer, ListPlace place);
  Routine JoinKnightSuccessCB(Answer answer, std::string captionID);
  void GiveWay();
  void ShowList(ListPlace place);
  void FillRow(UIKnightCard& row, std::shared_ptr<KnightInfo> guild);
  void ShowConditions();

  Routine ApplyAdded(std::string knightUID);
  Routine ApplyCancel(std::string knightUID);
  Routine InvitationAgree(std::string knightUID);
  Routine InvitationReject(std::string knightUID);

  Ref<BaseScrollView> scrollView;
  Ref<UITab> uiTab;

  // Either form may be missing, and so may the list of conditions.
  Ref<RecruitmentForm> create_uiRoot;
  Ref<UIKnightFlagIcon> create_flag;
  Ref<Label> create_name, create_recruitmentMsg;
  Ref<BaseScrollView> create_conditionScrollView;
  Ref<Button> create_btn;

  Ref<RecruitmentForm> search_uiRoot;
  Ref<Label> search_name;
  Ref<ConditionUIReach> search_usePolicy, search_useJoinWay;

  // The guild that is being founded, and the name that is searched for.
  KnightInfo knightInfo;
  std::string searchName_;

  FIELDS(UIKnightFree, Component, scrollView, uiTab, create_uiRoot, create_flag, create_name,
         create_recruitmentMsg, create_conditionScrollView, create_btn, search_uiRoot, search_name,
         search_usePolicy, search_useJoinWay)
  OPERATIONS(UIKnightFree, Close, RefreshRecommandList, CreateKnightOpenUI,
             CreateKnightSetInputNameUI, CreateKnightSetInputRecruitmentMsgUI, CreateKnightCancel,
             CreateKnightOk, SearchKnightOpenUI, SearchKnightSetInputNameUI, SearchKnightCancel,
             SearhcKnightOk)
};
