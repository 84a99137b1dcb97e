// An expedition that the player has sent out, or may send out again.
#pragma once

#include <string>
#include <vector>

#include "engine/values/DateTime.h"
#include "engine/values/Fields.h"

struct Expedition {
  Expedition() = default;
  explicit Expedition(int id) : id(id) {}

  // The smallest date before the first start.
  DateTime startDateTime() const;
  // Takes over what another record says of the same expedition; false for any other. Whoever holds
  // this record sees the change.
  bool Copy(const Expedition& other);
  // How many rounds can pile up before they have to be collected.
  int GetAccumulateMaxCount() const;

  int id = 0;
  std::string startTime;
  // The cards sent.
  std::vector<std::string> assetIDs;
  // The card that something has happened to on the way; empty: none.
  std::string eventAssetID;
  bool isStarted = false;
  // Rounds since the start.
  int accumulateCount = 0;
  FIELDS(Expedition, void, id, startTime, assetIDs, eventAssetID, isStarted, accumulateCount)
};

// What the server expects an expedition to bring.
struct ExpeditionReward {
  int id = 0;
  std::vector<int> predictRewardIDs;
  FIELDS(ExpeditionReward, void, id, predictRewardIDs)
};
