// Asks whether the player wants to buy back points, or plays of an area or a quest.
#pragma once

#include "features/gacha_shop/points/PurchaseDialog.h"
#include "masterdata/quests/BattleMapData.h"

class UIRecoverPoint : public PurchaseDialog {
 public:
  // -1 for no area, and for no quest. `recoverCB` follows a purchase.
  static void Open(Type type, Action recoverCB, int areaID = -1, int questID = -1);

  // False when there is nothing to buy.
  bool Initialize(Type type, Action recoverCB, int areaID, int questID);
  void RecoverPoint();

  // Points come in while the dialog is open.
  void frame() override;

  Ref<Label> recoverTitleLabel, recoverLabel, recoverChangeTitleLabel, recoverChangeLabel;

 protected:
  void Show() override;
  std::string FailureText(const Outcome& outcome) const override;

 private:
  // The quest or the area whose plays are meant.
  std::vector<int> Parameters() const;
  // Or the plays that are left.
  int PointsNow() const;

  RecordPtr<BattleMapInformation> questInfo;
  int areaID = -1, questID = -1;
  int shownPoints_ = 0;

  FIELDS(UIRecoverPoint, PurchaseDialog, recoverTitleLabel, recoverLabel, recoverChangeTitleLabel,
         recoverChangeLabel)
  OPERATIONS(UIRecoverPoint, RecoverPoint)
};
