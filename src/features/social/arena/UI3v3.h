// The arena of three crews a side. Nobody gets in before there is somebody in each of them.
#pragma once

#include "features/social/arena/ArenaPage.h"

class UITeamForNormal;

class UI3v3 : public ArenaPage {
 public:
  void ReOpen() override;
  void enabled() override;

 private:
  Rules GetRules() const override;
  void Prepared() override;
  void CheckFirstTime();
  Routine AfterCheck(std::shared_ptr<const CampaignInfo> campaign);

  // The editor of the fight that is being prepared.
  Ref<UITeamForNormal> nTeamUI;

  FIELDS(UI3v3, ArenaPage)
};
