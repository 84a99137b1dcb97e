// The ranks of the town's regulars: the player's own, and page by page what each one takes and
// brings. It sends no request.
#pragma once

#include <string>
#include <vector>

#include "masterdata/account/VIPCurveData.h"
#include "ui/framework/screens/UIViewFlow.h"

class Button;
class Label;
class ProgressBar;
class TypedList;

// One perk of a rank.
class VIPConditionObject : public Component {
 public:
  // What stands for {0} in the perk's caption.
  static std::string ParameterOf(const VIPCurveInformation& info);
  void Setup(const VIPCurveInformation& info);

 private:
  // The second may be missing.
  Ref<Label> condition, content;

  FIELDS(VIPConditionObject, Component, condition, content)
};

class VIPPanel : public UIViewFlow {
 public:
  static int vipCurve();
  static int vipLvMax();
  static int vipRewardSize();

  void Prev() { TurnTo(targetVIPLv - 1); }
  void Next() { TurnTo(targetVIPLv + 1); }

  void enabled() override;
  void AccountFetched() override { UpdateUI(); }

 private:
  void TurnTo(int level);
  void UpdateUI();
  void ShowRewards(const VIPCurveData::Infos& perks);
  void UpdateBtn();

  Ref<Label> vipLevel_now, vipExp_now, vipLevel_preview, vipExpNext_preview;
  Ref<ProgressBar> vipExpProgress_preview;
  Ref<Button> btn_prev, btn_next;
  Ref<TypedList> conditionTable, rewardTable;
  Ref<VIPConditionObject> titleObject;
  Ref<Object> alreadyReceivedRewardHint;

  int vipCashier = 0;
  // The rank that is shown.
  int targetVIPLv = -1;

  FIELDS(VIPPanel, UIViewFlow, vipLevel_now, vipExp_now, vipLevel_preview, vipExpNext_preview,
         vipExpProgress_preview, btn_prev, btn_next, conditionTable, rewardTable, titleObject,
         alreadyReceivedRewardHint)
  OPERATIONS(VIPPanel, Prev, Next)
};
