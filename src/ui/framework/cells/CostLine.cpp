/*
 * Compares a cost with what is held and shows either the "takes" or the "short" label, with the
 * finder beside the latter. Find relies on the result of the last Show.
 */
#include "ui/framework/cells/CostLine.h"

#include <cstdlib>

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/widgets/Label.h"
#include "model/ClientData.h"
#include "ui/framework/Ports.h"
#include "ui/framework/cells/UITemplateCard.h"

REGISTER_COMPONENT(CostLine);

void CostLine::Show(const Stuff& cost) { Show(cost, ClientData::instance().GetAmount(cost.id)); }

void CostLine::Show(const Stuff& cost, int held) {
  cost_ = cost;
  // In 64 bits, so the subtraction cannot overflow. Holding 5 of 8 leaves -3, which shows as 3
  // short; holding exactly 8 is enough.
  const int64_t left = int64_t{held} - cost.amount;
  isEnough_ = left >= 0;
  tile_->Setup(0, cost, {}, tile_->GetObject().Name());
  const std::string amount = CountText(cost.amount);
  enough_->SetText(Caption::Get("cost_takes", {amount, CountText(held)}));
  short_->SetText(Caption::Get("cost_short", {amount, CountText(std::abs(left))}));
  enough_->SetActive(isEnough_);
  short_->SetActive(!isEnough_);
  finder_->SetActive(!isEnough_);
}

void CostLine::Find() {
  // Passes the whole amount of the cost, not the part that is short.
  if (!isEnough_) UIPorts::Current().speedAccess(cost_.id, cost_.amount);
}
