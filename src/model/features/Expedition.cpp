/*
 * Reads an expedition's start, takes over other records in place and works out how many rounds may
 * pile up.
 */
#include "model/features/Expedition.h"

#include "masterdata/quests/ExpeditionData.h"
#include "model/ClientData.h"
#include "model/account/Benefit.h"

DateTime Expedition::startDateTime() const {
  return DateTime::Parse(startTime).value_or(DateTime::MinValue);
}

bool Expedition::Copy(const Expedition& other) {
  if (id != other.id) return false;
  *this = other;
  return true;
}

int Expedition::GetAccumulateMaxCount() const {
  auto info = ExpeditionData::GetInstance().GetDataInfo(id);
  if (!info) return 0;
  auto benefits = ClientData::instance().GetBenefit("times", "expedition", id);
  // The benefits are worked out from 0 and then added, so they do not act on the maximum itself.
  return info->GetAccumulatedMax() + Benefit::CalculateValue(0, benefits).value;
}
