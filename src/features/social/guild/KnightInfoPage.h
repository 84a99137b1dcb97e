// The guild's first page: its card and level, the bulletin board and the chat, the donation, and
// for those who may the form that changes it.
#pragma once

#include <string>
#include <vector>

#include "features/social/guild/UIKnightInfo.h"

class Arrangement;
class Button;
class Label;
class ProgressBar;
class RecruitmentForm;
class UIChatPanel;
class UIKnightCard;

class KnightInfoPage : public KnightPage {
 public:
  void Fill(ListPlace place) override;

  void Info_Editing();
  Routine Info_SetRecruitmentMsg();
  Routine Info_SetBulletinBoard();
  Routine Info_EditSave();
  void Info_EditCancel();

  Routine DonateKnight();
  Routine ChatWithKnight();
  void ClickCampaignRankReward_knight();

  void disabled() override;

 private:
  void Info_UpdateKnightLvExp();
  void Info_UpdateEditerInfo();
  void Info_SwitchEditMode(bool isEditing);
  void ShowDraft();

  Ref<UIKnightCard> uii_InfoCard;
  Ref<RecruitmentForm> uii_Editing;
  // All the others may be missing.
  Ref<ProgressBar> uii_Exp;
  Ref<Label> uii_ExpLabel, uii_BulletinBoard;
  // The two texts inside the form.
  Ref<Label> editedMessage, editedBoard;
  Ref<Object> uii_EditBtn, uii_EditOkBtn, uii_EditNoBtn;
  Ref<Button> uii_knightRanking;
  // What makes room for the form: the chat, the donation and the ways to other screens.
  std::vector<Ref<Object>> hiddenWhileEditing;
  Ref<UIChatPanel> uii_chat;
  Ref<Arrangement> ui_buttonGrid;

  std::string message_, bulletinBoard_;

  FIELDS(KnightInfoPage, KnightPage, uii_InfoCard, uii_Editing, uii_Exp, uii_ExpLabel,
         uii_BulletinBoard, editedMessage, editedBoard, uii_EditBtn, uii_EditOkBtn, uii_EditNoBtn,
         uii_knightRanking, hiddenWhileEditing, uii_chat, ui_buttonGrid)
  OPERATIONS(KnightInfoPage, Info_Editing, Info_SetRecruitmentMsg, Info_SetBulletinBoard,
             Info_EditSave, Info_EditCancel, DonateKnight, ChatWithKnight,
             ClickCampaignRankReward_knight)
};
