// Shows a tip while the player waits, and pages through the others.
#pragma once

#include <vector>

#include "engine/objects/ComponentType.h"
#include "masterdata/lobby/TipData.h"

class Figure;
class Label;

class TipsManager : public Component {
 public:
  void RandonTip();
  void Next() { Move(1); }
  void Prev() { Move(-1); }
  void SetTip(int index);

  // Wears what goes with the tip.
  Ref<Figure> spine;
  Ref<Label> Caption, Text;
  std::vector<RecordPtr<TipInformation>> Tips;
  int current = 0;

  void started() override;

 private:
  void Move(int step);

  FIELDS(TipsManager, Component, spine, Caption, Text)
  OPERATIONS(TipsManager, RandonTip, Next, Prev)
};
