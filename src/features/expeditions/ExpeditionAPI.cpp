/*
 * Settles the one expedition that the configuration names, with the continue flag set.
 */
#include "features/expeditions/ExpeditionAPI.h"

#include "core/settings/ConfigIntData.h"

bool ServerAPI::SettleExpeditionFormMainQuest(callback_sro cb) {
  int id = ConfigIntData::GetInstance().GetConfig("1_forceGoExpeditionID");
  return SettleExpedition({id}, true, std::move(cb));
}
