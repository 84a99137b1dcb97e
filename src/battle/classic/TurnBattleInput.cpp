/*
 * Reads the prepared setup once and gathers from it the map, the units, the profile, the guild
 * buffs of both sides, the loaded script and, for a replay, the unpacked log. The setup must
 * already hold myPlayerData and a map, for both are used unchecked.
 */
#include "battle/classic/TurnBattleInput.h"

#include "battle/session/BattleSetup.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "model/account/UserInfo.h"
#include "model/social/KnightInfo.h"
#include "model/social/PlayerData.h"

TurnBattleInput TurnBattleInput::From(const BattleSetup& setup) {
  const PlayerData& me = *setup.myPlayerData;
  TurnBattleInput input{.map = setup.map,
                        .units = setup.unitDataList,
                        .profile = me.profile ? me.profile : std::make_shared<UserInfo>(),
                        .script = BattleScript::Load(setup.map->script),
                        .isReplay = setup.isReplay,
                        .storedLog = setup.DecompressBattleLog};
  // A stored profile does not name its guild.
  if (me.knightInfo &&
      !(setup.isReplay ? me.knightInfo->knightUID : input.profile->knightUID).empty()) {
    // A replay goes by the guild's own id, a live battle by the profile's; with an empty id the
    // list stays empty.
    input.allyKnightSkills = me.knightInfo->knightSkills;
  }
  if (setup.enemyData && setup.enemyData->knightInfo) {
    input.enemyKnightSkills = setup.enemyData->knightInfo->knightSkills;
  }
  return input;
}
