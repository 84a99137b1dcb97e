// So many of one kind of item that a player owns. The account keeps them; the rules of the item
// table read them.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/values/DateTime.h"
#include "engine/values/Fields.h"

struct ItemInformation;

struct Item {
  Item() = default;
  Item(int id, int amount, std::string endTime = {})
      : id(id), amount(amount), endTime(std::move(endTime)) {}

  bool IsNoEndTime() const { return endTime.empty(); }
  // The smallest date for an item that never expires.
  DateTime GetEndTime() const;
  bool IsEnough(int gap) const { return amount >= gap; }
  // Whether a list with that filter shows it; `info` is the item's record, null for a missing one.
  bool CanDisplay(const std::vector<std::string>& filterList, bool isDisplayZero,
                  const ItemInformation* info, bool isIntersection) const;

  int id = 0;
  int amount = 0;
  std::string endTime;
  FIELDS(Item, void, id, amount, endTime)

 private:
  mutable DateTime endTime_;
};

using ItemList = std::vector<std::shared_ptr<Item>>;
