// The entries of the campaign list.
#pragma once

#include <string>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "masterdata/Table.h"
#include "masterdata/TimeWindow.h"

struct CampaignListInformation : TimeWindow {
  std::string GetCaption() const;
  // What stands on the button that leads on.
  std::string GetButtonText() const;
  bool IsLoginBonus() const { return type == 1; }

  // For a login bonus the key of the player's.
  std::string id_key;
  int type = 0;
  LanguageTable caption;
  // Higher ones come first.
  int order = 0;
  std::string bannerURL, contentBannerURL;
  std::string contentPrefabBundle, contentPrefabAsset;
  // A web page, or a command for the lobby.
  std::string goURL;
  LanguageTable goBtnText;
  FIELDS(CampaignListInformation, void, id_key, type, caption, order, bannerURL, contentBannerURL,
         contentPrefabBundle, contentPrefabAsset, TIME_WINDOW, goURL, goBtnText)
};

class CampaignListData : public Table<CampaignListInformation> {
 public:
  using Infos = std::vector<RecordPtr<Information>>;

  static CampaignListData& GetInstance() { return Singleton<CampaignListData>(); }
  CampaignListData() : Table("CampaignList") {}

  std::shared_ptr<const Records> GetDataInfos() const { return GetTable(); }
  // Those to show now, sorted.
  Infos GetAvailableDataInfos() const;
};
