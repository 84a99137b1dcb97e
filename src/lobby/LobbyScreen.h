// The screens that features ask the lobby for by name.
#pragma once

enum class LobbyScreen {
  CharaProfile,
  BaseCharaProfile,
  CharaPotential,
  CharaEquipment,
  EquipmentRefine,
  EquipmentSell,
  EquipmentLimitBreak,
  CharaProfileLibrary,
  LibrarySpecific,
  CardSelector,
  TagSelect,
  MemoryCardProfile,
  MemoryCardProfileLibrary,
  SkinPanel,
  SortNFilter,
};
