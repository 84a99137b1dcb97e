// A button with its price inside (`cells/cost-button`). It can be pressed while the player can pay
// and has uses left today:
//
//   draw->Setup(gemID, 300, -1, Caption::Get("gacha_once"));
//
// Any of its labels and marks may be missing.
// Source: Quantities.cpp
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class Arrangement;
class Button;
class Label;
class Sprite;
struct ItemInformation;

class ConsumeButtonInfo : public Component {
 public:
  // `daily_count` is what is left today, below 0 for no limit. An empty hint keeps the caption.
  virtual void Setup(int consume_id, int consume_amount, int daily_count,
                     const std::string& buttonHint = {});
  virtual void RefreshContent();
  virtual void RefreshData();
  virtual std::string GetButtonHint() const { return buttonHint; }
  virtual bool GetButtonState() const;

  // The one on the same object unless set.
  Ref<Button> btn;
  Ref<Label> buttonHintLabel;
  Ref<Sprite> consumeIcon;
  Ref<Label> consumeAmount;
  Ref<Object> hintIsPaid, hintIsFree_daily, hintIsFree;
  std::vector<Ref<Arrangement>> table;

  int consume_id = 0, consume_amount = 0, daily_count = 0;
  std::shared_ptr<const ItemInformation> consumeInfo;
  std::string buttonHint;

  void enabled() override { RefreshContent(); }

 private:
  FIELDS(ConsumeButtonInfo, Component, btn, buttonHintLabel, consumeIcon, consumeAmount, hintIsPaid,
         hintIsFree_daily, hintIsFree, table, consume_id, consume_amount, daily_count)
};
