// The kinds of badge that the client counts itself.
#pragma once

enum class HintType {
  Cashier = 0,
  Shop = 1,
  GuildSkill = 2,
  TeamTraining = 3,
  Yggdrasill = 4,
  ExpeditionCollection = 5,
  Expedition = 6,
  Farming = 7,
  Crafting = 8,
  Character = 9,
  Sdk = 10,
};
