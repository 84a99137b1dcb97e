// A line of things: a reward, a requirement, a price, a row of a result list. It stands with the
// master data because upgrade rules answer their requirements with it.
#pragma once

#include <string>

#include "engine/values/Fields.h"

struct Stuff {
  Stuff() = default;
  Stuff(int id, int amount) : id(id), amount(amount) {}
  // A negative limit counts as 0.
  Stuff(int id, int amount, int rare, int limit, int buildID, int buildID_suffix)
      : id(id),
        amount(amount),
        rare(rare),
        limit(limit < 0 ? 0 : limit),
        buildID(buildID),
        buildID_suffix(buildID_suffix) {}

  // The same kind of thing, whatever the amount: such lines are merged into one.
  bool IsEqual(const Stuff& other) const;
  // A line of the same things that stands for no owned piece and no conversion.
  Stuff Duplicate() const;

  // The one owned card or piece of equipment that the line stands for; empty for a mere amount.
  std::string assetID;
  int id = 0;
  int amount = 0;
  // What the line was drawn as before the server converted it; 0 or less for no conversion.
  int originID = 0;
  int rare = 0;
  int limit = 0;
  int buildID = 0;
  int buildID_suffix = 0;
  // Shown among the featured things of a gacha result.
  bool display_gift = false;
  FIELDS(Stuff, void, assetID, id, amount, originID, rare, limit, buildID, buildID_suffix,
         display_gift)
};
