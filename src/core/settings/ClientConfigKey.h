// The names of the player's settings that are known beforehand. Each constant's value is its name.
#pragma once

#include "engine/values/ForEach.h"

// Turns lists of names into string constants, so that a misspelt setting fails to compile instead
// of asking for a key that does not exist. The structs group the names by the kind of value: text,
// flag or number. Numbers can also be picked through an enum, which GetKey maps back to such a
// name. The macro is undefined at the end, so it does not reach the including files.
#define SETTING_KEY(unused, name) static constexpr const char* name = #name;

struct ClientConfigKey {
  struct ForString {
    FOR_EACH(SETTING_KEY, , lastUpdate_announcement, lastUpdate_lobbyPopUp, lastUpdate_loginbonus,
             favoriteCardList, gem_log_list, RadioCurrentBGM)
  };

  struct ForBool {
    FOR_EACH(SETTING_KEY, , battle_autoMode, battle_loopMode, battle_skipBattle, battle_isSpeedUp,
             battle_autoNextQuest, system_powerSavingMode, system_shadowMode, system_mosaicMode,
             system_NPCMaleEventShadowMode, system_NPCFemaleEventShadowMode,
             system_MainCharGhostMode, system_CrossSectionMode, system_skipad,
             system_settingChecked, system_playEventWhenMainStory, eventmode_auto,
             eventmode_auto_memory, expedition_skipEvent, account_bindingDetected,
             trackLog_sdkregist, ui_isOpenedCharacterSelectorFirstTimme)
  };

  struct ForNumber {
    FOR_EACH(SETTING_KEY, , battle_speed, system_language, volumn_bgm, volumn_sfx, volumn_cv,
             system_battle_cutin, last_used_exp_item, last_used_gold_item, last_used_guild_skill)

    // For components that choose a setting in the scene.
    enum class Key {
      // Has the value 0, so a value-initialized Key picks no setting. Note that
      // system_battle_cutin has no entry here.
      none,
      battle_speed,
      system_language,
      volumn_bgm,
      volumn_sfx,
      volumn_cv,
      last_used_exp_item,
      last_used_gold_item,
      last_used_guild_skill,
    };
    // Empty for `none`.
    static const char* GetKey(Key key);
  };
};

#undef SETTING_KEY
