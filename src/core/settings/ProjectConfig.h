// What is fixed for this edition of the game: its symbol, the names of its animations, music and
// tutorials, and a few small lists.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/DateTime.h"

// Choices of the player's avatar, one list for each gender.
struct CharGenderDiff {
  std::vector<int> FEMALE, MALE;
};

struct ProjectConfig {
  enum class EVENT_TYPE { NORMAL, ADULT };
  enum class SKIN_TYPE_ { NORMAL, ADULT, MOSAIC };

  // Picks the captions, configuration values and language files of this edition.
  static constexpr const char* SYMBOL = "Corvina";
  // The key itself, completed by the symbol when it ends in "@".
  static std::string ForEdition(std::string_view key);
  // Only tests set it.
  static inline EVENT_TYPE isAdult = EVENT_TYPE::NORMAL;
  static constexpr SKIN_TYPE_ SKIN_TYPE = SKIN_TYPE_::NORMAL;
  static constexpr bool CAN_SWITCH_LANGUAGE = true;
  static constexpr bool HERO = false;
  static const DateTime& BASE_TIME();

  // ---- Animations of the small figures on maps and in battle, and of the standing pictures.
  static constexpr const char* SD_ANIMATE_NAME_IDLE = "idle_f";
  static constexpr const char* SD_ANIMATE_NAME_MOVE = "walk_f";
  static constexpr const char* SD_BATTLE_CHAR_ANIMATE_NAME_IDLE = "idle_f";
  static constexpr const char* SD_BATTLE_CHAR_ANIMATE_NAME_WALK = "walk_f";
  static constexpr const char* SD_BATTLE_CHAR_ANIMATE_NAME_RUN = "walk_f";
  static constexpr const char* SD_BATTLE_CHAR_ANIMATE_NAME_ATK = "";
  static constexpr const char* SD_BATTLE_CHAR_ANIMATE_NAME_WOUND = "wound_f";
  static constexpr const char* SD_BATTLE_CHAR_ANIMATE_NAME_STUN = "wound_f";
  static constexpr const char* SD_BATTLE_CHAR_ANIMATE_NAME_DEAD = "dead";
  static constexpr const char* SD_MAP_CHAR_ANIMATE_IDLE_BACK = "idle_b";
  static constexpr const char* SD_MAP_CHAR_ANIMATE_IDLE_FRONT = "idle_f";
  static constexpr const char* SD_MAP_CHAR_ANIMATE_WALK_BACK = "walk_b";
  static constexpr const char* SD_MAP_CHAR_ANIMATE_WALK_FRONT = "walk_f";
  static constexpr const char* CHAR_ANIMATE_NAME_IDLE = "idle";
  static constexpr const char* CHAR_ANIMATE_NAME_WINK = "emo_wink";
  static constexpr const char* CHAR_ANIMATE_NAME_ATK = "attack";
  static constexpr const char* MAP_CHAR_ANIMATE_NAME_IDLE = "idle_f";

  // ---- Sound.
  static constexpr float VOLUMN_BGM = 0.8f;
  static constexpr float VOLUMN_SFX = 0.8f;
  static constexpr float VOLUMN_CV = 1.0f;
  static constexpr const char* BATTLE_DEFAULT_BGM = "bat1";
  static constexpr const char* BATTLE_WIN_BGM = "bgm_win";
  static constexpr const char* BATTLE_LOSE_BGM = "bgm_lose";
  static constexpr const char* MUSIC_LOBBY = "lobby_treasureOfDivineLight";
  static constexpr const char* MUSIC_GACHA = "sp";
  static constexpr const char* MUSIC_GACHA_ANIMATE = "gacha_divinePlay";
  static constexpr const char* MUSIC_QUEST_SELECT = "event_dawnOfEinheriar";
  static constexpr const char* MUSIC_CAMPAIGN = "force";
  static constexpr const char* MUSIC_MEMORY = "title_ALPHA";

  // ---- The player's avatar.
  static const CharGenderDiff& CHAR_FACE();
  static const CharGenderDiff& CHAR_HAIR();

  // ---- Teams and battles.
  // Where the supporter and its card stand in a team.
  static constexpr int SUPPORT_INDEX = 3;
  static constexpr int SUPPORT_CARD_INDEX = 3;
  static constexpr int SUPPORT_BATTLE_LEVEL_MAX_TYPE = 0;
  static constexpr bool IS_QUEST_START_ONLY_ONE = true;
  static constexpr bool CAN_PREVIEW_SKILL_ACTION = true;
  static constexpr const char* DEFAULT_PREVIEW_TEAM_BG = "mapbg/previewbg_default";
  static constexpr bool BATTLE_QUEST_MOPUP_ONLY_DISPLAY_LEAST = true;
  static constexpr bool QUEST_ONLY_STORY_SHOW_REWARD = false;
  static const std::vector<std::string>& teamTypeList();
  // Battles with the interface for great enemies.
  static const std::vector<std::string>& IS_BOSS_UI();
  // The highest level that a supporter may have; `mapLevel` is that of the quest, where there is
  // one.
  static int GetSupportAllowLvMax(std::optional<int> mapLevel = {});

  // ---- Cards, equipment and draws.
  static constexpr int LOBBY_CARD_DISPLAY_TYPE = 1;
  static constexpr bool SHOW_CHAR_NEED_WAIT_STAR = false;
  static constexpr bool SHOW_CARD_TO_FRAGMENT_MSG = false;
  static constexpr bool SHOW_CARD_FIRST_EVENT = true;
  static constexpr int GACHA_AUTO_NEXT_TIME = 3;
  static constexpr int SHOW_SPECIAL_RARE_THRESHOLD = 2;
  static constexpr bool DEFAULT_PROFILE_SHOW_ISNTEQUIP_ABILITY = true;
  static constexpr const char* CARD_ANIMATE_BUNDLE = "lobbyui2";
  static constexpr const char* CARD_ANIMATE_ASSET = "animate_card";
  static constexpr const char* MEMORYCARD_ANIMATE_BUNDLE = "lobbyui2";
  static constexpr const char* MEMORYCARD_ANIMATE_ASSET = "animate_memoryCard";
  static constexpr const char* SERVANT_ANIMATE_BUNDLE = "lobbyui1";
  static constexpr const char* SERVANT_ANIMATE_ASSET = "animate_card";
  static constexpr const char* EQUIP_ANIMATE_BUNDLE = "lobbyui2";
  static constexpr const char* EQUIP_ANIMATE_ASSET = "animate_equip";
  static constexpr const char* ITEM_ANIMATE_BUNDLE = "lobbyui2";
  static constexpr const char* ITEM_ANIMATE_ASSET = "animate_item";
  // The stats that equipment builds roll, by position; "def" stands there twice.
  static const std::vector<std::string>& ABILITY_INDEX();
  static const std::vector<std::string>& ABILITY_INDEX_FOR_DISPLAY();
  // Ids that carry a time limit.
  static const std::vector<int>& idList_hasTime();

  // ---- Lobby and lists.
  static constexpr bool IS_OTHER_AREA_REOPEN_PROFILE = true;
  static constexpr bool SORT_INIT_CHECK_NEED_MP = true;
  static constexpr bool SORT_INIT_CHECK_NEED_MP_CARDLIBRARY = false;
  static constexpr bool SORT_INIT_CHECK_NEED_MOV = false;
  static constexpr bool LOBBY_QUALIFY_ALWAYS_SHOW = false;
  // Instead of an atlas's name: the atlas that the icon has already.
  static constexpr const char* DEFAULT_ATLAS_KEY = "#default";

  // ---- Stories and tutorials.
  static constexpr bool EVNET_MAINCHARACTER_USE_WIPE = true;
  static constexpr bool DEFAULT_STORY_SHOWSKIPPOPPUP = false;
  static constexpr const char* TUTORIAL_FLAG_SYSTEM_WARNING_AND_TACHIE =
      "TutorialSystemWarningndTachie";
  static constexpr const char* TUTORIAL_FLAG_TASK = "TutorialTask";
  static constexpr const char* TUTORIAL_FLAG_GACHA = "first_gacha";
  static constexpr const char* TUTORIAL_GACHA_PREFAB = "";
  static constexpr const char* TUTORIAL_ENHANCE_CARD = "";
  static constexpr const char* TUTORIAL_BATTLE_GUILD_SKILL = "TutorialBattleGuildSkill";
  static constexpr const char* TUTORIAL_FLAG_IDLE_GAME_COLLECTION = "TutorialIdleGameCollection";
  static constexpr const char* TUTORIAL_FLAG_MISSION = "TutorialMission";
  static constexpr const char* TUTORIAL_FLAG_CARD_LEVEL_UP = "TutorialCardLevelUp";
  static constexpr const char* TUTORIAL_FLAG_CRAFTING = "TutorialCrafting";
  static constexpr const char* TUTORIAL_FLAG_END = "TutorialEnd";
  static constexpr int TUTORIAL_GUILD_SKILL_ID = 64000;

  // ---- Addresses and texts.
  // Query keys that are for the client alone and leave an address when it is rebuilt.
  static const std::vector<std::string>& URL_SKIP_QUERYKEY();
  // What stands in texts and addresses for the content server's domain and the like.
  struct KeyWord {
    static constexpr const char* CDN = "[cdn]";
    static constexpr const char* LANGUAGE = "[lang]";
    static constexpr const char* EVENT_TYPE_NORMAL = "[normal]";
  };
  // From the configuration; "00" when it names none.
  static std::string CHAR_SKIN_NAME();
  static std::string CG_SKIN_NAME();

  // The language of a first start, by that of the device.
  static int GetDefaultLanguageID();
  static std::vector<std::string> GetSymbolListForServer();
  static std::string GetSymbolForServer();
};

// The kinds of battle as the server names them.
struct BATTLE_TYPE {
  static constexpr const char* NORMAL = "normal";
  static constexpr const char* BRANCH = "branch";
  static constexpr const char* PVP = "playercpu";
  static constexpr const char* PVP_3v3 = "player3v3";
  static constexpr const char* PVP_DEFENCE = "playercpudefence";
  static constexpr const char* PVP_DEFENCE_3v3 = "player3v3defence";
  static constexpr const char* PVE_WB = "worldboss";
  static constexpr const char* PVE_RB = "raidboss";
  static constexpr const char* MOP_UP = "mopup";
};
