/*
 * Opens the player arenas through entrance screens whose names come from the configuration.
 * OpenArenaUI compares the profile's level with arenaAccountLv and leads either to the computer
 * arena or to the screen of choice. From there OpenArenaLayer2 checks the chosen type, closes the
 * screen it replaces and opens the entrance of that type.
 */
#include "lobby/buttons/OpenLobbyUIButton_arena.h"

#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "lobby/LobbyMode.h"
#include "masterdata/account/ExpCurveData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/framework/screens/UIPopUp_.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(OpenLobbyUIButton_arena);

namespace {

// The kind completes both keys: "choose" reads 20_pvp_entrance_uiBundle_choose and
// 20_pvp_entrance_uiAsset_choose.
void OpenEntrance(const std::string& kind) {
  if (!LobbyMode::IsInLobby()) return;
  auto& config = ConfigStringData::GetInstance();
  LobbyMode::instance->Screens().OpenUI(config.GetConfig("20_pvp_entrance_uiBundle_" + kind),
                                        config.GetConfig("20_pvp_entrance_uiAsset_" + kind), true);
}

// Returns false in every case, so that a check can show its reason and fail in one statement.
bool RefuseTeamArena(const std::string& reason) {
  UIPopUp_::Open(Caption::Get("2_lobby_knight_pvp"), reason, [] {});
  return false;
}

// Tells the player why not.
bool MayEnterTeamArena() {
  const ClientData& account = ClientData::instance();
  if (!account.myProfile || account.myProfile->knightUID.empty()) {
    return RefuseTeamArena(Caption::Get("2_lobby_knight_rank_invalidHint_knight",
                                        std::to_string(OpenLobbyUIButton_arena::arenaAccountLv())));
  }
  const std::string type(CampaignInfo::GetType(CampaignInfo::Type::PLAYER_3v3));
  if (!account.campaignInfo.Contains(type)) {
    return RefuseTeamArena(Caption::Get("2_lobby_knight_rank_invalidHint_campaign"));
  }
  return true;
}

}  // namespace

int OpenLobbyUIButton_arena::arenaAccountLv() {
  auto& config = ConfigIntData::GetInstance();
  const int experience = config.GetConfig("2_lobby_knight_joinCondition_totalExp");
  // With 0 no level from 1 up lies below the limit, so OpenArenaUI goes straight to "choose".
  if (experience < 0) return 0;
  return ExpCurveData::GetInstance().GetLevelByExp(experience,
                                                   config.GetConfig("playerExpCurve", 0));
}

void OpenLobbyUIButton_arena::OpenArenaUI() {
  const auto& profile = ClientData::instance().myProfile;
  const int level = profile ? profile->GetLevel() : 1;
  OpenEntrance(level < arenaAccountLv() ? "playercpu" : "choose");
}

void OpenLobbyUIButton_arena::OpenArenaLayer2(CampaignInfo::Type type) {
  using enum CampaignInfo::Type;
  // Team arenas have to pass the check, PLAYER_CPU passes freely, and other types end here without
  // a dialog. A refusal thus leaves the present screen open.
  if (type == PLAYER_3v3 ? !MayEnterTeamArena() : type != PLAYER_CPU) return;
  if (replaces) replaces->Close();
  OpenEntrance(std::string(CampaignInfo::GetType(type)));
}
