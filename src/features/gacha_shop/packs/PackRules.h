// What the pack screens say about the catalogue: which packs are listed, in which order, and why
// one cannot be bought.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "model/Records.h"

struct CashierProduct;
using PackPtr = std::shared_ptr<CashierProduct>;

namespace PackRules {

// Null when the catalogue has none such.
PackPtr Find(int id);
// In the catalogue's order: those with these ids whatever their rule, or else all that are on show.
RecordList<CashierProduct> Listed(const std::vector<int>& ids);
// By `order` and id; with `spentLast` what is sold out or still held comes after all others.
void Sort(RecordList<CashierProduct>& packs, bool spentLast);

struct Refusal {
  // For the player; empty when nothing stands in the way.
  std::string text;
  // It is sold out, or its pass is still held.
  bool isSpent = false;
};
Refusal RefusalOf(const CashierProduct& pack);
std::string LimitText(const CashierProduct& pack);

}  // namespace PackRules
