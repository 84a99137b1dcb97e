// The arena of three crews a side. Nobody gets in before there is somebody in each of them.
#pragma once

#include "features/social/arena/ArenaPage.h"

class UI3v3 : public ArenaPage {
 public:
  void enabled() override;

 private:
  Rules GetRules() const override;
  void CheckFirstTime();
  Routine AfterCheck(std::shared_ptr<const CampaignInfo> campaign);

  FIELDS(UI3v3, ArenaPage)
};
