/*
 * Decides which lines of things count as alike and makes plain copies of them.
 */
#include "masterdata/items/Stuff.h"

bool Stuff::IsEqual(const Stuff& other) const {
  return id == other.id && originID == other.originID && rare == other.rare &&
         limit == other.limit && buildID == other.buildID && buildID_suffix == other.buildID_suffix;
}

// assetID, originID and display_gift fall back to their defaults.
Stuff Stuff::Duplicate() const { return {id, amount, rare, limit, buildID, buildID_suffix}; }
