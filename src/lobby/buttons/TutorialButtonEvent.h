// The ids under which tutorials wait for the lobby's buttons.
#pragma once

// Gives the string ids of the lobby's tutorial buttons a constant each. The strings are what
// counts, and several differ from their constant's name: GO_BATTLE stands for "MainQuest" and
// UI_GACHA for "GoGachaScene".
struct TutorialButtonEvent {
  static constexpr const char* GO_BATTLE = "MainQuest";
  static constexpr const char* START_QUEST = "StartQuest";
  static constexpr const char* UPGRADE_CARD = "UpgradeCard";
  static constexpr const char* UI_CHARA_PROFILE = "GetCharaProfileUI";
  static constexpr const char* UI_DAILY_QUEST = "DailyQuest";
  static constexpr const char* UI_CHARACTER = "Character";
  static constexpr const char* UI_GACHA = "GoGachaScene";
  static constexpr const char* UI_SHOP = "EnterShop";
  static constexpr const char* UI_PVP = "EnterPVPArena";
  static constexpr const char* UI_Task = "OpenTask";
};
