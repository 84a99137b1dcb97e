// What makes a character speak. The voice player knows it as CVManager::Type.
#pragma once

enum class VoiceSituation {
  stage = 1,
  attack = 2,
  home = 3,
  home_time = 4,
  home_sp = 5,
  birthday_toMain = 6,
  birthday_toSelf = 7,
  birthday_toOther = 8,
  beenAttacked = 10,
  beenHelped = 11,
  failed = 12,
  cv = 13,
  enter_character_list = 14,
  enter_gacha = 15,
  enter_gacha_with_timeLimit = 16,
  enter_rune = 17,
  enter_task = 18,
  enter_battle_menu = 19,
  enter_crafting = 20,
  crafting_failed = 21,
  crafting_almost = 22,
  crafting_successful = 23,
};
