// All tips of the game in a list, one of them open.
#pragma once

#include <vector>

#include "engine/objects/ComponentType.h"
#include "masterdata/lobby/TipData.h"

class BaseScrollView;
class BaseScrollViewObject;
class Label;

class LibPanel : public Component {
 public:
  // Only hides the panel; the tips stay loaded for the next time.
  void Close();
  void OnTipClick(const TipInformation& tip);

  Ref<Label> Caption, Info_;
  Ref<BaseScrollView> scrollView;
  // Filled once in created(). ShowRow finds the last row by its size, so it must not change while
  // rows are being filled.
  std::vector<RecordPtr<TipInformation>> tips;

  void created() override;
  void enabled() override;

 private:
  bool ShowRow(int index, const RecordPtr<TipInformation>& tip, BaseScrollViewObject& row);

  FIELDS(LibPanel, Component, Caption, Info_, scrollView)
  OPERATIONS(LibPanel, Close)
};
