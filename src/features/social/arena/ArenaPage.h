// What the pages of both arenas are: a campaign's page with a few opponents to choose from, whose
// defence teams the player fights. `displayType` names the arena.
#pragma once

#include <memory>
#include <string>

#include "features/events/campaigns/EventEntry.h"
#include "features/events/campaigns/UICampaignInfo.h"

class BaseScrollView;

class ArenaPage : public UICampaignInfo {
 public:
  void SetDefenceTeam();
  void created() override;

 protected:
  // What differs between the arenas.
  struct Rules {
    // Of the pause between two new lists (RefreshButton).
    const char* refreshKey;
    double damageRate, healRate;
    EventEntry::Crew crew;
    // The reply to a challenge also brings the account up to date.
    bool mergesEntry;
  };
  virtual Rules GetRules() const = 0;

  RoutineOf<Answer> Fetch() override;
  std::string_view FetchFailed() const override { return "20_pvp_GetPVPInfo_failed"; }
  std::shared_ptr<CampaignInfo> FindRecord() const override;
  void RefreshUI() override;

 private:
  void ShowOpponents();
  void ShowRefresh();
  bool IsInTime() const;
  void RefreshEnemyCB();
  void ClickEnterPVPCB(const std::string& UID);
  Routine EnterPVP(std::string UID);

  Ref<Button> defenceBtn;
  Ref<BaseScrollView> enemiesScrollView;
  Ref<Label> hint_damageRate, hint_healRate;

  // The next fetch is to bring other opponents.
  bool isRefreshingByPlayer = false;
  RoutineHandle challenge_;

  FIELDS(ArenaPage, UICampaignInfo, defenceBtn, enemiesScrollView, hint_damageRate, hint_healRate)
  OPERATIONS(ArenaPage, SetDefenceTeam)
};
