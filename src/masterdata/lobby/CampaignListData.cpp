/*
 * Picks the campaign entries that are due now and sorts them, and supplies their texts.
 */
#include "masterdata/lobby/CampaignListData.h"

#include "core/texts/Caption.h"
#include "core/texts/LanguageLoader.h"
#include "engine/values/StableSort.h"
#include "masterdata/AccountPort.h"

REGISTER_TABLE(CampaignListData, "CampaignList.json");

std::string CampaignListInformation::GetCaption() const {
  return LanguageLoader::GetInstance().GetCaption(caption);
}

std::string CampaignListInformation::GetButtonText() const {
  std::string text = LanguageLoader::GetInstance().GetCaption(goBtnText);
  // An entry without a button text of its own gets the general one.
  return text.empty() ? Caption::Get("2_lobby_campaignList_GO") : text;
}

CampaignListData::Infos CampaignListData::GetAvailableDataInfos() const {
  Infos infos = FindAll([](const Information& info) {
    // A login bonus must also be one that the player has under its key; other entries need only be
    // in time.
    return info.IsInTime() &&
           (!info.IsLoginBonus() || AccountPort::Current().hasLoginBonus(info.id_key));
  });
  // Entries of equal order keep their order in the table.
  StableSort(infos, [](const auto& a, const auto& b) { return a->order > b->order; });
  return infos;
}
