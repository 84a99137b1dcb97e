// On the screen of a lost battle: says why it was lost, what may help, and who was left standing.
#pragma once

#include <vector>

#include "engine/objects/ComponentType.h"

class Label;

namespace RBattleSystem::Client {

class WidgetBattleUnitController;

class BattleLossReport : public Component {
 public:
  void enabled() override;

 private:
  Ref<Label> reason, advice;
  // For the opponents of the last wave; hidden with the rows when none is known.
  Ref<Object> heading;
  std::vector<Ref<WidgetBattleUnitController>> rows;

  FIELDS(BattleLossReport, Component, reason, advice, heading, rows)
};

}  // namespace RBattleSystem::Client
